import { Injectable, signal } from '@angular/core';

/** The group, the services, their time and the checkout; for an emergency also the doctor. */
export type AddServiceStep = 'GRPSELECT' | 'SRVSELECT' | 'SRVSLOTSELECT' | 'SRVPREVIEW' | 'ERPRACTSELECT';

/** On which step the page stands. Each page has its own. */
@Injectable()
export class AddServiceSteps {
  readonly addServiceApptFlow = signal<AddServiceStep>('GRPSELECT');

  show(step: AddServiceStep): void {
    this.addServiceApptFlow.set(step);
  }
}
