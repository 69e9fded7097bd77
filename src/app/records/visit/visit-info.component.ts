import { Component, type OnInit, inject, input, output } from '@angular/core';
import { calendarOutline } from 'ionicons/icons';
import { tap } from 'rxjs';

import type { ChatTranscript } from '../../forms/data/content.types';
import type { Appointment } from '../../core/flows/appointment.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { DisplayCurrencyComponent } from '../../shared/widgets/display-currency.component';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { ClinicalReadsService } from '../data/clinical-reads.service';
import type { RecordPatient } from '../../shared/patient-card/record-patients';
import type { Visit } from '../data/records.types';
import { TranscriptsService } from '../data/transcripts.service';
import { ClinicalSummaryComponent } from '../parts/clinical-summary.component';
import { VisitFactsComponent } from './visit-facts.component';

/** The visit itself: its facts, what was paid, and the patient's clinical history. */
@Component({
  selector: 'app-visit-info-component',
  imports: [
    ClinicalSummaryComponent,
    DisplayCurrencyComponent,
    EmptyStateComponent,
    LoadStateComponent,
    TranslatePipe,
    VisitFactsComponent,
  ],
  template: `
    @let visit = info.value()?.visit;
    @let paid = appointment()?.paymentDetail;
    <app-load-state failedText="VISITDTL#LOAD#ERROR" [of]="info">
      @if (visit) {
        <app-visit-facts withType [patient]="selectedPatient()" [visit]="visit" />
      }
      <div empty>
        @if (!paid) {
          <app-empty-state text="VISIT#NODATA#HEAD#MSG" hint="VISIT#NODATA#SUBHEADER#MSG" [icon]="calendarOutline" />
        }
      </div>
    </app-load-state>
    @if (paid) {
      <h2 class="v-section">{{ 'VISITINFO#SUBTITLE#LABEL#PAYDETAIL' | translate }}</h2>
      <dl class="v-card v-price">
        @if (visit?.billinggrpname; as category) {
          <div>
            <dt>{{ 'VISITINFO#INFO#LABEL#PAYCAT' | translate }}</dt>
            <dd>{{ category }}</dd>
          </div>
        }
        <div>
          <dt>{{ 'VISITINFO#INFO#LABEL#PAIDAMT' | translate }}</dt>
          <dd><app-display-currency amountSize="inherit" theme="black" [amount]="paid.amount" /></dd>
        </div>
      </dl>
    }
    @if (visit) {
      @if (info.value()?.clinicalHistory; as history) {
        <app-summary-ui [summary]="history" />
      }
      <app-load-state compact failedText="CHAT#LOAD#ERROR" [of]="transcript">
        <span loading></span>
        <span empty></span>
      </app-load-state>
    }
  `,
  styles: `
    app-load-state {
      margin-top: var(--v-space-4);
    }
  `,
})
export class VisitInfoComponent implements OnInit {
  readonly selectedPatient = input.required<RecordPatient>();
  readonly encounterId = input.required<string>();
  readonly facilityId = input<string>();
  readonly appointment = input<Appointment>();
  readonly chatData = output<ChatTranscript>();

  private readonly reads = inject(ClinicalReadsService);
  private readonly transcripts = inject(TranscriptsService);
  private visit: Visit = { encounterId: '' };

  protected readonly info = new Load(
    () =>
      this.reads
        .getVisitsInfo(this.selectedPatient().patientId, this.encounterId(), this.facilityId())
        .pipe(tap(({ visit }) => visit && this.getChatData(visit))),
    ({ visit }) => !visit,
  );
  protected readonly transcript = new Load(() =>
    this.transcripts
      .getTranscript(this.visit, this.selectedPatient())
      .pipe(tap((transcript) => this.chatData.emit(transcript))),
  );
  protected readonly calendarOutline = calendarOutline;

  ngOnInit(): void {
    this.info.load();
  }

  private getChatData(visit: Visit): void {
    this.visit = visit;
    this.transcript.load();
  }
}
