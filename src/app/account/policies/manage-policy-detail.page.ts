import { Component, ElementRef, inject, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { chevronDown } from 'ionicons/icons';

import { NavParams } from '../../core/navigation/nav-params';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { InsuranceModalComponent } from '../../shared/prompts/insurance.modal';
import { ActionDirective } from '../../shared/directives/action.directive';
import { PageComponent } from '../../shared/widgets/page.component';
import { PolicySummaryComponent } from '../../shared/widgets/policy-summary.component';
import { PolicyDetail } from './policy-detail';
import { PolicyPatientComponent } from './policy-patient.component';
import type { PolicyPatientRow } from './policy-row';

/** One patient's policy, to be looked up, saved or removed. */
@Component({
  selector: 'app-manage-policy-detail',
  imports: [
    ActionDirective,
    InsuranceModalComponent,
    IonButton,
    IonIcon,
    PageComponent,
    PolicyPatientComponent,
    PolicySummaryComponent,
    TranslatePipe,
  ],
  providers: [PolicyDetail],
  templateUrl: './manage-policy-detail.page.html',
  styleUrl: './manage-policy-detail.page.css',
})
export class ManagePolicyDetailPage {
  private readonly navigation = inject(NavController);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly frame = viewChild(PageComponent);

  protected readonly row = inject(NavParams).take<PolicyPatientRow>();
  protected readonly policy = inject(PolicyDetail);
  protected readonly chevronDown = chevronDown;

  constructor() {
    if (this.row) this.policy.start(this.row);
  }

  ionViewWillEnter(): void {
    if (!this.row) void this.navigation.navigateBack('/manage-policy', { replaceUrl: true });
  }

  protected openUpdateView(): void {
    this.policy.updateView = true;
    this.focusTitle();
  }

  protected prev(): void {
    if (this.policy.updateView && !this.policy.isChanging) this.policy.showSaved();
  }

  protected readonly refreshOrUpdate = async () => {
    if (!this.policy.toUpdatePolicy) await this.policy.refreshInsurance();
    else if (await this.policy.updateInsurance()) this.frame()?.leave();
  };

  protected readonly remove = async () => {
    if (await this.policy.removeInsurance()) this.focusTitle();
  };

  /** The button that had the focus goes with its view. */
  private focusTitle(): void {
    this.host.querySelector('h1')?.focus();
  }
}
