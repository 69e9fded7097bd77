import { Component, inject, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';

import { MonthStripComponent } from '../../visits/times/month-strip.component';
import { UnitTimesComponent } from '../../visits/times/unit-times.component';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { ServiceTimeUnit } from '../../visits/times/service-time.types';
import { PageComponent } from '../../shared/widgets/page.component';
import type { DirectiveGroup } from '../data/clinic-service.types';
import { RecommendedFlowStore } from '../data/recommended-flow.store';
import { directivePicture } from '../preview/directive-picture';
import { GroupTimes, groupQuery } from './group-times';
import { type RecommendedOrder, isOrder, markConflict } from './order';
import { slotOf } from './recommend-slots';

/** Another time for one group of recommended services: only where there is time for all of them. */
@Component({
  selector: 'app-doc-rec-service-slots',
  imports: [IonIcon, MonthStripComponent, PageComponent, TranslatePipe, UnitTimesComponent],
  providers: [GroupTimes],
  templateUrl: './doc-rec-service-slots.page.html',
})
export class DocRecServiceSlotsPage {
  protected readonly times = inject(GroupTimes);
  private readonly store = inject(RecommendedFlowStore);
  private readonly navigation = inject(NavController);

  private order?: RecommendedOrder;
  /** Of the directive whose time is changed. */
  private code = '';
  protected readonly group = signal<DirectiveGroup | undefined>(undefined);

  constructor() {
    const flow = this.store.getAllDoctorRecommendedServices();
    const code = flow.changeRecommendSlot;
    if (!isOrder(flow) || !code) {
      void this.navigation.navigateRoot('/app', { replaceUrl: true });
      return;
    }
    this.order = flow;
    this.code = code;
    this.group.set(flow.directiveNames?.[code]);
    const needed = parseInt(flow.allServiceDuration?.[code]?.serviceDuration ?? '', 10) || 0;
    this.times.begin(groupQuery(code, this.group(), flow.selectedEncounter.facilityId), needed);
  }

  /** Where the services begin as it stands, on the day shown. */
  protected chosen(): string | undefined {
    const slot = this.order?.recommendedSlots?.[this.code];
    return slot?.date === this.times.selectedDate() ? slot.start : undefined;
  }

  protected pictureOf(): string {
    return directivePicture(this.code);
  }

  protected selectTime(first: ServiceTimeUnit): void {
    const order = this.order;
    const visit = this.times.selectTime(first);
    const slot = visit && slotOf(visit.date, visit.choosenSlots);
    if (!order || !slot) return;
    const slots = (order.recommendedSlots ??= {});
    slots[this.code] = slot;
    markConflict(slots);
    order.isRecommended = false;
    this.store.slotBlockForService(order.selectedGroupServiceList ?? {});
    void this.navigation.navigateBack('/doc-rec-service-review');
  }
}
