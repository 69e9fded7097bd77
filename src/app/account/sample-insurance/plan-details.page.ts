import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDown, chevronUp } from 'ionicons/icons';

import { PageComponent } from '../../shared/widgets/page.component';
import { StatusBadgeComponent } from '../../shared/widgets/status-badge.component';
import { FactListComponent } from './fact-list.component';
import { PLAN } from './sample-data';

/** The one sample plan, whichever policy was tapped. */
@Component({
  selector: 'app-plan-details',
  imports: [FactListComponent, IonIcon, PageComponent, StatusBadgeComponent],
  template: `
    <app-page lang="en" heading="Plan details">
      <div class="v-section">
        <h2>Plan details</h2>
        <app-status-badge [status]="plan.status" />
      </div>
      <div class="v-stack">
        <div class="v-card">
          <img class="logo" alt="Insurance Image" width="64" height="64" [src]="plan.logo" />
          <app-fact-list [facts]="plan.facts" />
        </div>
        <div class="v-card v-rows">
          @for (section of plan.sections; track section) {
            @let isOpen = section === open;
            <button type="button" class="v-row" [attr.aria-expanded]="isOpen" (click)="open = isOpen ? null : section">
              <span class="v-icon-square"><ion-icon aria-hidden="true" [src]="icon" /></span>
              <span class="v-grow v-strong">{{ section.title }}</span>
              <ion-icon class="chevron" aria-hidden="true" [name]="isOpen ? 'chevron-up' : 'chevron-down'" />
            </button>
            @if (isOpen) {
              <div class="opened">
                @if (section.facts) {
                  <app-fact-list [facts]="section.facts" />
                } @else {
                  <p class="v-quiet">
                    <bdi>{{ section.text }}</bdi>
                  </p>
                }
              </div>
            }
          }
          <div class="v-row">
            <span class="v-icon-square"><ion-icon aria-hidden="true" [src]="icon" /></span>
            <span class="v-grow v-strong">Network details</span>
          </div>
        </div>
      </div>
    </app-page>
  `,
  styleUrl: '../../shared/widgets/sample-page.css',
  styles: `
    .logo {
      margin: 0 auto var(--v-space-3);
    }
    .opened {
      margin-inline: var(--v-space-4);
      padding-bottom: var(--v-space-4);
      border-bottom: 1px solid var(--ion-border-color);
    }
  `,
})
export class PlanDetailsPage {
  protected readonly plan = PLAN;
  protected readonly icon = './assets/icon/insurance/list.svg';
  protected open: object | null = null;

  constructor() {
    addIcons({ chevronDown, chevronUp });
  }
}
