import { Injectable, inject } from '@angular/core';
import { closeOutline } from 'ionicons/icons';

import { Sheets } from '../../../core/ui/sheets';
import { ActionList } from '../../../shared/prompts/action-list.modal';
import type { ServiceCase } from './cases';
import { ServiceRequestModalComponent } from './service-request.modal';

/** What can be done about a sample case. */
@Injectable({ providedIn: 'root' })
export class CaseActions {
  private readonly list = inject(ActionList);
  private readonly sheets = inject(Sheets);

  async choose(service: ServiceCase): Promise<void> {
    const cancel = { text: 'MYSERVICES#ACTIONSHEET#ACTION#CANCEL', icon: closeOutline };
    if (await this.list.choose('MYSERVICES#ACTIONSHEET#TITLE#ACTIONS', [cancel])) await this.cancel(service);
  }

  private async cancel(service: ServiceCase): Promise<void> {
    await this.sheets.open(ServiceRequestModalComponent, { service }, { dismissible: true });
  }
}
