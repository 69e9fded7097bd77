import { Directive, input } from '@angular/core';

/** Buttons that play radio buttons or a list's options follow the arrow keys too, as those do. */
@Directive({ selector: '[appArrowKeys]', host: { '(keydown)': 'move($event)' } })
export class ArrowKeysDirective {
  /** An arrow also chooses. False where a choice is final: there it only leads from one to the next. */
  readonly appArrowKeys = input.required<boolean>();

  protected move(event: KeyboardEvent): void {
    const group = event.currentTarget as HTMLElement;
    const forward = group.closest('[dir=rtl]') ? -1 : 1;
    const step = { ArrowDown: 1, ArrowUp: -1, ArrowRight: forward, ArrowLeft: -forward }[event.key];
    if (!step) return;
    event.preventDefault();
    const buttons = [...group.querySelectorAll<HTMLButtonElement>(':is([role=radio], [role=option]):enabled')];
    const next = buttons.at((buttons.indexOf(event.target as HTMLButtonElement) + step) % buttons.length);
    next?.focus();
    if (this.appArrowKeys()) next?.click();
  }
}
