import { catchError, map, pipe, throwError, timeout } from 'rxjs';
import type { MonoTypeOperatorFunction, OperatorFunction } from 'rxjs';
import type { ApiErrorBody, ApiResponse } from './api-response.types';
import { withEmptyError } from './empty-error';

const ANSWER_LIMIT_MS = 60_000;

/** An answer that doesn't come counts as lost; else the loader would cover the page for good. */
export function inTime<T>(): MonoTypeOperatorFunction<T> {
  return timeout(ANSWER_LIMIT_MS);
}

/** A failure as text: the server's message, which may begin with a code. */
export function getErrorCode(error: unknown): string {
  if (typeof error === 'string') return error;
  return (error as { error?: ApiErrorBody | null } | null | undefined)?.error?.message || 'Something went wrong';
}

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
