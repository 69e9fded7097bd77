import { Directive, input, signal } from '@angular/core';

/** Runs what a button does: shows that it is at work, and takes no second tap meanwhile. */
@Directive({
  selector: 'ion-button[appAction]',
  host: { '(click)': 'run()', '[attr.aria-busy]': 'busy() || null' },
})
export class ActionDirective {
  readonly appAction = input.required<() => Promise<unknown>>();

  protected readonly busy = signal(false);

  protected async run(): Promise<void> {
    if (this.busy()) return;
    this.busy.set(true);
    try {
      await this.appAction()();
    } finally {
      this.busy.set(false);
    }
  }
}
