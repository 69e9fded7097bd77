import { Directive, computed, input } from '@angular/core';
import type { DashboardElement } from '../../../core/settings/config.types';
import { holdsControls } from './element-rules';

/** Opens an element that has an action to the keyboard and to screen readers. */
@Directive({
  selector: '[appTapTarget]',
  host: {
    '[attr.role]': 'role()',
    '[attr.tabindex]': 'role() && 0',
    '[style.cursor]': 'role() && "pointer"',
    '(keydown.enter)': 'press($event)',
    '(keydown.space)': 'press($event)',
  },
})
export class TapTargetDirective {
  readonly appTapTarget = input.required<DashboardElement>();

  protected readonly role = computed(() => {
    const element = this.appTapTarget();
    if (!element.click || element.disabled) return null;
    // A button would hide the controls inside it from a screen reader.
    return holdsControls(element) ? 'link' : 'button';
  });

  protected press(event: Event): void {
    if (event.target !== event.currentTarget) return;
    event.preventDefault();
    (event.target as HTMLElement).click();
  }
}
