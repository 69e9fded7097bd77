import { Component, computed, inject, input } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';
import { SHOWN, namesTime, unbroken } from '../../core/util/shown-dates';
import { ApptTimePipe } from '../pipes/appt-time';
import { TranslatePipe } from '../../core/translate/translate.pipe';

export type ApptTimeType = 'DETAIL1' | 'DETAIL2' | 'DETAIL3' | 'DETAIL4' | 'CARD1' | 'CARD2';

const SOURCE_FORMAT = 'YYYY-MM-DD HH:mm';

/** An appointment's time where it takes place and, when clocks differ, where the patient is. */
@Component({
  selector: 'app-appt-time-preview',
  imports: [ApptTimePipe, TranslatePipe],
  template: `
    @let here = time() | apptTime: 'FORMAT' : destinationFormat() : sourceFormat() : 'LOCAL' : facilityId() : language;
    @if (type()?.startsWith('CARD')) {
      <span class="card" [class.white]="type() === 'CARD2'">
        <bdi>
          {{ here }}
          @if (isElsewhere()) {
            <span class="clock">{{ 'timezone_local' | translate }}</span>
          }
        </bdi>
      </span>
    } @else if (type()?.startsWith('DETAIL')) {
      @let clinic =
        time() | apptTime: 'FORMAT' : destinationFormat() : sourceFormat() : 'FACILITY' : facilityId() : language;
      <span [class.strong]="strong()">
        <bdi>
          @for (part of lines(clinic); track $index) {
            <span class="line">{{ part }}</span>&ngsp;
          }
        </bdi>
        @if (isElsewhere()) {
          &ngsp;<span class="clock">{{ 'timezone_facility' | translate: '' : '' : facilityId() }}</span
          >&ngsp;
        }
      </span>
      @if (isElsewhere()) {
        <span [class]="type() === 'DETAIL4' ? 'second' : 'note'" [class.heading]="type() === 'DETAIL1'">
          @if (type() !== 'DETAIL4') {
            <img src="./assets/icon/info-prim.svg" alt="" width="20" height="20" />
          }
          <span>
            <bdi>{{ here }}</bdi>&ngsp;<span class="clock">{{ 'timezone_local' | translate }}</span>
          </span>
        </span>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      font-variant-numeric: tabular-nums;
    }
    .line {
      display: inline-block;
    }
    .strong {
      font-weight: 700;
      color: var(--ion-text-color);
    }
    .card {
      display: block;
      font-weight: 700;
    }
    .clock {
      display: inline-block;
      font: var(--v-type-small);
    }
    .white {
      color: #ffffff;
    }
    .second {
      display: block;
    }
    .note {
      display: flex;
      align-items: center;
      gap: var(--v-space-2);
      margin-top: var(--v-space-2);
      padding: var(--v-space-2) var(--v-space-3);
      border-radius: var(--v-radius-s);
      background: var(--v-sand);
      color: var(--ion-text-color);
      font: var(--v-type-small-strong);
    }
    .note.heading {
      font: var(--v-type-strong);
    }
    img {
      flex: none;
    }
  `,
})
export class ApptTimePreviewComponent {
  readonly time = input<string>();
  readonly type = input<ApptTimeType>();
  readonly facilityId = input<string>();
  readonly showLocalTime = input(false);
  readonly sourceFormat = input(SOURCE_FORMAT, { transform: (format?: string) => format || SOURCE_FORMAT });
  readonly destinationFormat = input(unbroken(SHOWN.DAY_AND_TIME), {
    transform: (format?: string) => unbroken(format || SHOWN.DAY_AND_TIME),
  });

  protected readonly language = inject(LanguageService).getCurrentLanguage();
  /** A day alone is the same on every clock. */
  protected readonly isElsewhere = computed(() => this.showLocalTime() && namesTime(this.time() ?? ''));
  protected readonly strong = computed(() => ['DETAIL3', 'DETAIL4'].includes(this.type() ?? ''));

  /** Where both don't fit beside each other, the time goes to the next line rather than the year. */
  protected lines(text: string): string[] {
    const comma = Math.max(text.lastIndexOf(', '), text.lastIndexOf('، '));
    return comma < 0 ? [text] : [text.slice(0, comma + 1), text.slice(comma + 2)];
  }
}
