import { Injectable, inject } from '@angular/core';
import { filter } from 'rxjs';

import { Downloads } from '../../core/device/downloads';
import { Steps } from '../../core/http/steps';
import { ExternalPagesPort } from '../../core/platform/external-pages';
import { ShellPort } from '../../core/platform/shell';
import { safeAddress } from '../../core/platform/web-address';
import { Sheets } from '../../core/ui/sheets';
import { cleanDocument } from '../../shared/widgets/clean-document';
import { PrescriptionsService } from '../data/prescriptions.service';
import type { PrescriptionLine } from '../data/records.types';
import { PharmacyLinkModalComponent } from './pharmacy-link.modal';

/** What can be done with an order of medicines. The page that shows it provides `Steps` and this class. */
@Injectable()
export class OrderSteps {
  private readonly prescriptions = inject(PrescriptionsService);
  private readonly steps = inject(Steps);
  private readonly downloads = inject(Downloads);
  private readonly pages = inject(ExternalPagesPort);
  private readonly shell = inject(ShellPort);
  private readonly sheets = inject(Sheets);

  /** Prints the order to which the line belongs. */
  async printPrescription(line: PrescriptionLine): Promise<void> {
    if (!isPrintable(line)) return;
    const found = await this.steps.runHere(this.prescriptions.generatePrescriptionHtml(line));
    if (found) this.downloads.initFilePrint(await cleanDocument(found.reply), line.patientId ?? '');
  }

  /** Leads to the pharmacy's own page, where the medicines are ordered. */
  async orderFromPharmacy(order: PrescriptionLine[]): Promise<void> {
    const known = order[0].erxInfo?.linkGenerated;
    if (known && this.pages.open(known, '_system')) return;
    const link = this.prescriptions.initPrescriptionOrder(order).pipe(filter((address) => !!safeAddress(address)));
    const found = await this.steps.runHere(link);
    // By now a browser opens a new tab only for another tap.
    if (found && (this.shell.isShell() || (await this.askToGoOn()))) this.pages.open(found.reply, '_system');
  }

  private async askToGoOn(): Promise<boolean> {
    const { chosen } = await this.sheets.offer(PharmacyLinkModalComponent, {}, { dismissible: true });
    return (await chosen) === true;
  }
}

export function isPrintable({ prescriptionConfig }: PrescriptionLine): boolean {
  return !prescriptionConfig || !!prescriptionConfig.print;
}
