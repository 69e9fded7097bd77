import type { AbstractControl } from '@angular/forms';

const ids = new WeakMap<AbstractControl, string>();
let last = 0;

/** Element id of a control's messages: a field and the messages beside it know each other by their control only. */
export function errorIdOf(control: AbstractControl): string {
  let id = ids.get(control);
  if (!id) ids.set(control, (id = `input-error-${++last}`));
  return id;
}
