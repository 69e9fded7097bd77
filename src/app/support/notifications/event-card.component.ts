import { NgTemplateOutlet } from '@angular/common';
import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { calendarOutline, cashOutline, personOutline } from 'ionicons/icons';

import { UpcomingAppointmentPreviewComponent } from '../../appointments/card/appointment-card.component';
import { isUnread } from '../data/alert-status';
import type { AlertEvent, NotificationContent } from '../data/alert.types';
import { NOTIFICATION_ICONS } from '../../core/constants/icons';
import type { Appointment } from '../../core/flows/appointment.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { ShownPipe } from '../../shared/pipes/moment';
import { OwnOrderPipe } from '../../shared/pipes/own-order';
import { fileOf } from '../../shared/widgets/named-icons';
import { NewMarkComponent } from '../../shared/widgets/new-mark.component';

interface ListedPackage {
  packageImageName?: string;
  /** A name in the table of icons. */
  packageImageURl?: string;
  packageName?: string;
  packageDate?: string;
}

/** What an event without an upcoming appointment shows. */
interface EventContent extends NotificationContent {
  middleTitle?: string;
  middleDescrription?: string;
  leftImageUrl?: string;
  appointmentName?: string;
  paymentStatus?: string;
  package?: ListedPackage[];
  title?: string;
  body?: string;
  amount?: string | number;
  bannerImageUrl?: string;
}

/** An event around an appointment: as the appointment's own card, or with what the server tells of it. */
@Component({
  selector: 'app-event-card',
  imports: [
    IonIcon,
    NewMarkComponent,
    NgTemplateOutlet,
    OwnOrderPipe,
    ShownPipe,
    TranslatePipe,
    UpcomingAppointmentPreviewComponent,
  ],
  templateUrl: './event-card.component.html',
  styleUrl: './event-card.component.css',
  // The buttons inside serve the keyboard.
  host: { '(click)': 'tapped.emit()' },
})
export class EventCardComponent {
  readonly event = input.required<AlertEvent>();
  readonly tapped = output();
  /** The appointment is to be opened. */
  readonly opened = output();
  /** The appointment was paid, checked in or joined. */
  readonly changed = output();

  protected readonly isUnread = isUnread;
  protected readonly icons = { calendarOutline, cashOutline, personOutline };

  protected appointmentOf({ enableupcomingAppointments, upcomingAppointments }: AlertEvent): Appointment | undefined {
    return enableupcomingAppointments ? (upcomingAppointments as Appointment) : undefined;
  }

  protected contentOf({ notificationContent }: AlertEvent): EventContent {
    return notificationContent ?? {};
  }

  protected iconOf({ packageImageName, packageImageURl }: ListedPackage): string | undefined {
    return packageImageName ? fileOf(packageImageName) : NOTIFICATION_ICONS[packageImageURl ?? ''];
  }
}
