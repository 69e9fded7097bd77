import { Component, computed, inject, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';

import { AvailabilityApiService } from '../../visits/times/availability-api.service';
import { FacilityClock } from '../../visits/times/facility-clock';
import { takeUnits, timeUnits } from '../../visits/times/free-ranges';
import { MonthStripComponent } from '../../visits/times/month-strip.component';
import { UnitTimesComponent } from '../../visits/times/unit-times.component';
import { monthOf } from '../../visits/times/slot-calendar';
import { hasSlot, parseSlots } from '../../visits/times/slot-parsing';
import { DATE_FORMAT_ISO } from '../../core/constants/codes';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { datesFrom, getMoment } from '../../core/util/dates';
import type { ServiceTimeUnit } from '../../visits/times/service-time.types';
import { Load } from '../../shared/widgets/load-state/load';
import { PageComponent } from '../../shared/widgets/page.component';
import type { DirectiveGroup } from '../data/clinic-service.types';
import { RecommendedFlowStore } from '../data/recommended-flow.store';
import { directivePicture } from '../preview/directive-picture';
import { type RecommendedOrder, isOrder, markConflict } from './order';
import { slotOf } from './recommend-slots';

const WINDOW_DAYS = 7;

/** Another time for one group of recommended services: only where there is time for all of them. */
@Component({
  selector: 'app-doc-rec-service-slots',
  imports: [IonIcon, MonthStripComponent, PageComponent, TranslatePipe, UnitTimesComponent],
  templateUrl: './doc-rec-service-slots.page.html',
})
export class DocRecServiceSlotsPage {
  private readonly store = inject(RecommendedFlowStore);
  private readonly api = inject(AvailabilityApiService);
  private readonly clock = inject(FacilityClock);
  private readonly navigation = inject(NavController);

  private order?: RecommendedOrder;
  /** Of the directive whose time is changed. */
  private code = '';
  private facilityId = '';
  protected readonly group = signal<DirectiveGroup | undefined>(undefined);
  /** Minutes. */
  protected readonly needed = signal(0);

  protected readonly dates = signal<string[]>([]);
  protected readonly selectedDate = signal('');
  protected readonly month = computed(() => monthOf(this.selectedDate()));
  protected readonly hasEarlier = computed(() => this.dates()[0] > this.clock.today(this.facilityId));

  protected readonly reply = new Load(
    () => this.ask(),
    () => false,
  );
  private readonly slotList = computed(() => {
    const { slots = {}, forceBookingSlots = {} } = this.reply.value() ?? {};
    const dates = this.reply.value() ? this.dates() : [];
    return parseSlots(dates, [{ slots, forceBookingSlots, ...this.clock.rulesOf(this.facilityId) }]);
  });
  protected readonly freeDates = computed(() => this.slotList().dates.filter((date) => hasSlot(this.slotList(), date)));
  protected readonly fullDates = computed(() =>
    this.slotList().dates.filter((date) => !this.freeDates().includes(date)),
  );
  private readonly units = computed(() => {
    const date = this.selectedDate();
    const ranges = this.reply.value()?.actualSlots?.[date]?.[this.group()?.clinicCode ?? ''];
    return timeUnits(ranges, { date, needed: this.needed(), now: this.clock.now(this.facilityId) });
  });
  protected readonly starts = computed(() => this.units().filter(({ selectable }) => selectable));

  constructor() {
    const flow = this.store.getAllDoctorRecommendedServices();
    const code = flow.changeRecommendSlot;
    if (!isOrder(flow) || !code) {
      void this.navigation.navigateRoot('/app', { replaceUrl: true });
      return;
    }
    this.order = flow;
    this.code = code;
    this.facilityId = flow.selectedEncounter.facilityId;
    this.group.set(flow.directiveNames?.[code]);
    this.needed.set(parseInt(flow.allServiceDuration?.[code]?.serviceDuration ?? '', 10) || 0);
    this.showFrom(this.clock.today(this.facilityId));
  }

  protected chooseDate(date: string): void {
    if (this.dates().includes(date)) this.selectedDate.set(date);
    else this.showFrom(date);
  }

  protected step(way: -1 | 1): void {
    const first = getMoment(this.dates()[0]).add(way * WINDOW_DAYS, 'days');
    this.showFrom(first.format(DATE_FORMAT_ISO));
  }

  /** Where the services begin as it stands, on the day shown. */
  protected chosen(): string | undefined {
    const slot = this.order?.recommendedSlots?.[this.code];
    return slot?.date === this.selectedDate() ? slot.start : undefined;
  }

  protected pictureOf(): string {
    return directivePicture(this.code);
  }

  protected selectTime(first: ServiceTimeUnit): void {
    const order = this.order;
    const slot = slotOf(this.selectedDate(), takeUnits(this.units(), first, this.needed()));
    if (!order || !slot) return;
    const slots = (order.recommendedSlots ??= {});
    slots[this.code] = slot;
    markConflict(slots);
    order.isRecommended = false;
    this.store.slotBlockForService(order.selectedGroupServiceList ?? {});
    void this.navigation.navigateBack('/doc-rec-service-review');
  }

  private showFrom(date: string): void {
    const today = this.clock.today(this.facilityId);
    const first = date > today ? date : today;
    this.dates.set(datesFrom(first, WINDOW_DAYS));
    this.selectedDate.set(first);
    this.reply.load();
  }

  private ask() {
    const { clinicCode, resourceCode = '' } = this.group() ?? {};
    return this.api.getSlotsForPractitioner({
      dates: this.dates(),
      facilityId: this.facilityId,
      type: 'ADDITIONALSERVICE',
      directiveCode: this.code,
      clinicCode,
      practitionerId: resourceCode,
      isBackgroundProcess: true,
    });
  }
}
