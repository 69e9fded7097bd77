import { type Signal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { take, timer } from 'rxjs';

const FIRST_ROWS = 20;
const MORE_ROWS = 40;
const PORTIONS = 6;
/** By then the dialog has moved in. */
const FIRST_PAUSE = 400;
const PAUSE = 30;

/**
 * How many rows of a dialog's list are built: one screen opens it, the others follow in small portions,
 * so that it never stands still; in the end there is no limit.
 */
export function builtRows(): Signal<number> {
  const rows = signal(FIRST_ROWS);
  timer(FIRST_PAUSE, PAUSE)
    .pipe(take(PORTIONS), takeUntilDestroyed())
    .subscribe((portion) => rows.set(portion < PORTIONS - 1 ? rows() + MORE_ROWS : Infinity));
  return rows.asReadonly();
}
