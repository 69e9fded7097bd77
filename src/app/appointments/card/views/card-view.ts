import { Directive, input, output } from '@angular/core';

import type { Appointment } from '../../../core/flows/appointment.types';
import { badgeType, queueNumber, type CardAction, type CardButton } from '../card-model';

/** What the cards that can be tapped share. */
@Directive({ host: { role: 'article', '(click)': 'open.emit()' } })
export abstract class CardView {
  readonly appointment = input.required<Appointment>();
  readonly buttons = input.required<readonly CardButton[]>();
  readonly busy = input(false);
  readonly open = output();
  readonly act = output<CardAction>();

  protected get kind(): string {
    return badgeType(this.appointment());
  }

  /** A package's card shows none. */
  protected get queueNo(): string | number | undefined {
    return this.appointment()._headerType === 'HLTHPKG' ? undefined : queueNumber(this.appointment());
  }
}
