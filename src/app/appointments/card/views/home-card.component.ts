import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { calendarOutline, informationCircleOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { ActionButtonsComponent } from '../parts/action-buttons.component';
import { KindBadgeComponent } from '../parts/kind-badge.component';
import { NameLinesComponent } from '../parts/name-lines.component';
import { PortraitComponent } from '../parts/portrait.component';
import { QueueBoxComponent } from '../parts/queue-box.component';
import { TimeLineComponent } from '../parts/time-line.component';
import { CardView } from './card-view';

/** The dashboard's filled card: the doctor stands on the band of the date. */
@Component({
  selector: 'app-home-appointment-card',
  imports: [
    ActionButtonsComponent,
    IonIcon,
    KindBadgeComponent,
    NameLinesComponent,
    PortraitComponent,
    QueueBoxComponent,
    TimeLineComponent,
    TranslatePipe,
  ],
  template: `
    @let appt = appointment();
    <div class="top">
      <div class="texts">
        <app-kind-badge [kind]="kind" />
        <app-name-lines [appointment]="appt" view="VORANHOMECARD" />
      </div>
      <app-card-portrait [appointment]="appt" />
    </div>
    <div class="foot">
      <span class="when">
        <ion-icon [icon]="icons.calendarOutline" aria-hidden="true" />
        <app-time-line [appointment]="appt" type="CARD2" />
      </span>
      <div class="line">
        @if (appt.hideActions) {
          <p class="notice v-small">
            <ion-icon [icon]="icons.informationCircleOutline" aria-hidden="true" />
            {{ 'APPTPREVIEW#NOACTION#LABEL' | translate }}
          </p>
        } @else if (buttons().length) {
          <app-action-buttons
            [appointment]="appt"
            [buttons]="buttons()"
            [busy]="busy()"
            [white]="true"
            (act)="act.emit($event)"
          />
        }
        @if (queueNo; as number) {
          <app-queue-box [number]="number" />
        }
      </div>
    </div>
  `,
  styleUrl: './home-card.component.css',
})
export class HomeCardComponent extends CardView {
  protected readonly icons = { calendarOutline, informationCircleOutline };
}
