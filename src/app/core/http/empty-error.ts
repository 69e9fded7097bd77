import { EMPTY, catchError, throwError } from 'rxjs';
import type { MonoTypeOperatorFunction } from 'rxjs';
import { readFailure } from './failure';

// Ways in which a load fails. A step that changes something keeps its `Failure`, which tells how it ended.

/** A failure goes on without detail: the request pipeline has already told the user. */
export function withEmptyError<T>(): MonoTypeOperatorFunction<T> {
  return catchError(() => throwError(() => undefined));
}

/** A failure carries an empty list. */
export function withEmptyListError<T>(): MonoTypeOperatorFunction<T> {
  return catchError(() => throwError(() => []));
}

/** Nothing on failure. */
export function orNothing<T>(): MonoTypeOperatorFunction<T> {
  return catchError(() => EMPTY);
}

/** Nothing when the reply has another status than "SUCCESS"; any other failure carries an empty list. */
export function orNothingWhenDeclined<T>(): MonoTypeOperatorFunction<T> {
  return catchError((error: unknown) => {
    const { status, end } = readFailure(error);
    return status === 200 && end === 'refused' ? EMPTY : throwError(() => []);
  });
}
