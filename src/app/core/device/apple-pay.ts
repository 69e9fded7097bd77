import { inject, Injectable } from '@angular/core';
import { catchError, defer, EMPTY, of, switchMap, throwError, type Observable } from 'rxjs';
import { PermissionService } from '../permissions/permission.service';
import { ApplePayPort } from '../platform/apple-pay';
import { ShellPort } from '../platform/shell';
import type { ApplePayRequest } from './device.types';

@Injectable({ providedIn: 'root' })
export class ApplePay {
  private readonly port = inject(ApplePayPort);
  private readonly shell = inject(ShellPort);
  private readonly permission = inject(PermissionService);

  /** True when this device can pay so; silent when it could but the provider has switched it off. */
  canMakeAppePayPayment(): Observable<boolean> {
    if (!this.shell.isIOS()) return of(false);
    return defer(() => this.port.canMakePayments()).pipe(
      catchError(() => of(false)),
      switchMap((able) => (able && !this.permission.canViewOption('SHOWAPPLEPAY') ? EMPTY : of(able))),
    );
  }

  /**
   * Yields the payment data of the sheet as it is. Fails without a value when the user closes it, and with one when it
   * can't open.
   */
  makeApplePaymentRequest(request: ApplePayRequest): Observable<unknown> {
    return defer(() => this.port.makePaymentRequest(request)).pipe(
      catchError((failure: { code?: string }) => throwError(() => (failure.code ? failure : undefined))),
    );
  }

  completeApplePayTransaction(status: 'success' | 'failure'): void {
    this.port.completeLastTransaction(status).catch(() => undefined);
  }
}
