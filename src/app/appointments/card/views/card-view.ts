import { Directive, input, output } from '@angular/core';

import type { Appointment } from '../../../core/flows/appointment.types';
import type { CardAction, CardButton } from '../card-model';

/** What the cards that can be tapped share. */
@Directive({ host: { role: 'article', '(click)': 'open.emit()' } })
export abstract class CardView {
  readonly appointment = input.required<Appointment>();
  readonly buttons = input.required<readonly CardButton[]>();
  readonly busy = input(false);
  readonly open = output();
  readonly act = output<CardAction>();
}
