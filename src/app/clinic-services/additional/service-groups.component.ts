import { Component, input, linkedSignal, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronDown, chevronForward, medkitOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { CallUsComponent } from '../../shared/widgets/call-us.component';
import type { Loadable } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import type { ClinicServiceDirective, ClinicServiceGroup } from '../data/clinic-service.types';

/** What clinics offer to everybody, in groups, and the way to the emergency room. */
@Component({
  selector: 'app-clinic-service-groups',
  imports: [CallUsComponent, IonIcon, LoadStateComponent, TranslatePipe],
  template: `
    <div class="v-section">
      <h2>{{ 'CLINICSERVICE#LABEL#CHOOSESERVICE' | translate }}</h2>
    </div>
    @if (canDisplayErVisit()) {
      <button type="button" class="v-card emergency" (click)="emergency.emit()">
        <img src="assets/icon/er_visit_colored.svg" alt="" width="44" height="44" />
        <span class="v-strong">{{ 'CLINICSERVICE#LIST#LABEL#ERVISIT' | translate }}</span>
        <ion-icon class="flip-rtl" [icon]="icons.chevronForward" aria-hidden="true" />
      </button>
    }
    <app-load-state [of]="list()">
      <div class="v-stack">
        @for (group of groups(); track group.code) {
          @let first = group.services[0];
          @let isOpen = opened() === group.code;
          <section class="v-card v-rows">
            <button
              type="button"
              class="v-row"
              [attr.aria-expanded]="isOpen"
              (click)="opened.set(isOpen ? undefined : group.code)"
            >
              <span class="v-icon-square">
                @if (first.iconPrimary; as picture) {
                  <ion-icon [src]="picture" aria-hidden="true" />
                } @else {
                  <ion-icon [icon]="icons.medkitOutline" aria-hidden="true" />
                }
              </span>
              <span class="v-grow v-strong">{{
                (first.directiveGroupLocale?.names | translate: 'LOCALE' : 'name') || first.service
              }}</span>
              <ion-icon [icon]="icons.chevronDown" aria-hidden="true" />
            </button>
            @if (isOpen) {
              @for (service of group.services; track service.directiveCode) {
                <button type="button" class="v-row service" (click)="chosen.emit(service)">
                  <span class="v-grow">{{
                    (service.localNames | translate: 'LOCALE' : 'name') || service.service
                  }}</span>
                  <ion-icon class="flip-rtl" [icon]="icons.chevronForward" aria-hidden="true" />
                </button>
              }
            }
          </section>
        }
      </div>
    </app-load-state>
    <app-call-us />
  `,
  styles: `
    :host {
      display: block;
    }
    .emergency {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--v-space-2) 14px;
      margin-bottom: var(--v-space-3);
      border-color: transparent;
      background: var(--v-emergency-bg);
      color: var(--v-emergency);
    }
    .emergency > ion-icon {
      margin-inline-start: auto;
      font-size: 20px;
    }
    [aria-expanded='true'] > ion-icon {
      rotate: 180deg;
    }
    .v-rows .service {
      /* Large text begins further out, else its words would break. */
      padding-inline-start: clamp(var(--v-space-4), 100% - 14rem, 74px);
    }
  `,
})
export class ClinicServiceGroupsComponent {
  readonly list = input.required<Loadable>();
  readonly groups = input.required<readonly ClinicServiceGroup[]>();
  /** The group that is open at first. */
  readonly selectedService = input<string>();
  readonly canDisplayErVisit = input(false);
  readonly chosen = output<ClinicServiceDirective>();
  readonly emergency = output();

  protected readonly opened = linkedSignal(() => this.selectedService());
  protected readonly icons = { chevronDown, chevronForward, medkitOutline };
}
