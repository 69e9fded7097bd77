import { Injectable, inject } from '@angular/core';
import { environment } from '../environment';
import { PermissionService } from '../permissions/permission.service';

const BACK_BUTTON_PRIORITY: Record<string, number> = { APP: 10, HOMETAB: 11, HRTAB: 12, HRSUMMARYTAB: 13 };

/** Answers that no download changes. */
@Injectable({ providedIn: 'root' })
export class FixedAnswers {
  private readonly permission = inject(PermissionService);

  getBookingConcept(): 'FACILITYUNSPECIFIC' | 'FACILITYSPECIFIC' {
    return this.permission.canViewOption('BOOKTHROUGHDISCOVERY') ? 'FACILITYUNSPECIFIC' : 'FACILITYSPECIFIC';
  }

  /** Milliseconds that the payment page stays open on its result page. */
  getPaymentTimeout(): number {
    return 5000;
  }

  /** Of a handler of the hardware back button. */
  getPriority(key: string): number {
    return BACK_BUTTON_PRIORITY[key] ?? 99;
  }

  getAppVersionNo(): string {
    return environment.VERSION;
  }
  /** No page uses it yet. */
  getProductVersion(): string {
    return environment.PRODUCTVERSION;
  }
}
