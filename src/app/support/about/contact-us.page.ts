import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { callOutline, locationOutline } from 'ionicons/icons';

import { Directions } from '../../core/device/directions';
import { LanguageService } from '../../core/language/language.service';
import { Facilities } from '../../core/master/facilities';
import type { Facility } from '../../core/master/master.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Sheets } from '../../core/ui/sheets';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { PageComponent } from '../../shared/widgets/page.component';
import { ContactDetailModal } from './contact-detail.modal';
import { isUnlisted, textIn } from './facility-profile';

/** The provider, and where its clinics are. */
@Component({
  selector: 'app-contact-us',
  imports: [IonIcon, ListEndDirective, PageComponent, TranslatePipe],
  template: `
    <app-page [heading]="'CONTACTUS#HEADER#TITLE#ABOUTUS' | translate">
      <div class="v-card v-mist about">
        <img src="assets/icon/logo/logo.svg" alt="Voran" width="112" height="32" />
        <p>{{ translate.optional('VORAN#ABOUTUS#CONTENT#DESC') }}</p>
      </div>
      <h2 class="v-section">{{ 'ABOUTUS#TITLE#LABEL#OUR#LOCATION' | translate }}</h2>
      @let shown = built.of(hospitals);
      <ul class="v-stack">
        @for (facility of shown.rows; track facility.facilityId) {
          @let name = textIn(currentlang, facility.facilityName);
          <li class="v-card clinic">
            <div class="place">
              <h3>{{ name }}</h3>
              <p class="v-small v-quiet">
                <bdi>{{ textIn(currentlang, facility.facilityAddress, 'text') }}</bdi>
              </p>
            </div>
            <div class="ways">
              @if (facility.facilityGeoLocation; as place) {
                <button
                  type="button"
                  class="v-icon-round"
                  [attr.aria-label]="('CLINICDETAILS#BUTTON#HEAD#GETNAV' | translate) + ': ' + name"
                  (click)="navigate(place)"
                >
                  <ion-icon [icon]="locationOutline" aria-hidden="true" />
                </button>
              }
              @if (facility.directory?.length) {
                <button
                  type="button"
                  class="v-icon-round"
                  aria-haspopup="dialog"
                  [attr.aria-label]="('CONTACTUS#BTN#CALL' | translate) + ': ' + name"
                  (click)="openCallActionSheet(facility)"
                >
                  <ion-icon [icon]="callOutline" aria-hidden="true" />
                </button>
              }
            </div>
          </li>
        }
      </ul>
      <div [appListEnd]="shown.end" (reached)="built.more()"></div>
    </app-page>
  `,
  styles: `
    .about {
      display: grid;
      justify-items: center;
      gap: var(--v-space-4);
      padding-block: var(--v-space-6);
    }
    .about p:empty {
      display: none;
    }
    h2 {
      margin-top: var(--v-space-4);
    }
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    .clinic {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--v-space-3);
    }
    .place {
      flex: 1 1 9rem;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    .ways {
      display: flex;
      gap: var(--v-space-2);
      margin-inline-start: auto;
    }
  `,
})
export class ContactUsPage {
  private readonly directions = inject(Directions);
  private readonly sheets = inject(Sheets);
  protected readonly translate = inject(TranslatePipe);

  protected readonly currentlang = inject(LanguageService).getCurrentLanguage();
  protected readonly hospitals = inject(Facilities)
    .getKnownFacilities()
    .filter((facility) => !isUnlisted(facility));
  protected readonly built = builtRows();
  protected readonly textIn = textIn;
  protected readonly callOutline = callOutline;
  protected readonly locationOutline = locationOutline;

  /** `geoLocation`: latitude and longitude, joined by a comma. */
  protected navigate(geoLocation: string): void {
    const [lat, lng] = geoLocation.split(',');
    void this.directions.navigateTo(lat.trim(), lng?.trim());
  }

  protected openCallActionSheet(hospital: Facility): void {
    const label = textIn(this.currentlang, hospital.facilityName);
    void this.sheets.open(ContactDetailModal, { hospital }, { label, dismissible: true });
  }
}
