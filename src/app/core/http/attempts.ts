import { Injectable } from '@angular/core';
import { catchError, defer, of, switchMap, tap, throwError, throwIfEmpty } from 'rxjs';
import type { Observable } from 'rxjs';
import { Failure, isRefused } from './failure';

/** Keeps a step from being taken twice: after an unknown end, the next try looks first. */
@Injectable({ providedIn: 'root' })
export class Attempts {
  private readonly unknown = new Set<string>();

  /** The step is under way, or may have been taken. */
  isOpen(subject: string): boolean {
    return this.unknown.has(subject);
  }

  /**
   * `subject` is equal for two tries at the same thing; a step that does several things at once has one for each.
   * `look` yields what the step makes, if the server has it already, else undefined. When it fails, nothing is sent and
   * the end stays unknown.
   */
  once<T>(subject: string | string[], step: Observable<T>, look: () => Observable<T | undefined>): Observable<T> {
    const subjects = [subject].flat();
    const settle = () => subjects.forEach((each) => this.unknown.delete(each));
    return defer(() => {
      const wasUnknown = subjects.some((each) => this.unknown.has(each));
      // From the start on: a try that is given up has an unknown end too.
      subjects.forEach((each) => this.unknown.add(each));
      return (wasUnknown ? look() : of(undefined)).pipe(
        throwIfEmpty(),
        catchError(() => throwError(() => new Failure())),
        switchMap((made) => (made === undefined ? step : of(made))),
        tap({
          next: settle,
          error: (failure: unknown) => !wasUnknown && isRefused(failure) && settle(),
        }),
      );
    });
  }
}
