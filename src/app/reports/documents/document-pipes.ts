import { Pipe, type PipeTransform, inject } from '@angular/core';

import { MasterDataState } from '../../core/master/master-data.state';
import { getMoment } from '../../core/util/dates';
import { DOCUMENT_DATE } from '../../records/data/documents.service';
import type { UploadedDocument } from '../../records/data/records.types';
import { ShownPipe } from '../../shared/pipes/moment';

/** The day of a document in the current language; nothing when it has none. */
@Pipe({ name: 'documentDate' })
export class DocumentDatePipe implements PipeTransform {
  private readonly shown = inject(ShownPipe);

  /** "DR": a doctor has sent it; then it's the day on which he did. */
  transform({ header }: UploadedDocument, origin?: 'DR'): string {
    const [date, source] = origin === 'DR' ? [header.reportDateTime] : [header.reportDate, DOCUMENT_DATE];
    return getMoment(date, source).isValid() ? this.shown.transform(date, 'DAY', source) : '';
  }
}

/** What a document is called; one without a name is called by its kind. */
@Pipe({ name: 'documentTitle' })
export class DocumentTitlePipe implements PipeTransform {
  private readonly master = inject(MasterDataState);

  transform({ header }: UploadedDocument): string {
    const { chatHeader, fileName, note, eventDesc, category } = header;
    const kind = () => this.master.getLocalMasterData('REPORT_TYPE').find(({ code }) => code === category)?.name;
    return (chatHeader ? fileName : note) || eventDesc || kind() || '';
  }
}
