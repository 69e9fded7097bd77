import { Component, inject } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular';
import { NavController } from '@ionic/angular/nav-controller';
import { searchOutline } from 'ionicons/icons';
import { of } from 'rxjs';

import { BookingFlowService } from '../../visits/appointments/booking-flow.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SearchFieldComponent } from '../../shared/inputs/search-field.component';
import { SearchPipe } from '../../shared/pipes/lists/search';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { DiscoveredSpecialities } from '../data/discovered-specialities';
import { DiscoveryEvents } from '../data/discovery-events';
import { DoctorChoice } from '../data/doctor-choice';
import { OfferedClinics } from '../data/offered-clinics';
import type { ListedSpeciality } from '../chooser.types';
import { SpecialityRowComponent } from '../widgets/speciality-row.component';
import { QuickOffer } from './quick-offer';

/** Every speciality that the quick view offers. */
@Component({
  selector: 'app-find-doc-speciality',
  imports: [
    EmptyStateComponent,
    LoadStateComponent,
    PageComponent,
    SearchFieldComponent,
    SearchPipe,
    SpecialityRowComponent,
    TranslatePipe,
  ],
  providers: [QuickOffer],
  template: `
    <app-page [heading]="'FINDDOC#HEADER#TITLE#FINDSPECIALITY' | translate">
      <app-search-field
        [placeholder]="'FINDDOC#SEARCH#PLACEHOLDER#SPECIALITY' | translate"
        (searched)="searchText = $event"
      />
      @let found = specialities.value() | search: searchText : 'specialityName' : 'LANGARRAY' : 'name';
      <app-load-state [of]="specialities" [isEmpty]="!found.length">
        <ul [class]="isUnspecific ? 'lined' : 'plain'">
          @for (speciality of found; track speciality) {
            <li>
              <app-speciality-row
                [speciality]="speciality"
                [withIcon]="isUnspecific"
                [withCount]="!isUnspecific"
                (chosen)="chooseSpeciality(speciality)"
              />
            </li>
          }
        </ul>
        <app-empty-state empty [icon]="searchOutline" text="FINDDOC#HOME#NOLABEL#FAMOUS_SPECIALITY" />
      </app-load-state>
    </app-page>
  `,
  styleUrl: '../widgets/lists.css',
  styles: `
    app-search-field {
      margin-bottom: var(--v-space-2);
    }
    .plain li + li {
      border-top: 1px solid var(--ion-border-color);
    }
  `,
})
export class FindDocSpecialityPage implements ViewWillEnter {
  private readonly flow = inject(BookingFlowService);
  private readonly offer = inject(QuickOffer);
  private readonly choice = inject(DoctorChoice);
  private readonly discovered = inject(DiscoveredSpecialities);
  private readonly events = inject(DiscoveryEvents);
  private readonly navigation = inject(NavController);

  protected readonly isUnspecific = inject(OfferedClinics).areUnspecific();
  protected readonly specialities = new Load(() =>
    this.isUnspecific ? this.discovered.list('SPECIALITY') : of(this.offer.specialities()),
  );
  protected searchText = '';
  protected readonly searchOutline = searchOutline;

  ionViewWillEnter(): void {
    if (!this.flow.getFlowResources().prefillData) return void this.navigation.navigateRoot('/app');
    if (!this.offer.hasChanged()) return;
    this.specialities.load();
    this.events.listShown('choose_specialty');
  }

  protected chooseSpeciality(speciality: ListedSpeciality): void {
    this.events.specialityChosen(speciality);
    if (this.isUnspecific) return this.discovered.search(speciality);
    this.choice.recordSpeciality(speciality);
    void this.navigation.navigateForward('/book-appointment/quick-view/practitioner');
  }
}
