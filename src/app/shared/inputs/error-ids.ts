import type { AbstractControl } from '@angular/forms';

/** With this every such id begins. */
export const ERROR_ID = 'input-error-';

const ids = new WeakMap<AbstractControl, string>();
let last = 0;

/** Element id of a control's messages: a field and the messages beside it know each other by their control only. */
export function errorIdOf(control: AbstractControl): string {
  let id = ids.get(control);
  if (!id) ids.set(control, (id = ERROR_ID + String(++last)));
  return id;
}
