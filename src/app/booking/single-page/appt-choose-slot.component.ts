import { Component, computed, inject, input, output, signal } from '@angular/core';
import type { OnInit } from '@angular/core';
import { calendarOutline } from 'ionicons/icons';

import { PractitionerControls } from '../../visits/appointments/practitioner-controls';
import { CrashContext } from '../../core/crash/crash-context';
import type { BookingFlow, BookingSelections, BookingSlot } from '../../core/flows/booking-flow.types';
import { selectedFacilityId } from '../../core/flows/selections';
import { Steps } from '../../core/http/steps';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { AskPatient } from '../../family/choose-patient/open-patient-question';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import type { Loadable } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { ClinicLimits } from '../../visits/appointments/clinic-limits';
import { FacilityClock } from '../../visits/times/facility-clock';
import { type CalendarDays, MonthStripComponent } from '../../visits/times/month-strip.component';
import { NoTimesComponent } from '../../visits/times/no-times.component';
import { RescheduleSummaryComponent } from '../slots/parts/reschedule-summary.component';
import { SlotDoctorComponent } from '../slots/parts/slot-doctor.component';
import { SlotTilesComponent } from '../../visits/times/slot-tiles.component';
import { daysInMonth, firstOfNext, monthOf } from '../../visits/times/slot-calendar';
import { SlotLoader } from '../slots/slot-loader';
import type { BookingStepEvent } from './booking-steps';

/** Day and time with the chosen doctor, then for whom. */
@Component({
  selector: 'app-appt-choose-slot',
  imports: [
    EmptyStateComponent,
    LoadStateComponent,
    MonthStripComponent,
    NoTimesComponent,
    PageComponent,
    RescheduleSummaryComponent,
    SlotDoctorComponent,
    SlotTilesComponent,
    TranslatePipe,
  ],
  providers: [SlotLoader, Steps],
  template: `
    @let heading = isReschedule() ? 'FINDDOC#HEADER#TITLE#RESCHEDULE' : 'FINDDOC#TITLE#LABEL#CHOOSESLOT';
    <app-page ownBack [heading]="heading | translate" (back)="back.emit()">
      @if (isReschedule()) {
        <app-reschedule-summary [selections]="selections()" />
      } @else if (selections().selectedPractitionerObj; as doctor) {
        <app-slot-doctor [doctor]="doctor" [appointmentType]="selections().appointmentType" />
      }
      <app-month-strip [of]="days" />
      @if (isBookable) {
        <app-load-state [of]="times" [isEmpty]="!slots().length" failedText="SLOTS#MOBILE#MESSAGE#NOTLOADED">
          <app-slot-tiles loading />
          <app-slot-tiles [slots]="slots()" [facilities]="[facilityId]" (chosen)="chooseSlot($event)" />
          <app-no-times empty [of]="days" text="SLOTS#MOBILE#LABEL#NOSLOT" />
        </app-load-state>
      } @else {
        <app-empty-state [icon]="calendarIcon" text="SLOTS#MOBILE#LABEL#BOOKINGDISABLED" />
      }
    </app-page>
  `,
})
export class ApptChooseSlotComponent implements OnInit {
  readonly selections = input.required<BookingSelections>();
  readonly bookingType = input<BookingFlow['bookingType']>();
  readonly close = output<BookingStepEvent>();
  readonly back = output();

  protected readonly loader = inject(SlotLoader);
  private readonly clock = inject(FacilityClock);
  private readonly controls = inject(PractitionerControls);
  private readonly askPatient = inject(AskPatient);
  private readonly limits = inject(ClinicLimits);
  private readonly crashContext = inject(CrashContext);
  private readonly steps = inject(Steps);

  protected readonly isReschedule = computed(() => this.bookingType() === 'RESCHEDULE');
  protected facilityId = '';
  protected isBookable = false;
  private readonly selectedMonth = signal('');
  private readonly selectedDate = signal('');
  private readonly dates = signal<string[]>([]);
  protected readonly days: CalendarDays = {
    clinic: () => this.facilityId,
    month: this.selectedMonth,
    dates: this.dates,
    selectedDate: this.selectedDate,
    freeDates: computed(() => this.dates().filter((date) => this.slotsOn(date).length)),
    fullDates: () => [],
    isStill: () => !this.isBookable || this.loader.fetchingSlots(),
    chooseDate: (date) => this.chooseDate(date),
    chooseMonth: (month) => this.showMonth(month),
    refresh: () => this.loader.refresh(),
    later: () => firstOfNext(this.selectedMonth()),
    showLater: () => this.showLater(),
  };
  protected readonly slots = computed(() => this.slotsOn(this.selectedDate()));
  protected readonly times: Loadable = {
    state: () => this.loader.stateOn(this.selectedDate()),
    load: () => this.loader.fetchAgain(),
  };
  protected readonly calendarIcon = calendarOutline;

  ngOnInit(): void {
    const { selectedPractitioner: id, selectedPractitionerObj: doctor } = this.selections();
    this.facilityId = selectedFacilityId(this.selections()) ?? '';
    this.isBookable = this.controls.checkPractitionerControls(this.facilityId, id, 'BOOK', doctor);
    this.showMonth(monthOf(this.clock.today(this.facilityId)));
  }

  /** With its first day that is still to come. */
  private showMonth(month: string, done?: () => void): void {
    this.selectedMonth.set(month);
    this.dates.set(daysInMonth(month, this.clock.today(this.facilityId)));
    this.selectedDate.set(this.dates()[0]);
    this.getSlotsForSelection(done);
  }

  private showLater(): void {
    const first = firstOfNext(this.selectedMonth());
    this.showMonth(monthOf(first), () => {
      if (this.selectedDate() === first) this.selectedDate.set(this.days.freeDates().at(0) ?? first);
    });
  }

  private chooseDate(date: string): void {
    if (monthOf(date) !== this.selectedMonth()) this.showMonth(monthOf(date));
    this.selectedDate.set(date);
  }

  protected async chooseSlot(slot: BookingSlot): Promise<void> {
    if (this.loader.isStillFree(slot)) await this.steps.alone(() => this.take(slot));
    else this.loader.refresh();
  }

  private async take(slot: BookingSlot): Promise<void> {
    if (this.isReschedule()) {
      const isSeen = await this.limits.allow(this.selections().selectedPatient, slot);
      return isSeen ? this.close.emit({ slot }) : undefined;
    }
    this.selections().selectedSlot = slot;
    const patient = await this.askPatient.ask({ filters: { facilityId: this.facilityId }, slot });
    if (!patient) return;
    this.crashContext.setPatientId(patient.uhid);
    this.close.emit({ slot, patient });
  }

  private getSlotsForSelection(done?: () => void): void {
    if (!this.isBookable) return;
    const { selectedPractitioner, appointmentType } = this.selections();
    const practitionerId = selectedPractitioner ?? '';
    const query = { dates: this.dates(), practitionerId, visitType: appointmentType ?? '' };
    this.loader.fetch([this.facilityId], query, done);
  }

  /** Without those that would be squeezed in. */
  private slotsOn(date: string): BookingSlot[] {
    return this.loader.slotList().slots[date]?.combined ?? [];
  }
}
