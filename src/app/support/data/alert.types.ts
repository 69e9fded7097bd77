import type { Appointment } from '../../core/flows/appointment.types';
import type { LinkedPatient } from '../../core/session/session.types';

/** What an alert or event is about, and how to show it. */
export interface NotificationContent {
  /** The `appointmentId` of an upcoming appointment. */
  appointmentRefNumber?: string | number;
  /** "YYYY-MM-DD HH:mm" */
  startDate?: string;
  patientId?: string;
  [field: string]: unknown;
}

/** An event around an appointment, as the server sends it and the merge completes it. */
export interface AlertEvent {
  id: string | number;
  appointmentRefNumber?: string | number;
  category?: string;
  notificationContent?: NotificationContent;
  /** Label key or text, as are those of an alert. */
  title?: string;
  notifySentTime?: string;
  notifyMessage?: string;
  /** "yes" once read. */
  readStatus?: string;
  /** What the screen shows of it: a filter sets it anew from `readStatus`. */
  notificationReadStatus?: boolean;
  /** "LISTS" or "CONTENT": the foot of its card. */
  eventFooterType?: string;

  enableupcomingAppointments?: boolean;
  updateEvent?: boolean;
  /** The very record of the upcoming list, so that it gets its price here too; an empty one without a match. */
  upcomingAppointments?: Appointment | Record<string, never>;
  /** All events of the same appointment, the newest first. */
  _sameEvents?: AlertEvent[];
  [field: string]: unknown;
}

export interface AlertItem {
  id: string | number;
  msgId?: string | number;
  /** "YYYY-MM-DD HH:mm" */
  startDate?: string;
  readStatus?: string;
  notificationReadStatus?: boolean;
  category?: string;
  /** "SERVICEREQ", "PATLINK", "PRESCRIPTION" or "REPORT". */
  updateCategory?: string;
  /** "BOOKPACKAGESERVICE", "BOOKNEWPACKAGE" or "BOOKDRRECSERVICE": a tap starts a booking. */
  action?: string;
  title?: string;
  body?: string;
  iconName?: string;
  bannerImageUrl?: string;
  notificationContent?: NotificationContent;
  notificationContentSrc?: Record<string, unknown>;
  disableNavigateIfRead?: unknown;
  enableHighlightIfRead?: unknown;
  patientInfo?: LinkedPatient;
  [field: string]: unknown;
}

/** The live record: its lists are replaced, it never is. */
export interface AlertMessages {
  /** The newest event of each appointment. */
  events: AlertEvent[];
  alerts: AlertItem[];
}

export interface AlertsReply {
  data?: AlertItem[] | null;
  events?: AlertEvent[] | null;
}
