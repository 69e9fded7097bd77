import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';

import type { Appointment } from '../../../core/flows/appointment.types';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { OwnOrderPipe } from '../../../shared/pipes/own-order';
import { SubjectComponent } from '../../../shared/widgets/subject.component';
import { CardTexts } from '../card-texts';

/** With whom, and for whom. As a button it lets keyboards and screen readers tap the card. */
@Component({
  selector: 'app-name-lines',
  imports: [NgTemplateOutlet, OwnOrderPipe, SubjectComponent, TranslatePipe],
  template: `
    @if (view() === 'ALERT' || !opens()) {
      <div><ng-container [ngTemplateOutlet]="names" /></div>
    } @else {
      <button type="button">
        <ng-container [ngTemplateOutlet]="names" />
        <app-subject [of]="time()" />
      </button>
    }
    <ng-template #names>
      @for (line of lines(); track $index) {
        <span [class]="$first ? 'title' : 'second'">{{ line | ownOrder }}</span>
        &ngsp;
      }
      <span>
        {{ 'APPTCARD#APPT#FOR' | translate }}
        <b
          ><bdi>{{ appointment().personName }}</bdi></b
        >
      </span>
    </ng-template>
  `,
  styles: `
    :host {
      min-width: 0;
    }
    :host > * {
      display: flex;
      flex-direction: column;
      align-items: flex-start;
      padding: 0;
      border: 0;
      background: none;
      cursor: inherit;
      font: var(--v-type-small);
      text-align: start;
      overflow-wrap: anywhere;
    }
    button:focus-visible {
      outline-color: currentColor;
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
  readonly appointment = input.required<Appointment>();
  readonly view = input.required<string>();
  readonly opens = input(true);

  private readonly texts = inject(CardTexts);

  protected readonly lines = computed(() => this.texts.nameLines(this.appointment(), this.view()));
  protected readonly time = computed(() => [this.texts.time(this.appointment())]);
}
