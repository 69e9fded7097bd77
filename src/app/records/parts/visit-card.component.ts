import { Component, computed, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { ShownPipe } from '../../shared/pipes/moment';
import { reportIcon, visitIcon } from '../data/record-icons';
import type { Visit } from '../data/records.types';
import { VisitDoctor } from '../data/visit-doctor';

/** What a visit may have left, by the field that tells of it. */
const LEFT = [
  { field: 'CLNT', label: 'lbl_rpt_notes' },
  { field: 'LBIN', label: 'ttl_laboratory' },
  { field: 'RDIN', label: 'ttl_radiology' },
] as const;

/** One visit in a list: when, with whom, and which kinds of report it has. */
@Component({
  selector: 'app-visit-card',
  imports: [IonIcon, ShownPipe, TranslatePipe],
  template: `
    <button type="button" class="v-card" (click)="opened.emit()">
      <img class="v-arch" alt="" [src]="doctor().picture" />
      <span class="texts">
        <span class="v-small v-quiet">{{ visit().admnDate | shown: 'SHORT_DAY_AND_TIME' }}</span>
        <span class="v-strong">{{ doctor().name }}</span>
        <span class="v-small speciality">{{ doctor().speciality }}</span>
        @if (left().length) {
          <span class="left">
            @for (kind of left(); track kind.field) {
              <ion-icon [src]="kind.icon" aria-hidden="true" /><span class="v-hidden">{{
                kind.label | translate
              }}</span>
            }
          </span>
        }
      </span>
      <ion-icon class="class" aria-hidden="true" [src]="visitIcon(visit().patientClass)" />
    </button>
  `,
  styles: `
    .v-card {
      display: flex;
      /* Before large text breaks a word. */
      flex-wrap: wrap;
      align-items: start;
      gap: var(--v-space-1) 14px;
    }
    .texts {
      display: flex;
      flex: 1 1 5rem;
      flex-direction: column;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    .speciality,
    .class {
      color: var(--ion-color-primary);
    }
    .class {
      flex: none;
      margin-inline-start: auto;
      font-size: 24px;
    }
    .left {
      display: flex;
      gap: var(--v-space-2);
      margin-top: var(--v-space-1);
      color: var(--v-text-2);
      font-size: 20px;
    }
  `,
})
export class VisitCardComponent {
  readonly visit = input.required<Visit>();
  readonly opened = output();

  private readonly doctors = inject(VisitDoctor);
  protected readonly visitIcon = visitIcon;
  protected readonly doctor = computed(() => this.doctors.cardOf(this.visit()));
  protected readonly left = computed(() =>
    LEFT.filter(({ field }) => this.visit()[field]).map((kind) => ({ ...kind, icon: reportIcon(kind.field) })),
  );
}
