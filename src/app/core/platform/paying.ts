import { Injectable } from '@angular/core';

/**
 * Something is being paid for. A notice of anything else would cover the bank's page, and its button close it; a question
 * would lie beneath the receipt.
 */
@Injectable({ providedIn: 'root' })
export class Paying {
  isUnderWay = false;
}
