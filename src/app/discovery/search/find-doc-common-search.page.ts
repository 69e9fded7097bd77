import { Component, ElementRef, type OnInit, inject } from '@angular/core';
import type { ViewWillEnter, ViewWillLeave } from '@ionic/angular';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { funnelOutline, searchOutline, swapVerticalOutline } from 'ionicons/icons';
import { Subscription, map } from 'rxjs';

import { BookingFlowService } from '../../visits/appointments/booking-flow.service';
import { DiscoveryApiService } from '../data/discovery-api.service';
import type { PreSearchParams, PreferredLocation, SearchTermOption } from '../data/discovery.types';
import type { DiscoveredPractitioner } from '../../visits/appointments/discovered-practitioner.types';
import { DoctorSearchState } from '../data/doctor-search-state';
import { APPT_TYPE_VIDEO, GENERAL_MESSAGE } from '../../core/constants/codes';
import { FailureNotices } from '../../core/http/failure-notices';
import { NavParams } from '../../core/navigation/nav-params';
import { SearchHistory, type SearchHistoryEntry } from '../../core/session/search-history';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Toasts } from '../../core/ui/toasts';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { SearchFieldComponent } from '../../shared/inputs/search-field.component';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { LocationRowComponent } from '../location/location-row.component';
import { PlaceFinder } from '../location/place-finder';
import { DoctorCardComponent } from '../widgets/doctor-card.component';
import { SearchOpenerComponent } from '../widgets/search-opener.component';
import { FoundDoctors } from './found-doctors';
import { SearchOptionComponent } from './search-option.component';
import { type SearchResultGroup, resultGroups } from './search-terms';
import { FoundCountComponent } from '../../shared/inputs/found-count.component';

const RESULTS = '/book-appointment/common-search-practitioner';
const QUIET_MS = 600;
const FORWARD_MS = 150;

type EarlierSearch = SearchHistoryEntry & { selectedOption: SearchTermOption };

/** Finds doctors by a typed text: first what the text means, then, on a page of its own, who fits it nearby. */
@Component({
  selector: 'app-find-doc-common-search',
  imports: [
    DoctorCardComponent,
    EmptyStateComponent,
    FoundCountComponent,
    IonButton,
    IonIcon,
    ListEndDirective,
    LoadStateComponent,
    LocationRowComponent,
    PageComponent,
    SearchFieldComponent,
    SearchOpenerComponent,
    SearchOptionComponent,
    TranslatePipe,
  ],
  providers: [FoundDoctors, PlaceFinder],
  templateUrl: './find-doc-common-search.page.html',
  styleUrls: ['../widgets/lists.css', './find-doc-common-search.page.css'],
})
export class FindDocCommonSearchPage implements OnInit, ViewWillEnter, ViewWillLeave {
  private readonly flow = inject(BookingFlowService);
  private readonly api = inject(DiscoveryApiService);
  private readonly values = inject(DoctorSearchState);
  private readonly history = inject(SearchHistory);
  private readonly notices = inject(FailureNotices);
  private readonly toasts = inject(Toasts);
  protected readonly translate = inject(TranslatePipe);
  private readonly navigation = inject(NavController);
  private readonly places = inject(PlaceFinder);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly doctors = inject(FoundDoctors);

  protected readonly quietTime = QUIET_MS;
  protected readonly icons = { funnelOutline, searchOutline, swapVerticalOutline };
  protected appointmentType?: string;
  protected showLocationSelect = false;
  /** Only the page of results has one. */
  protected readonly selectedPreference = inject(NavParams).take<PreSearchParams>();
  protected readonly built = builtRows();

  protected currentAddressObj: PreferredLocation = this.values.getPreferredLocation() ?? {};
  protected search = '';
  /** A search was handed over, and its results come in a moment. */
  protected isForwarding = false;
  protected previousSearch: EarlierSearch[] = [];
  protected readonly terms = new Load(() => this.resolveTerm());

  private forwarding?: ReturnType<typeof setTimeout>;
  private details = Subscription.EMPTY;

  ngOnInit(): void {
    if (!this.flow.getFlowResources().prefillData) return void this.navigation.navigateRoot('/app');
    if (this.selectedPreference) this.search = this.selectedPreference.name ?? '';
    else this.history.getDiscoverySearch().subscribe((history) => (this.previousSearch = history as EarlierSearch[]));
    this.searchForType();
  }

