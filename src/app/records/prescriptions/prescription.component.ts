import { Component, computed, effect, inject, input, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { medkitOutline } from 'ionicons/icons';
import { map } from 'rxjs';

import { Steps } from '../../core/http/steps';
import { groupData } from '../../core/util/groups';
import { latestFirst } from '../../core/util/latest-first';
import { DocumentListComponent } from '../../reports/documents/document-list.component';
import { DocumentActions } from '../../reports/documents/open-document-actions';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { DocumentsService } from '../data/documents.service';
import { PrescriptionsService } from '../data/prescriptions.service';
import type { RecordPatient } from '../../shared/patient-card/record-patients';
import type { PrescriptionLine, UploadedDocument } from '../data/records.types';
import { OrderSteps } from './order-steps';
import { PrescriptionOrderComponent } from './prescription-order.component';

/** A patient's orders of medicines, and the prescriptions that he has uploaded. */
@Component({
  selector: 'app-prescription-component',
  imports: [
    DocumentListComponent,
    EmptyStateComponent,
    ListEndDirective,
    LoadStateComponent,
    PrescriptionOrderComponent,
  ],
  templateUrl: './prescription.component.html',
  styles: `
    :host {
      display: block;
      padding-top: var(--v-space-4);
    }
  `,
  providers: [DocumentActions, OrderSteps, Steps],
})
export class PrescriptionComponent {
  readonly selectedPatient = input.required<RecordPatient>();
  /** With it, only the orders of this visit. */
  readonly encounterId = input<string>();

  private readonly prescriptions = inject(PrescriptionsService);
  private readonly documentsService = inject(DocumentsService);
  private readonly documents = inject(DocumentActions);

  protected readonly orders = new Load(() =>
    this.prescriptions.getPrescriptions(this.selectedPatient(), this.encounterId()).pipe(map(ordersIn)),
  );
  protected readonly uploadedReports = new Load(() =>
    this.documentsService
      .getUploadedReports(this.selectedPatient())
      .pipe(map((documents) => documents.filter(({ header }) => header.category === 'PRE'))),
  );
  /** Unknown until they have arrived. */
  readonly documentsToShare = computed(() => this.uploadedReports.value());
  /** Without an order, the documents alone tell whether there is something. */
  protected readonly onlyDocuments = computed(() => this.orders.state() === 'empty');

  protected readonly built = builtRows({ portion: 6, startsAnewWith: () => this.selectedPatient() });
  protected readonly icons = { medkitOutline };

  constructor() {
    effect(() => {
      this.selectedPatient();
      this.encounterId();
      untracked(() => {
        this.orders.load();
        this.uploadedReports.load();
      });
    });
    this.documentsService.changed$.pipe(takeUntilDestroyed()).subscribe(() => this.uploadedReports.refresh());
  }

  /** Opens several of the uploaded documents to doctors. */
  async shareMultipleDocs(): Promise<void> {
    const documents = this.documentsToShare();
    if (documents) await this.documents.shareSeveral(documents);
  }

  protected getDetailedUplReport(document: UploadedDocument): Promise<void> {
    return this.documents.open(document, this.selectedPatient(), 'PRE');
  }
}

/** The latest first, by the day on which their newest medicine begins. */
function ordersIn(lines: PrescriptionLine[]): PrescriptionLine[][] {
  return groupData(
    latestFirst(lines, ({ startDateTime }) => startDateTime),
    ({ orderId }) => orderId,
  );
}
