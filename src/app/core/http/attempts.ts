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
   * `subject` is equal for two tries at the same thing. `look` yields what the step makes, if the server has it
   * already, else undefined. When it fails, nothing is sent and the end stays unknown.
   */
  once<T>(subject: string, step: Observable<T>, look: () => Observable<T | undefined>): Observable<T> {
    return defer(() => {
      const wasUnknown = this.unknown.has(subject);
      // From the start on: a try that is given up has an unknown end too.
      this.unknown.add(subject);
      return (wasUnknown ? look() : of(undefined)).pipe(
        throwIfEmpty(),
        catchError(() => throwError(() => new Failure())),
        switchMap((made) => (made === undefined ? step : of(made))),
        tap({
          next: () => this.unknown.delete(subject),
          error: (failure: unknown) => !wasUnknown && isRefused(failure) && this.unknown.delete(subject),
        }),
      );
    });
  }
}
