import { Directive, inject, input } from '@angular/core';
import { Steps } from '../../core/http/steps';

/** Runs what a button does: shows that it is at work, and takes no second tap meanwhile. */
@Directive({
  selector: 'ion-button[appAction]',
  providers: [Steps],
  host: { '(click)': 'run()', '[attr.aria-busy]': 'steps.isBusy() || null' },
})
export class ActionDirective {
  readonly appAction = input.required<() => Promise<unknown>>();

  protected readonly steps = inject(Steps);

  protected run(): Promise<unknown> {
    return this.steps.alone(this.appAction());
  }
}
