import { Component, computed, effect, inject, input, linkedSignal, untracked } from '@angular/core';
import { receiptOutline } from 'ionicons/icons';
import { type Observable, concatMap, of } from 'rxjs';

import { Steps } from '../../core/http/steps';
import type { PartsOf } from '../../core/requests/joined-reads';
import { Facilities } from '../../core/master/facilities';
import type { Facility } from '../../core/master/master.types';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { BillsService } from '../data/bills.service';
import type { RecordPatient } from '../../shared/patient-card/record-patients';
import type { Bill } from '../data/records.types';
import { FacilityChoiceComponent, lookAgain } from '../parts/facility-choice.component';
import { MissingPartComponent } from '../parts/missing-part.component';
import { BillCardComponent } from './bill-card.component';
import { sortBills } from './bill-list';
import { OpenBill } from './open-bill';

/** The bills of a patient at one facility, or of one visit. */
@Component({
  selector: 'app-bills-component',
  imports: [
    BillCardComponent,
    EmptyStateComponent,
    FacilityChoiceComponent,
    ListEndDirective,
    LoadStateComponent,
    MissingPartComponent,
  ],
  providers: [OpenBill, Steps],
  template: `
    @if (canChangeFacility() && selectedPatient().facilityid) {
      <app-facility-choice
        heading="BILLS#CHOOSE#FACILITY"
        [selected]="selectedFacility()"
        (chosen)="selectedFacility.set($event)"
      />
    }
    <app-load-state [of]="bills">
      @let shown = built.of(bills.value()?.list);
      <div class="v-stack">
        @if (!bills.value()?.isWhole) {
          <app-missing-part (again)="bills.load()" />
        }
        @for (bill of shown.rows; track $index) {
          <app-bill-card [bill]="bill" (opened)="open.getBillDetails(bill, selectedPatient())" />
        }
      </div>
      <div [appListEnd]="shown.end" (reached)="built.more()"></div>
      <app-empty-state empty text="BILL#NODATA#HEAD#MSG" hint="BILL#NODATA#SUBHEADER#MSG" [icon]="receiptOutline" />
    </app-load-state>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--v-space-4);
      padding-top: var(--v-space-4);
    }
  `,
})
export class BillsComponent {
  readonly selectedPatient = input.required<RecordPatient>();
  /** With it, only what belongs to this visit. */
  readonly encounterId = input<string>();
  /** The facility of that visit. */
  readonly facilityId = input<string>();

  private readonly service = inject(BillsService);
  private readonly facilities = inject(Facilities);
  protected readonly open = inject(OpenBill);

  protected readonly canChangeFacility = computed(() => !this.encounterId() || !this.facilityId());
  protected readonly selectedFacility = linkedSignal(() => this.ownFacility());
  protected readonly bills = new Load(
    () => this.getPendingBills(),
    ({ list }) => !list.length,
  );
  protected readonly built = builtRows({ startsAnewWith: () => this.selectedFacility() });
  protected readonly receiptOutline = receiptOutline;

  constructor() {
    effect(() => {
      this.selectedPatient();
      this.encounterId();
      this.selectedFacility();
      untracked(() => this.bills.load());
    });
  }

  private ownId(): string | undefined {
    return this.canChangeFacility() ? this.selectedPatient().facilityid : this.facilityId();
  }

  private ownFacility(): Facility | undefined {
    return this.facilities.getAnyFacility(this.ownId());
  }

  private getPendingBills(): Observable<PartsOf<Bill>> {
    const encounterId = this.encounterId();
    if (!this.ownId()) return of({ list: [], isWhole: true });
    const facilityId = this.selectedFacility()?.facilityId;
    if (!facilityId) return lookAgain(this.selectedFacility, this.ownFacility());
    const isHere = (bill: Bill) => bill.facilityId === facilityId;
    return this.service.getPendingBills(this.selectedPatient(), { facilityId, encounterId }).pipe(
      concatMap(({ list, ...rest }) => {
        const pending = list.flatMap(({ unsettled }) => unsettled ?? []);
        const settled = list.flatMap(({ settledBills }) => settledBills?.data?.bills ?? []);
        // A visit's pending bills may stand at another facility.
        return sortBills({
          ...rest,
          list: [...(encounterId ? pending : pending.filter(isHere)), ...settled.filter(isHere)],
        });
      }),
    );
  }
}
