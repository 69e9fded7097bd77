import { catchError, throwError } from 'rxjs';
import type { MonoTypeOperatorFunction } from 'rxjs';

/** A failure goes on without detail: the request pipeline has already told the user. */
export function withEmptyError<T>(): MonoTypeOperatorFunction<T> {
  return catchError(() => throwError(() => undefined));
}
