import { Component, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import {
  alertCircleOutline,
  calendarOutline,
  callOutline,
  medkitOutline,
  personOutline,
  trashOutline,
} from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { ShownPipe } from '../../shared/pipes/moment';
import type { ServiceRequest, ServiceRequestBody } from './service-request.types';

interface Kind {
  label: string;
  icon: string;
  text?: keyof ServiceRequestBody;
}

const KINDS: Partial<Record<string, Kind>> = {
  SOS: { label: 'MYSERVICES#SERVICE#TYPE#SOS', icon: alertCircleOutline },
  SERVICE: { label: 'MYSERVICES#SERVICE#TYPE#SERVICE', icon: medkitOutline, text: 'description' },
  APPT: { label: 'MYSERVICES#SERVICE#TYPE#APPT', icon: calendarOutline, text: 'practitionerName' },
  ENQ: { label: 'MYSERVICES#SERVICE#TYPE#ENQ', icon: callOutline, text: 'enquiry' },
};

/** One request: what for, when and by whom. */
@Component({
  selector: 'app-request-card',
  imports: [IonIcon, ShownPipe, TranslatePipe],
  template: `
    @let row = request();
    <span class="v-icon-square" [class.sos]="row.reqType === 'SOS'">
      @if (kind(); as shown) {
        <ion-icon [icon]="shown.icon" aria-hidden="true" />
      }
    </span>
    <button type="button" class="open" (click)="opened.emit()">
      @if (kind(); as shown) {
        <span class="v-strong">{{ shown.label | translate }}</span>
      }
      @if (text()) {
        <span class="v-small text">{{ text() }}</span>
      }
      <span class="facts v-small v-quiet">
        @if (row.dttm) {
          <span>
            <ion-icon [icon]="icons.calendarOutline" aria-hidden="true" />
            <bdi>{{ row.dttm | shown: 'DAY_AND_TIME' }}</bdi>
          </span>
        }
        @if (name()) {
          <span>
            <ion-icon [icon]="icons.personOutline" aria-hidden="true" />
            <bdi>{{ name() }}</bdi>
          </span>
        }
      </span>
    </button>
    <button
      type="button"
      class="v-icon-round"
      [attr.aria-label]="(deleteLabel() | translate) + ' ' + (text() ?? '')"
      (click)="deleted.emit()"
    >
      <ion-icon [icon]="icons.trashOutline" aria-hidden="true" />
    </button>
  `,
  styleUrl: './open-card.css',
  styles: `
    :host(.v-card) {
      position: relative;
      display: flex;
      flex-wrap: wrap;
      align-items: flex-start;
      gap: var(--v-space-2) 14px;
    }
    .sos {
      background: var(--v-danger-bg);
      color: var(--ion-color-danger);
    }
    .text {
      display: -webkit-box;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 2;
      overflow: hidden;
    }
    .facts {
      display: flex;
      flex-wrap: wrap;
      gap: var(--v-space-1) var(--v-space-4);
      margin-top: var(--v-space-2);
    }
    .facts > span {
      display: flex;
      align-items: center;
      gap: 6px;
      min-width: 0;
    }
    .facts ion-icon {
      flex: none;
      font-size: 16px;
    }
    .facts bdi {
      overflow: hidden;
      text-overflow: ellipsis;
    }
    .v-icon-round {
      color: var(--v-text-2);
      font-size: 22px;
    }
  `,
  host: { class: 'v-card' },
})
export class RequestCardComponent {
  readonly request = input.required<ServiceRequest>();
  /** Label key. */
  readonly deleteLabel = input.required<string>();
  readonly opened = output();
  readonly deleted = output();

  protected readonly kind = computed(() => KINDS[this.request().reqType ?? '']);
  protected readonly text = computed(() => {
    const field = this.kind()?.text;
    return field && this.request().reqBody?.[field];
  });
  protected readonly name = computed(() => this.request().reqBody?.personName || this.request().reqBody?.patientName);
  protected readonly icons = { calendarOutline, personOutline, trashOutline };
}
