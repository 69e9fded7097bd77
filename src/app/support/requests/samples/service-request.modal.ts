import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { alertCircleOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { ShownPipe } from '../../../shared/pipes/moment';
import { SheetHeaderComponent } from '../../../shared/widgets/sheet-header.component';
import { SampleNoteComponent } from '../../sample-note.component';
import { CASE_TITLES, type ServiceCase } from './cases';

/** Asks whether a sample case is to be cancelled. Nothing can cancel one. */
@Component({
  selector: 'app-service-request-modal',
  imports: [IonButton, IonIcon, SampleNoteComponent, SheetHeaderComponent, ShownPipe, TranslatePipe],
  template: `
    <app-sheet-header heading="MYSERVICES#ACTIONSHEET#ACTION#CANCEL" (closed)="close()" />
    <div class="v-sheet-body">
      <p class="warning v-small" lang="en">
        <ion-icon [icon]="warningIcon" aria-hidden="true" />
        <span><b>Cancel request</b><br />Your request to homecare service will be cancelled</span>
      </p>
      <app-sample-note />
      <div>
        <p class="v-strong">{{ titles[service().serType] | translate }}</p>
        <bdi class="v-small v-quiet">{{ service().createdOn | shown: 'DAY_AND_TIME' }}</bdi>
      </div>
    </div>
    <div class="v-sheet-actions">
      <ion-button color="danger">{{ 'MYSERVICEMODAL#BUTTON#TITLE#CONFIRMCANCEL' | translate }}</ion-button>
    </div>
  `,
  styles: `
    .warning {
      display: flex;
      align-items: center;
      gap: var(--v-space-3);
      margin-bottom: var(--v-space-3);
      padding: var(--v-space-3) var(--v-space-4);
      border-radius: var(--v-radius-m);
      background: var(--v-danger-bg);
      color: var(--ion-color-danger);
    }
    .warning ion-icon {
      flex: none;
      font-size: 24px;
    }
  `,
})
export class ServiceRequestModalComponent {
  static readonly dialogLabel = 'MYSERVICES#ACTIONSHEET#ACTION#CANCEL';

  readonly service = input.required<ServiceCase>();

  private readonly sheet = inject(IonModalToken);

  protected readonly titles = CASE_TITLES;
  protected readonly warningIcon = alertCircleOutline;

  protected close(): void {
    void this.sheet.dismiss();
  }
}
