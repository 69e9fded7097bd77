import { Injectable, inject } from '@angular/core';
import { type Observable, filter, map, switchMap } from 'rxjs';

import { Downloads } from '../../core/device/downloads';
import { Steps } from '../../core/http/steps';
import type { LinkedPatient } from '../../core/session/session.types';
import { Sheets } from '../../core/ui/sheets';
import { cleanDocument } from '../../shared/widgets/clean-document';
import { BillsService } from '../data/bills.service';
import type { Bill } from '../data/records.types';
import { BillPreviewModal, type PreviewWord } from './bill-preview.modal';

/** The one way from a bill to its paper. Whoever shows bills provides `Steps` and this class. */
@Injectable()
export class OpenBill {
  private readonly bills = inject(BillsService);
  private readonly steps = inject(Steps);
  private readonly sheets = inject(Sheets);
  private readonly downloads = inject(Downloads);

  /** Shows the bill as it will be printed. */
  async getBillDetails(bill: Bill, patient: LinkedPatient): Promise<void> {
    const request = this.bills.getBillDetails(bill, patient).pipe(switchMap(() => this.paperOf(bill, patient)));
    const found = await this.steps.runHere(request);
    if (!found) return;
    const previewHtml = found.reply;
    const word = await this.sheets.open<PreviewWord>(BillPreviewModal, { previewHtml }, { dismissible: true });
    if (word === 'PRINT') await this.print(previewHtml, bill, patient);
  }

  /** Prints it without showing it first. */
  async printBill(bill: Bill, patient: LinkedPatient): Promise<void> {
    const found = await this.steps.runHere(this.paperOf(bill, patient));
    if (found) await this.print(found.reply, bill, patient);
  }

  /** Ends without one when the hospital gives none. */
  private paperOf(bill: Bill, patient: LinkedPatient): Observable<string> {
    return this.bills.printBill(bill, patient).pipe(
      map(({ printFormat }) => printFormat ?? ''),
      filter(Boolean),
    );
  }

  private async print(html: string, { receiptNo, billNo }: Bill, { uhid }: LinkedPatient): Promise<void> {
    this.downloads.initFilePrint(await cleanDocument(html), `${uhid}_${receiptNo || billNo}`);
  }
}
