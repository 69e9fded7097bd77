import { Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { businessOutline } from 'ionicons/icons';

import { LanguageService } from '../../core/language/language.service';
import { Facilities } from '../../core/master/facilities';
import { MasterDataState } from '../../core/master/master-data.state';
import type { Facility } from '../../core/master/master.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { isUnlisted, textIn } from './facility-profile';
import { HospitalDetailsPage } from './hospital-details.page';

/** The clinics as cards. Where only one has a profile, that takes the place of the list. */
@Component({
  selector: 'app-hospital-information',
  imports: [EmptyStateComponent, HospitalDetailsPage, ListEndDirective, PageComponent, TranslatePipe],
  template: `
    @if (multiFacility) {
      <app-page [heading]="'HOSPITALINFORMATION#HEADER#TITLE' | translate">
        @let shown = built.of(hospitals);
        <ul class="v-stack">
          @for (facility of shown.rows; track facility.facilityId) {
            <li>
              <button type="button" class="v-card" (click)="openFaciltyInfo(facility)">
                @if (getHospitalImg(facility.facilityId); as picture) {
                  <img alt="" loading="lazy" [src]="picture" />
                }
                <span class="text">
                  <span class="v-heading">{{ textIn(currentlang, facility.facilityName) }}</span>
                  <span class="v-small v-quiet"
                    ><bdi>{{ textIn(currentlang, facility.facilityAddress, 'text') }}</bdi></span
                  >
                </span>
              </button>
            </li>
          } @empty {
            <app-empty-state text="HOSPITALINFORMATION#EMPTY#TITLE" [icon]="businessOutline" />
          }
        </ul>
        <div [appListEnd]="shown.end" (reached)="built.more()"></div>
      </app-page>
    } @else {
      <app-hospital-details />
    }
  `,
  styles: `
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    .v-card {
      padding: 0;
    }
    img {
      display: block;
      width: 100%;
      aspect-ratio: 16 / 9;
      object-fit: cover;
    }
    .text {
      display: grid;
      gap: 2px;
      padding: 14px var(--v-space-4) var(--v-space-4);
      overflow-wrap: anywhere;
    }
  `,
})
export class HospitalInformationPage {
  private readonly facilities = inject(Facilities);
  private readonly navigation = inject(NavController);

  protected readonly multiFacility = (inject(MasterDataState).getFacilityProfiles() ?? []).length > 1;
  protected readonly currentlang = inject(LanguageService).getCurrentLanguage();
  protected readonly hospitals = this.facilities.getKnownFacilities().filter((facility) => !isUnlisted(facility));
  protected readonly built = builtRows({ portion: 5 });
  protected readonly textIn = textIn;
  protected readonly businessOutline = businessOutline;

  protected getHospitalImg(facilityId: string): string {
    return this.facilities.getFacilityImageUrl(facilityId) ?? '';
  }

  protected openFaciltyInfo(facilityData: Facility): void {
    const { facilityId } = facilityData;
    void this.navigation.navigateForward('/hospital-details', { queryParams: { facilityId }, info: { facilityData } });
  }
}
