import { Directive, input, output } from '@angular/core';
import type { DashboardElement } from '../../../core/settings/config.types';
import type { ElementTap } from './taps';

/** What the elements that hold others have in common. Their children are projected into them. */
@Directive()
export abstract class DashboardElementComponent {
  readonly item = input.required<DashboardElement>();
  readonly hasSubItems = input<DashboardElement[]>();
  readonly isLoggedIn = input(false);
  readonly clickEvent = output<ElementTap>();

  protected handleClick(event: Event): void {
    this.clickEvent.emit({ item: this.item(), event });
  }
}
