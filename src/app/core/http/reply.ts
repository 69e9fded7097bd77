import { catchError, map, pipe, throwError } from 'rxjs';
import type { MonoTypeOperatorFunction, OperatorFunction } from 'rxjs';
import type { ApiResponse } from './api-response.types';
import { withEmptyError } from './empty-error';
import { getErrorCode } from './failure';

/** The chosen slot has gone to somebody else. */
export function isSlotTaken(error: unknown): boolean {
  return getErrorCode(error).includes('VXEM130');
}

/** What the reply brings; a failure carries nothing. */
export function dataOrEmptyError<T>(): OperatorFunction<ApiResponse<T>, T> {
  return pipe(
    map(({ data }) => data),
    withEmptyError(),
  );
}

/** What the reply brings; a failure carries its text. */
export function dataOrErrorText<T>(): OperatorFunction<ApiResponse<T>, T> {
  return pipe(
    map(({ data }) => data),
    catchError((error: unknown) => throwError(() => getErrorCode(error))),
  );
}

/** A failure carries an empty list. */
export function withEmptyListError<T>(): MonoTypeOperatorFunction<T> {
  return catchError(() => throwError(() => []));
}

/** What the reply brings; a failure carries an empty list. */
export function dataOrEmptyListError<T>(): OperatorFunction<ApiResponse<T>, T> {
  return pipe(
    map(({ data }) => data),
    withEmptyListError(),
  );
}

export function isSuccess<T>({ status }: ApiResponse<T>): boolean {
  return status === 'SUCCESS';
}
