import { Component, inject, signal } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { medkitOutline } from 'ionicons/icons';

import { UnbilledVisits } from '../../clinic-services/data/unbilled-visits';
import { ADDITIONAL_SERVICE_TABS } from '../../core/constants/appointment-screens';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { AwaitingServices } from '../../packages/data/awaiting-services';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { HomeCardConsultAgainComponent } from '../recent/consult-again-card.component';

/** What the family still has to book: services of its packages, and those that doctors recommend. */
@Component({
  selector: 'app-awaiting-list',
  imports: [
    EmptyStateComponent,
    HomeCardConsultAgainComponent,
    IonLabel,
    IonSegment,
    IonSegmentButton,
    ListEndDirective,
    LoadStateComponent,
    PageComponent,
    TranslatePipe,
  ],
  templateUrl: './awaiting-list.page.html',
  styleUrl: './awaiting-list.page.css',
})
export class AwaitingListPage implements ViewWillEnter {
  private readonly packages = inject(AwaitingServices);
  private readonly visits = inject(UnbilledVisits);

  protected readonly tabs = ADDITIONAL_SERVICE_TABS.filter(
    ({ id }) => id !== 'DRRECOMMENDSERVICE' || this.visits.isOffered,
  );
  protected readonly selectedTab = signal(this.tabs[0].path);
  protected readonly awaitingActionList = new Load(() => this.packages.load());
  protected readonly allEncounters = new Load(() => this.visits.load());
  protected readonly built = builtRows({ startsAnewWith: this.selectedTab });
  protected readonly emptyIcon = medkitOutline;

  /** Something may have been booked on the pages above. */
  ionViewWillEnter(): void {
    this.awaitingActionList.refresh();
    if (this.visits.isOffered) this.allEncounters.refresh();
  }

  protected changeActiveTab(path: string): void {
    if (path === this.selectedTab()) return;
    this.selectedTab.set(path);
    if (path === 'packageservice') this.awaitingActionList.refresh();
  }
}
