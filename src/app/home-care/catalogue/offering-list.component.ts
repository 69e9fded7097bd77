import { Component, computed, inject, input, model, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronForward, flaskOutline } from 'ionicons/icons';

import { LanguageService } from '../../core/language/language.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Sheets } from '../../core/ui/sheets';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { SearchFieldComponent } from '../../shared/inputs/search-field.component';
import { SearchPipe } from '../../shared/pipes/lists/search';
import { OwnOrderPipe } from '../../shared/pipes/own-order';
import { DisplayCurrencyComponent } from '../../shared/widgets/display-currency.component';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import type { Loadable, LoadState } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { SubjectComponent } from '../../shared/widgets/subject.component';
import type { CatalogueList } from '../data/catalogue-list';
import { type HomeCareOffering, samplesOf } from '../../visits/appointments/offering';
import { HomeCareServiceDetailModalComponent, type ServiceDetailResult } from './service-detail.modal';
import { FoundCountComponent } from '../../shared/inputs/found-count.component';

/**
 * Services with their prices: a search through them, and a tick for each that the patient wants. A child marked `filter`
 * stands beside the search, the others below it.
 */
@Component({
  selector: 'app-offering-list',
  imports: [
    DisplayCurrencyComponent,
    EmptyStateComponent,
    FoundCountComponent,
    IonButton,
    IonIcon,
    ListEndDirective,
    LoadStateComponent,
    OwnOrderPipe,
    SearchFieldComponent,
    SubjectComponent,
    TranslatePipe,
  ],
  providers: [SearchPipe],
  templateUrl: './offering-list.component.html',
  styleUrl: './offering-list.component.css',
})
export class OfferingListComponent {
  readonly list = input.required<CatalogueList>();
  readonly searchText = model('');
  /** The patient has ticked a service, or taken the tick away; the list itself stays as it is. */
  readonly picked = output<HomeCareOffering>();

  private readonly search = inject(SearchPipe);
  private readonly translate = inject(TranslatePipe);
  private readonly sheets = inject(Sheets);

  /** By the name that the patient reads, and by the server's own, which may be in another language. */
  protected readonly found = computed(() => {
    const rows = this.list().rows();
    const named = rows.map((row) => ({ row, name: `${this.nameOf(row)} ${row.name ?? ''}` }));
    return this.search.transform(named, this.searchText(), 'name').map(({ row }) => row);
  });
  /** What the search finds. It looks only through the services that have arrived, so more can be fetched for it. */
  protected readonly shown: Loadable = {
    state: () => this.stateOfShown(),
    load: () => (this.list().hasMore ? this.list().fetchContent() : this.list().load()),
  };
  protected readonly samplesOf = samplesOf;
  protected readonly comma = inject(LanguageService).getComma();
  protected readonly icons = { chevronForward, flaskOutline };

  protected nameOf({ value, name }: HomeCareOffering): string {
    return this.translate.transform(value, 'LOCALE', 'name', null, name);
  }

  protected async openViewPackage(serviceData: HomeCareOffering): Promise<void> {
    const result = await this.sheets.open<ServiceDetailResult>(
      HomeCareServiceDetailModalComponent,
      { serviceData },
      { dismissible: true },
    );
    if (!result) return;
    const { action: row, status } = result;
    // A service that was looked at, and left as it was, isn't picked.
    if (!!row.selected === (status === 'ADDED')) row.checked = row.selected;
    else this.picked.emit(row);
  }

  private stateOfShown(): LoadState {
    const list = this.list();
    const state = list.state();
    if (state !== 'content' || this.found().length) return state;
    if (!list.hasMore) return 'empty';
    return list.failed ? 'failed' : 'loading';
  }
}
