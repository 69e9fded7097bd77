import { HttpErrorResponse } from '@angular/common/http';
import { catchError, throwError, type MonoTypeOperatorFunction } from 'rxjs';
import { readFailure } from '../../core/http/failure-rules';
import type { SpecialCaseError } from './auth.types';

interface InnerError {
  specialCaseError?: boolean;
  message?: unknown;
}

/**
 * The text of a failed request, whose `error` is the reply's body, or of a reply with an unexpected status. An empty
 * text means that there is nothing to show.
 */
export function getErrorMessage(failure: unknown): string | SpecialCaseError {
  const body =
    failure instanceof HttpErrorResponse
      ? readFailure(failure).body
      : (failure as { error?: unknown } | null | undefined)?.error;
  const inner = (body as { error?: unknown } | null | undefined)?.error;
  const record = inner as InnerError | null | undefined;
  if (record?.specialCaseError) return record as SpecialCaseError;
  return [failure, body, inner, record?.message].find((text) => typeof text === 'string') ?? '';
}

/** Lets a request fail with what `getErrorMessage` makes of its failure. */
export function failWithText<T>(): MonoTypeOperatorFunction<T> {
  return catchError((failure: unknown) => throwError(() => getErrorMessage(failure)));
}
