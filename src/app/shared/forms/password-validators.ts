import type { AbstractControl } from '@angular/forms';

/** For a group with the fields `pin` and `confirmPin`. A mismatch is the only error of `confirmPin`, never the group's. */
export function MatchPassword(group: AbstractControl): null {
  const confirmPin = group.get('confirmPin');
  if (String(group.get('pin')?.value ?? '') !== String(confirmPin?.value ?? '')) {
    confirmPin?.setErrors({ MatchPassword: true });
  } else if (confirmPin?.hasError('MatchPassword')) {
    // The first field was corrected, which doesn't check the second one again.
    confirmPin.updateValueAndValidity({ onlySelf: true });
  }
  return null;
}
