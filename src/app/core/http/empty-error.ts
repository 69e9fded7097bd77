import { EMPTY, catchError, map, throwError } from 'rxjs';
import type { MonoTypeOperatorFunction, Observable, OperatorFunction } from 'rxjs';
import type { ApiResponse } from './api-response.types';

/** A failure goes on without detail: the request pipeline has already told the user. */
export function withEmptyError<T>(): MonoTypeOperatorFunction<T> {
  return catchError(() => throwError(() => undefined));
}

/** What the reply brings; nothing on failure. */
export function dataOrNothing<T>(): OperatorFunction<ApiResponse<T>, T> {
  return (replies: Observable<ApiResponse<T>>) =>
    replies.pipe(
      map(({ data }) => data),
      catchError(() => EMPTY),
    );
}
