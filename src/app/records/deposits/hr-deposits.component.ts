import { Component, computed, effect, inject, input, linkedSignal, output, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { walletOutline } from 'ionicons/icons';
import { type Observable, of } from 'rxjs';

import { Facilities } from '../../core/master/facilities';
import type { Facility } from '../../core/master/master.types';
import type { PartsOf } from '../../core/requests/joined-reads';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { BillsService } from '../data/bills.service';
import type { RecordPatient } from '../../shared/patient-card/record-patients';
import type { Deposit } from '../data/records.types';
import { FacilityChoiceComponent, lookAgain } from '../parts/facility-choice.component';
import { MissingPartComponent } from '../parts/missing-part.component';
import { DepositRowComponent } from './deposit-row.component';

/** The deposits of a patient at one facility. */
@Component({
  selector: 'app-hr-deposits',
  imports: [
    DepositRowComponent,
    EmptyStateComponent,
    FacilityChoiceComponent,
    ListEndDirective,
    LoadStateComponent,
    MissingPartComponent,
  ],
  template: `
    @if (patient()?.facilityid) {
      <app-facility-choice
        heading="DEPOSIT#CHOOSE#FACILITY"
        [selected]="selectedFacility()"
        (chosen)="selectedFacility.set($event)"
      />
    }
    <app-load-state [of]="deposits">
      @let shown = built.of(deposits.value()?.list);
      <div class="v-stack">
        @if (!deposits.value()?.isWhole) {
          <app-missing-part (again)="deposits.load()" />
        }
        <div class="v-card v-rows" role="list">
          @for (deposit of shown.rows; track $index) {
            <app-deposit-row [deposit]="deposit" />
          }
        </div>
      </div>
      <div [appListEnd]="shown.end" (reached)="built.more()"></div>
      <app-empty-state empty text="LBL#NO_DEPOSIT_FOUND" [icon]="walletOutline" />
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
export class HrDepositsComponent {
  readonly patient = input<RecordPatient>();
  /** Whose deposits are shown, at first and after each choice. */
  readonly facilityChange = output<{ selectedFacility: Facility }>();

  private readonly bills = inject(BillsService);
  private readonly facilities = inject(Facilities);

  protected readonly selectedFacility = linkedSignal(() => this.ownFacility());
  private readonly place = computed(() => ({ patient: this.patient(), facility: this.selectedFacility() }));
  protected readonly deposits = new Load(
    () => this.getDepositDetails(),
    ({ list }) => !list.length,
  );
  protected readonly built = builtRows({ startsAnewWith: this.place });
  protected readonly walletOutline = walletOutline;

  constructor() {
    effect(() => {
      const { facility: selectedFacility } = this.place();
      untracked(() => {
        if (selectedFacility) this.facilityChange.emit({ selectedFacility });
        this.deposits.load();
      });
    });
    this.bills.depositPaid$.pipe(takeUntilDestroyed()).subscribe(() => this.deposits.refresh());
  }

  private getDepositDetails(): Observable<PartsOf<Deposit>> {
    const patient = this.patient();
    if (!patient?.facilityid) return of({ list: [], isWhole: true });
    const facility = this.selectedFacility();
    if (!facility) return lookAgain(this.selectedFacility, this.ownFacility());
    return this.bills.getDepositDetails(patient, facility.facilityId);
  }

  private ownFacility(): Facility | undefined {
    return this.facilities.getAnyFacility(this.patient()?.facilityid);
  }
}
