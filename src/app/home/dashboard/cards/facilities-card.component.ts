import { NgTemplateOutlet } from '@angular/common';
import { Component, type TemplateRef, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { arrowForward } from 'ionicons/icons';
import { Facilities } from '../../../core/master/facilities';
import type { Facility } from '../../../core/master/master.types';
import type { DashboardElement } from '../../../core/settings/config.types';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { Dispatcher } from '../actions/dispatcher';
import { SubjectComponent } from '../../../shared/widgets/subject.component';

/** A row of the provider's clinics that goes on sideways. */
@Component({
  selector: 'app-facilities-card',
  imports: [IonIcon, NgTemplateOutlet, SubjectComponent, TranslatePipe],
  template: `
    @if (hospitalinfo.length) {
      @if (item().header) {
        <ng-container [ngTemplateOutlet]="header()" />
      }
      <ul class="tiles">
        @for (facility of hospitalinfo; track facility.facilityId) {
          <li>
            <button type="button" class="tile" (click)="openHospitalInfo(facility)">
              <img alt="" loading="lazy" [src]="getFacilityImageById(facility.facilityId)" />
              <span class="name v-strong">{{
                (facility.facilityName | translate: 'LANGARRAY' : 'name') || facility.facilityId
              }}</span>
            </button>
          </li>
        }
        @if (item().config?.viewShowAll) {
          <li class="all">
            <button type="button" class="tile" (click)="dispatcher.navigate('FACILITIES')">
              <span class="v-icon-round"><ion-icon class="flip-rtl" [icon]="arrow" aria-hidden="true" /></span>
              <span class="v-small-strong"
                >{{ 'HEALTHPACK#MORE#LABEL#SEEALL' | translate
                }}<app-subject [of]="['DEFAULT#GROUP#HEADER#OUR#FACILITIES' | translate]"
              /></span>
            </button>
          </li>
        }
      </ul>
    }
  `,
  styleUrl: './tiles.css',
})
export class FacilitiesCardComponent {
  readonly item = input.required<DashboardElement>();
  /** Draws the element's own header. */
  readonly header = input.required<TemplateRef<unknown>>();

  private readonly facilities = inject(Facilities);
  private readonly navigation = inject(NavController);
  protected readonly dispatcher = inject(Dispatcher);
  protected readonly hospitalinfo = this.facilities.getKnownFacilities(true);
  protected readonly arrow = arrowForward;

  protected getFacilityImageById(facilityId: string): string {
    return this.facilities.getFacilityImageUrl(facilityId) || './assets/icon/dashboard/package-placeholder.png';
  }

  protected openHospitalInfo(facilityData: Facility): void {
    const { facilityId } = facilityData;
    void this.navigation.navigateForward('/hospital-details', { queryParams: { facilityId }, info: { facilityData } });
  }
}
