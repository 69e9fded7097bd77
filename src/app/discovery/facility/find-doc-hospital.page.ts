import { Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { locationOutline, searchOutline } from 'ionicons/icons';

import { BookingFlowService } from '../../visits/appointments/booking-flow.service';
import { LanguageService } from '../../core/language/language.service';
import type { FacilityServices } from '../../core/master/master.types';
import { PermissionService } from '../../core/permissions/permission.service';
import { ErrorNotice } from '../../core/notices/error-notice';
import { MasterTranslatePipe } from '../../core/translate/master-translate.pipe';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';
import { DiscoveryEvents } from '../data/discovery-events';
import { OfferedClinics } from '../data/offered-clinics';
import { Directions } from '../../core/device/directions';

/** The clinics of a booking as large picture cards. */
@Component({
  selector: 'app-find-doc-hospital',
  imports: [IonIcon, MasterTranslatePipe, EmptyStateComponent, PageComponent, TranslatePipe],
  template: `
    <app-page [heading]="'APPT#HEADER#HEADER#FACILITY' | translate">
      @if (hasNoClinic) {
        <app-empty-state [icon]="searchOutline" text="FINDDOC#LBL#NO#DATA" />
      } @else {
        <ul class="v-stack">
          @for (facility of facilities; track facility.facilityId) {
            <li>
              <img alt="" loading="lazy" [src]="facility.facilityId | masterTranslate: 'FACIMAGE'" />
              <div class="caption">
                <button type="button" class="choose v-heading" (click)="chooseFacility(facility)">
                  {{ facility.facilityId | masterTranslate: 'FACNAME' }}
                </button>
                <button type="button" class="address v-small" (click)="directions.navigate(facility.facilityId)">
                  <ion-icon name="location-outline" aria-hidden="true" />
                  <span class="v-hidden"
                    >{{ 'CLINICDETAILS#BUTTON#HEAD#GETNAV' | translate }}{{ comma
                    }}{{ facility.facilityId | masterTranslate: 'FACNAME' }}{{ comma }}</span
                  >
                  <bdi>{{ facility.facilityId | masterTranslate: 'FACADDRESS' }}</bdi>
                </button>
              </div>
            </li>
          }
        </ul>
      }
    </app-page>
  `,
  styleUrl: './find-doc-hospital.page.css',
})
export class FindDocHospitalPage implements OnInit {
  private readonly flow = inject(BookingFlowService);
  private readonly clinics = inject(OfferedClinics);
  private readonly permission = inject(PermissionService);
  private readonly events = inject(DiscoveryEvents);
  private readonly notice = inject(ErrorNotice);
  private readonly navigation = inject(NavController);
  protected readonly directions = inject(Directions);
  protected readonly comma = inject(LanguageService).getComma();
  protected readonly searchOutline = searchOutline;

  protected readonly facilities = this.clinics.shown();
  protected hasNoClinic = false;

  constructor() {
    addIcons({ locationOutline });
  }

  ngOnInit(): void {
    const { prefillData, resources } = this.flow.getFlowResources();
    if (!prefillData) return void this.navigation.navigateRoot('/app');
    this.hasNoClinic = !resources?.length;
    if (this.hasNoClinic) void this.openErrorModal();
    this.events.listShown('choose_clinic');
  }

  protected chooseFacility(facility: FacilityServices): void {
    this.events.clinicChosen(facility.facilityId);
    this.flow.updateFlowResources('selectedFacility', facility);
    const next = this.permission.canViewOption('QUICKVIEWFORCLINIC') ? 'quick-view' : 'choose-facility-pract-spec';
    void this.navigation.navigateForward(`/book-appointment/${next}`);
  }

  private async openErrorModal(): Promise<void> {
    const { closed } = await this.notice.present('NOCLINIC');
    if ((await closed) === 'HOME') await this.navigation.navigateRoot('/app');
  }
}
