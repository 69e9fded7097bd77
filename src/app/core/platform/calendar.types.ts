export interface DeviceCalendar {
  id: string;
  name?: string;
}

/** Times are instants, in milliseconds. */
export interface CalendarEvent {
  id: string;
  title: string;
  location?: string;
  notes?: string;
  start: number;
  end: number;
  calendarId?: string;
  /** Before the start. */
  reminderMinutes?: number;
}
