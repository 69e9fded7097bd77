import { Component, computed, inject, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { searchOutline } from 'ionicons/icons';

import { MY_REQUEST_CARDS } from '../../core/constants/home-cards';
import { Facilities } from '../../core/master/facilities';
import { PermissionService } from '../../core/permissions/permission.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { OpenDirectives } from '../../packages/open-directives';
import { SearchFieldComponent } from '../../shared/inputs/search-field.component';
import { SearchPipe } from '../../shared/pipes/lists/search';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { isUnlisted } from '../about/facility-profile';
import { SampleNoteComponent } from '../sample-note.component';
import { FoundCountComponent } from '../../shared/inputs/found-count.component';

/** Its name is a text in the patient's language. */
export type RequestCard = (typeof MY_REQUEST_CARDS)[number];

const REQUESTS = {
  title: 'MYSERVICES#REQUEST#HEADER#TITLE#NEW#REQUEST',
  search: 'MYSERVICES#REQUEST#HEADER#SEARCH#TITLE',
};
/** Every card of this layout opens the sample form. */
const COMPLAINTS = {
  title: 'MYSERVICES#REQUEST#HEADER#TITLE#NEW#REQUEST#COMPLAINT',
  search: 'HEALTH_PKG#SEARCH#PLACEHOLDER#SRCH_SRV',
};

/** What can be asked for. */
@Component({
  selector: 'app-my-service-request',
  imports: [
    EmptyStateComponent,
    FoundCountComponent,
    IonIcon,
    PageComponent,
    SampleNoteComponent,
    SearchFieldComponent,
    TranslatePipe,
  ],
  providers: [SearchPipe],
  template: `
    <app-page [heading]="texts.title | translate">
      @if (enableRequestComplaintUI) {
        <app-sample-note />
      }
      <app-search-field [placeholder]="texts.search | translate" (searched)="commonSearch.set($event)" />
      <app-found-count [text]="commonSearch()" [count]="found().length" />
      <ul>
        @for (card of found(); track card.name) {
          <li>
            <button
              type="button"
              class="v-card"
              (click)="enableRequestComplaintUI ? goto(card) : navigate(card.action)"
            >
              <span class="v-icon-square"><ion-icon [src]="'./' + card.icon" aria-hidden="true" /></span>
              <span class="v-strong">{{ card.name }}</span>
            </button>
          </li>
        }
      </ul>
      @if (!found().length) {
        <app-empty-state text="COMMONSEARCH#MESSAGE#NODATA#NODATA" [icon]="searchIcon" />
      }
    </app-page>
  `,
  styles: `
    ul {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(min(9rem, 100%), 1fr));
      gap: var(--v-space-3);
      margin: var(--v-space-5) 0 0;
      padding: 0;
      list-style: none;
    }
    .v-card {
      display: grid;
      align-content: start;
      gap: var(--v-space-3);
      height: 100%;
      overflow-wrap: anywhere;
    }
  `,
})
export class MyServiceRequestPage {
  private readonly facilities = inject(Facilities);
  private readonly packages = inject(OpenDirectives);
  private readonly navigation = inject(NavController);
  private readonly search = inject(SearchPipe);

  protected readonly enableRequestComplaintUI = !!inject(PermissionService).canViewOption('ENABLEREQUESTCOMPLAINT');
  protected readonly texts = this.enableRequestComplaintUI ? COMPLAINTS : REQUESTS;
  protected readonly myRequestcard = this.translatedCards(inject(TranslatePipe));
  protected readonly commonSearch = signal('');
  protected readonly found = computed(() =>
    this.search.transform(this.myRequestcard, this.commonSearch(), 'name', 'LOCAL'),
  );
  protected readonly searchIcon = searchOutline;

  protected navigate(action: string | undefined): void {
    if (action === 'HEALTHPACKAGES') this.packages.open();
    if (action === 'HELPANDSUPPORT') void this.navigation.navigateForward('/contact-us');
    if (action === 'COMPLAINT') {
      const { facilityId } = this.facilities.getFacilityList().find((one) => !isUnlisted(one)) ?? {};
      void this.navigation.navigateForward('/enquiry', { queryParams: facilityId ? { facilityId } : {} });
    }
  }

  protected goto(selectedService: RequestCard): void {
    void this.navigation.navigateForward('/my-service-request-form', { info: { selectedService } });
  }

  private translatedCards(translate: TranslatePipe): RequestCard[] {
    return MY_REQUEST_CARDS.filter(({ display, action }) => display && (action || this.enableRequestComplaintUI)).map(
      (card) => ({ ...card, name: translate.transform(card.name) }),
    );
  }
}
