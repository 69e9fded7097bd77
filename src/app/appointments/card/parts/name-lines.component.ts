import { Component, computed, inject, input } from '@angular/core';

import type { Appointment } from '../../../core/flows/appointment.types';
import { TranslatePipe } from '../../../shared/translate/translate.pipe';
import { CardTexts } from '../card-texts';

/** With whom, and for whom. As a button it lets keyboards and screen readers tap the card. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: '[appNameLines]',
  imports: [TranslatePipe],
  template: `
    @for (line of lines(); track $index) {
      <span [class]="$first ? 'title' : 'second'">{{ line }}</span>
      &ngsp;
    }
    <span class="patient">
      {{ 'APPTCARD#APPT#FOR' | translate }}
      <b
        ><bdi>{{ appointment().personName }}</bdi></b
      >
    </span>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: flex-start;
      min-width: 0;
      padding: 0;
      border: 0;
      background: none;
      cursor: inherit;
      font: var(--v-type-small);
      text-align: start;
      overflow-wrap: anywhere;
    }
    .title {
      font: var(--title-type, var(--v-type-strong));
    }
    .second {
      color: var(--second-colour, var(--v-text-2));
    }
    b {
      font-weight: 600;
    }
  `,
})
export class NameLinesComponent {
  readonly appointment = input.required<Appointment>({ alias: 'appNameLines' });
  readonly view = input.required<string>();

  private readonly texts = inject(CardTexts);

  protected readonly lines = computed(() => this.texts.nameLines(this.appointment(), this.view()));
}
