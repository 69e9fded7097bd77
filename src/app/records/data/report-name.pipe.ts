import { Pipe, type PipeTransform, inject } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { ClinicalReport } from './records.types';

/** What a report is called; one without a name is called by its group. */
@Pipe({ name: 'reportName' })
export class ReportNamePipe implements PipeTransform {
  private readonly translate = inject(TranslatePipe);

  transform({ eventDesc, eventGroupDesc }: ClinicalReport): string {
    return eventDesc || eventGroupDesc || this.translate.transform('RPTDTLS#HEADER#TITLE#RPTDTLS');
  }
}
