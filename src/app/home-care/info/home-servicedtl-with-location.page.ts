import { Component, computed, inject, signal } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular';
import { IonButton } from '@ionic/angular/ion-button';
import { NavController } from '@ionic/angular/nav-controller';

import { HOME_SERVICE_PAGE_CONFIG } from '../../core/constants/home-cards';
import { Phone } from '../../core/device/phone';
import { NavParams } from '../../core/navigation/nav-params';
import { AnalyticsPort } from '../../core/platform/analytics';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { SearchFieldComponent } from '../../shared/inputs/search-field.component';
import { SearchPipe } from '../../shared/pipes/lists/search';
import { DisplayCurrencyComponent } from '../../shared/widgets/display-currency.component';
import { PageComponent } from '../../shared/widgets/page.component';
import type { HomeServiceListing } from './home-service-catalog.service';
import { FoundCountComponent } from '../../shared/inputs/found-count.component';

const CATEGORY = 'Home Health Care';

/** One service's offer, or the places that home care covers. Nothing here can be booked. */
@Component({
  selector: 'app-home-servicedtl-with-location',
  imports: [
    DisplayCurrencyComponent,
    FoundCountComponent,
    IonButton,
    ListEndDirective,
    PageComponent,
    SearchFieldComponent,
    TranslatePipe,
  ],
  providers: [SearchPipe],
  templateUrl: './home-servicedtl-with-location.page.html',
  styleUrl: './home-servicedtl-with-location.page.css',
})
export class HomeServicedtlWithLocationPage implements ViewWillEnter {
  private readonly search = inject(SearchPipe);
  private readonly analytics = inject(AnalyticsPort);
  private readonly translate = inject(TranslatePipe);
  private readonly phone = inject(Phone);
  private readonly navigation = inject(NavController);

  protected readonly services = inject(NavParams).take<{ services?: HomeServiceListing }>()?.services;
  private readonly texts = HOME_SERVICE_PAGE_CONFIG[this.services?.action ?? ''] as
    (typeof HOME_SERVICE_PAGE_CONFIG)[string] | undefined;
  protected readonly title = this.texts?.title
    ? this.translate.transform(this.texts.title)
    : this.translate.transform(this.services?.parent?.title, 'LOCALE', 'label');
  protected readonly placeholder = this.texts?.search ?? '';

  protected readonly searchText = signal('');
  protected readonly found = computed(() =>
    this.search.transform(this.services?.options, this.searchText(), 'title', 'GROUP'),
  );
  protected readonly foundCount = computed(() => this.found().reduce((sum, { list }) => sum + (list?.length ?? 0), 0));
  protected readonly built = builtRows({ portion: 20, startsAnewWith: () => this.searchText() });

  ionViewWillEnter(): void {
    if (!this.services) return void this.navigation.navigateRoot('/app');
    this.analytics.analyticsTrackEvent(CATEGORY, 'services_list');
  }

  protected initCall(): void {
    this.analytics.analyticsTrackEvent(CATEGORY, 'call_us_button');
    this.phone.initCall(this.services?.call_option?.number);
  }
}