  ionViewWillEnter(): void {
    // The page of results may have changed the place.
    this.currentAddressObj = this.values.getPreferredLocation() ?? this.currentAddressObj;
    // The slot page may have turned a clinic visit into a video visit, or back.
    if (this.appointmentType !== this.flow.getFlowResources().appointmentType) this.searchForType();
    this.isForwarding = !!this.values.getPreSearchParams();
    if (!this.selectedPreference) this.forwarding = setTimeout(() => this.forwardOrFocus(), FORWARD_MS);
  }

  ionViewWillLeave(): void {
    clearTimeout(this.forwarding);
    this.details.unsubscribe();
  }

  protected foundCount(): number | undefined {
    if (this.selectedPreference)
      return this.doctors.found.state() === 'loading' ? undefined : this.doctors.results.length;
    return this.terms.value()?.reduce((sum, { results }) => sum + results.length, 0);
  }

  protected initSearch(text: string): void {
    this.search = text;
    this.terms.refresh();
  }

  protected chooseTerm(group: SearchResultGroup, option: SearchTermOption): void {
    this.history.updateDiscoverySearch(group, option);
    this.selectOption(group, option);
  }

  protected selectOption({ resultGroup }: { resultGroup: string }, option: SearchTermOption): void {
    if (resultGroup === 'practitioner') return this.getPractitionerDetails(option);
    this.search = this.translate.transform(option.localArray, 'LANGARRAY', 'name', null, option.name);
    this.openResults({
      value: option.searchValue,
      appointmentType: this.appointmentType,
      group: resultGroup,
      name: this.search,
      t: 'pract',
      selectedOption: option,
    });
  }

  protected getPractitionerDetails(option: { id?: string }): void {
    const tell = this.notices.unlessTold();
    this.details.unsubscribe();
    this.details = this.api.getSelectedPractitionerDetails({ id: option.id ?? '' }).subscribe({
      next: (places) => this.choosePlace(places),
      error: (failure: unknown) => tell(GENERAL_MESSAGE, failure),
    });
  }

  protected gotoSearch(): void {
    void this.navigation.navigateBack('/book-appointment/common-search');
  }

  /** Also from the results: the search page is skipped. */
  protected leave(): void {
    void this.navigation.navigateBack('/book-appointment/quick-view');
  }

  private searchForType(): void {
    const { appointmentType } = this.flow.getFlowResources();
    this.appointmentType = appointmentType;
    this.showLocationSelect = appointmentType !== APPT_TYPE_VIDEO;
    const params = this.selectedPreference;
    if (params) this.doctors.discoverPractitioners(params, this.currentAddressObj, appointmentType);
    else if (this.search) this.terms.refresh();
    if (this.showLocationSelect && !this.currentAddressObj.address) void this.places.findHere(this.currentAddressObj);
  }

  private forwardOrFocus(): void {
    const params = this.values.getPreSearchParams();
    if (!params) return this.host.querySelector('input')?.focus();
    this.values.setPreSearchParams(null);
    // The two pages look alike: only one of them slides in.
    this.openResults(params, false);
  }

  private openResults(params: PreSearchParams, animated = true): void {
    void this.navigation.navigateForward(RESULTS, { animated, info: params });
  }

  private resolveTerm() {
    const { lat, lng } = this.currentAddressObj;
    return this.api.resolveSearchTerm(this.search, lat, lng, this.appointmentType).pipe(map(resultGroups));
  }

  /** After a search for a clinic only that one is offered. */
  private choosePlace(places: DiscoveredPractitioner[]): void {
    const { group, selectedOption } = this.selectedPreference ?? {};
    // The option's id may be a number.
    const clinicId = group === 'clinic' ? String(selectedOption?.id ?? '') : '';
    const offered = clinicId ? places.filter(({ facilityId }) => facilityId === clinicId) : places;
    if (!offered.length) {
      void this.toasts.presentToast(this.translate.transform('COMMONSRCH#TOAST#MSG#NOPRACTFOUND'));
    } else if (offered.length === 1) {
      this.flow.updateFlowResourcesForDiscovery(offered[0]);
      void this.navigation.navigateForward('/book-appointment/choose-slot');
    } else {
      this.values.setDiscoveredPractitioner(offered);
      void this.navigation.navigateForward('/book-appointment/pract-location-select');
    }
  }
}
