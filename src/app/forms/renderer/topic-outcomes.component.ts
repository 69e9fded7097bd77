import { Component, Injector, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { calendarOutline, checkmarkCircle, videocamOutline } from 'ionicons/icons';

import { BookingFlowService } from '../../visits/appointments/booking-flow.service';
import { Facilities } from '../../core/master/facilities';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { MeasuredPipe } from '../../shared/pipes/measured';
import { OwnOrderPipe } from '../../shared/pipes/own-order';
import type { FormTopic, ResultBand } from '../model/form.types';
import { hasValueOrZero } from '../model/values';
import { bandText } from '../rules/bands';
import { FormState } from '../state/form-state';

/** The band of a conversation's score that offers a video visit. */
const VIDEO_OFFER = 'COMM01';

/** The score of a topic, what it means, and what other scores would. A conversation shows it once it is over. */
@Component({
  selector: 'app-topic-outcomes',
  imports: [IonIcon, MeasuredPipe, OwnOrderPipe, TranslatePipe],
  template: `
    @if (isShown() && form.interpretationOf(topic()); as result) {
      @if (isConversational()) {
        <p class="bubble" role="status">{{ result.value }}</p>
      } @else {
        <div class="v-card">
          <div class="head" role="status">
            <div>
              <div class="v-small v-quiet">{{ 'Score' | translate }}</div>
              <strong class="v-title">{{ result.score | measured }}</strong>
            </div>
            @if (result.value) {
              <div>
                <div class="v-small v-quiet">{{ 'Interpretation' | translate }}</div>
                <strong class="v-title">{{ result.value | ownOrder }}</strong>
              </div>
            }
          </div>
          <ul>
            @for (band of topic().results; track $index) {
              <li [class.met]="band === result.band" [attr.aria-current]="band === result.band || null">
                <span class="range v-number"
                  ><bdi>{{ titleOf(band) | measured }}</bdi></span
                >
                <span class="name">{{ bandText(band) | ownOrder }}</span>
                @if (band === result.band) {
                  <ion-icon name="checkmark-circle" aria-hidden="true" />
                }
              </li>
            }
          </ul>
        </div>
      }
      @if (isConversational() && result.code === VIDEO_OFFER) {
        <div class="offer">
          <div class="v-row">
            <span class="v-icon-round"><ion-icon name="videocam-outline" aria-hidden="true" /></span>
            <span class="v-grow">
              <span class="v-strong">{{ 'Connect now' | translate }}</span>
              <span class="v-small v-quiet">{{ 'approximate wait time (15 mins)' | translate }}</span>
            </span>
          </div>
          <button type="button" class="v-row" (click)="handleVideoNavigation()">
            <span class="v-icon-round"><ion-icon name="calendar-outline" aria-hidden="true" /></span>
            <span class="v-grow">
              <span class="v-strong">{{ 'Schedule a video appointment' | translate }}</span>
              <span class="v-small v-quiet">{{ '(next available at 8:00 pm)' | translate }}</span>
            </span>
          </button>
        </div>
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .head {
      display: flex;
      flex-wrap: wrap;
      gap: var(--v-space-2) var(--v-space-8);
    }
    ul {
      margin: var(--v-space-3) calc(-1 * var(--v-space-3)) 0;
      padding: 0;
      list-style: none;
    }
    li {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 var(--v-space-3);
      min-height: 36px;
      padding: var(--v-space-1) var(--v-space-3);
      border-radius: var(--v-radius-s);
      color: var(--v-text-2);
    }
    .range {
      min-width: 4em;
    }
    .name {
      flex: 1 1 6rem;
    }
    .met {
      background: var(--v-mist);
      color: var(--ion-color-primary);
      font-weight: 600;
    }
    li > ion-icon {
      font-size: 20px;
    }
    /* As whatever else a conversation says. */
    .bubble {
      padding: var(--v-space-3) var(--v-space-4);
      border-radius: var(--v-radius-m);
      background: var(--v-neutral-bg);
    }
    .bubble:empty {
      display: none;
    }
    .offer {
      display: grid;
      gap: var(--v-space-2);
      max-width: 85%;
      margin: var(--v-space-3) 0 var(--v-space-5);
      margin-inline-start: auto;
    }
    .offer .v-row {
      padding-inline: var(--v-space-4);
      border: 1px solid var(--ion-border-color);
      border-radius: var(--v-radius-l);
    }
    .offer button {
      border-color: transparent;
      background: var(--v-mist);
    }
    .offer button .v-icon-round {
      background: var(--ion-background-color);
    }
    .v-row .v-grow > span {
      display: block;
    }
  `,
})
export class TopicOutcomesComponent {
  readonly topic = input.required<FormTopic>();

  /** What the patient has chosen to do next, such as "VIDEO": the form is submitted with it. */
  readonly action = output<string>();

  protected readonly VIDEO_OFFER = VIDEO_OFFER;
  protected readonly form = inject(FormState);
  protected readonly bandText = bandText;
  private readonly injector = inject(Injector);

  constructor() {
    addIcons({ calendarOutline, checkmarkCircle, videocamOutline });
  }

  protected isConversational(): boolean {
    return !!this.form.context.isConversational;
  }

  protected isShown(): boolean {
    return !this.isConversational() || !!this.topic()._conversationCompleted;
  }

  /** A score that begins at 0 says so, unless it is open above. */
  protected titleOf({ from, to }: ResultBand): string {
    return [from === 0 && hasValueOrZero(to) ? '0' : from, to].filter(Boolean).join(' - ');
  }

  /** Prepares the booking of a video visit for the patient, which begins once the form is stored. */
  protected handleVideoNavigation(): void {
    const { patientId, facilityId, patientInfo } = this.form.context.patient ?? {};
    const task = {
      facilityid: patientInfo?.facilityid ?? patientInfo?.facilityId ?? facilityId ?? '',
      uhid: patientInfo?.uhid ?? patientId ?? '',
    };
    const clinics = this.injector.get(Facilities).getAttributeForListingType('FACILITYSERVICES');
    this.injector.get(BookingFlowService).setFlowResourcesForTask(clinics, task, 'VIDEO');
    this.action.emit('VIDEO');
  }
}
