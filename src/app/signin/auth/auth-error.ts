import { catchError, throwError, type MonoTypeOperatorFunction } from 'rxjs';
import { readFailure } from '../../core/http/failure';
import type { SpecialCaseError } from './auth.types';

/**
 * The text of a failed request, whose `error` is the reply's body, or of a reply with an unexpected status. An empty
 * text means that there is nothing to show.
 */
export function getErrorMessage(failure: unknown): string | SpecialCaseError {
  const { body, texts } = readFailure(failure);
  const inner = (body as { error?: Partial<SpecialCaseError> } | null)?.error;
  if (inner?.specialCaseError) return inner as SpecialCaseError;
  return texts.body ?? texts.error ?? texts.errorMessage ?? '';
}

/** Lets a request fail with what `getErrorMessage` makes of its failure. */
export function failWithText<T>(): MonoTypeOperatorFunction<T> {
  return catchError((failure: unknown) => throwError(() => getErrorMessage(failure)));
}
