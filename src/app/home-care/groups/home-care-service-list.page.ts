import { Component, computed, effect, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { chevronDown, chevronForward, locationOutline } from 'ionicons/icons';

import { CrashContext } from '../../core/crash/crash-context';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { WholeAddressPipe } from '../../shared/pipes/whole-address';
import { CallUsComponent } from '../../shared/widgets/call-us.component';
import { NoDataComponent } from '../../shared/widgets/no-data.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { HomeCareResolver } from '../data/home-care-flow.store';
import type { HomeCareServiceGroup } from '../data/home-care.types';
import { OTHERS_LOGO, groupServices } from './group-list';
import { type ChoiceSteps, ServiceChoice } from './service-choice';

/** What the chosen place offers: laboratory, nursing, therapy … */
@Component({
  selector: 'app-home-care-service-list',
  imports: [CallUsComponent, IonIcon, NoDataComponent, PageComponent, TranslatePipe, WholeAddressPipe],
  providers: [ServiceChoice],
  templateUrl: './home-care-service-list.page.html',
  styleUrl: './home-care-service-list.page.css',
})
export class HomeCareServiceListPage {
  private readonly flow = inject(HomeCareResolver);
  private readonly choice = inject(ServiceChoice);
  private readonly navigation = inject(NavController);
  private readonly crashContext = inject(CrashContext);
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap);

  protected readonly place = computed(() => ({
    address: this.query()?.get('addressText'),
    region: this.query()?.get('region'),
  }));
  protected readonly groups = groupServices(this.flow.getFlowResources()?.serviceGrpList ?? []);
  protected readonly othersLogo = OTHERS_LOGO;
  private readonly steps: ChoiceSteps = {
    looksForBookings: true,
    checksRules: true,
    order: () => this.navigation.navigateForward('/home-care-service-dtl'),
  };

  constructor() {
    addIcons({ chevronDown, chevronForward, locationOutline });
    effect(() => {
      const { address, region } = this.place();
      this.flow.updateFlowResources('serviceLocation', [address, region].filter(Boolean).join(' '));
    });
  }

  protected choosePatient(service: HomeCareServiceGroup): void {
    void this.choice.choose(service, this.steps);
  }

  protected goBack(page: PageComponent): void {
    this.crashContext.setPatientId(null);
    page.leave();
  }
}
