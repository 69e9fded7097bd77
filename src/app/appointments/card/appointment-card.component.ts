import { Component, inject, input, output, type OnChanges } from '@angular/core';

import type { Appointment } from '../../core/flows/appointment.types';
import { PermissionService } from '../../core/permissions/permission.service';
import { ActionPolicy } from '../data/action-policy';
import { JoinLink } from '../data/join-link';
import { cardButtons, type CardAction, type CardButton, type CardFlags } from './card-model';
import { CardRecord } from './card-record';
import { AlertCardComponent } from './views/alert-card.component';
import { BannerCardComponent } from './views/banner-card.component';
import { CompactCardComponent } from './views/compact-card.component';
import { DetailViewComponent } from './views/detail-view.component';
import { EmptyCardComponent } from './views/empty-card.component';
import { HomeCardComponent } from './views/home-card.component';
import { PackageViewComponent } from './views/package-view.component';

/** One appointment, in the view that its host asks for, with what can be done about it now. */
@Component({
  selector: 'app-upcoming-appointment-preview',
  imports: [
    AlertCardComponent,
    BannerCardComponent,
    CompactCardComponent,
    DetailViewComponent,
    EmptyCardComponent,
    HomeCardComponent,
    PackageViewComponent,
  ],
  templateUrl: './appointment-card.component.html',
  styles: `
    /* A grid, so that the view fills a slide as high as its neighbours. */
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
    }
  `,
  host: { '[attr.data-appointment]': 'selectedAppointment()?.appointmentId' },
})
export class UpcomingAppointmentPreviewComponent implements OnChanges {
  readonly selectedAppointment = input<Appointment | null>();
  /** The dashboard's configuration names it too; an unknown one draws nothing. */
  readonly viewType = input.required<string>();
  /** Given by the appointment list. Any value hides actions and payment state of "LISTCARD". */
  readonly apptsType = input<string>();
  /** Not read; the dashboard hands it on from its configuration. */
  readonly cardsClass = input<string | undefined>('');

  readonly openAppointment = output();
  /** After a payment, a check-in's receipt or a consultation: the host's list is stale. */
  readonly closeAppointment = output<'REFRESH'>();
  /** The patient has checked in. */
  readonly refreshAppt = output();

  private readonly record = inject(CardRecord);
  private readonly policy = inject(ActionPolicy);
  private readonly permission = inject(PermissionService);
  private readonly joinLink = inject(JoinLink);

  protected flags?: CardFlags;
  protected buttons: CardButton[] = [];
  protected busy = false;

  ngOnChanges(): void {
    const appointment = this.selectedAppointment();
    if (!appointment) return;
    this.record.annotate(appointment);
    this.record.fetchQueueNo(appointment);
    this.processScheduleFlags(appointment);
  }

  protected act(appointment: Appointment, action: CardAction): void {
    if (action !== 'CHECKIN' || appointment.appointmentType !== 'VIDEO') return;
    this.joinLink.open(appointment);
    this.closeAppointment.emit('REFRESH');
  }

  private processScheduleFlags(appointment: Appointment): void {
    const { actionType, checkinStatus, canRejoin } = this.policy.processScheduleFlag(appointment, this.viewType());
    const disablePayBeforeCheckinTime =
      appointment.appointmentType !== 'VIDEO' &&
      appointment.checkInAllowed === 'true' &&
      !!this.permission.canViewOption('DISABLEPAYBEFORECHECKINTIME');
    this.flags = { actionType, checkinStatus, canRejoin, disablePayBeforeCheckinTime };
    this.buttons = cardButtons(this.viewType(), appointment, this.flags, this.apptsType());
  }
}
