/*
 * Gathers the lists that match the typed text into headed sections and counts what they hold. The
 * text, the open panel and the symptoms live in the search object of the injected store, so they
 * outlast this component for as long as the store does. On creation it asks for the recent
 * doctors. Typing changes the shared search, and the sections and their count are worked out from
 * the lists handed in and from that shared text. Closing the panel or leaving a symptom changes
 * the store first and then rescues the focus.
 */
import { Component, ElementRef, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForward, closeOutline } from 'ionicons/icons';

import { LanguageService } from '../../core/language/language.service';
import type { Practitioner, Speciality } from '../../core/master/master.types';
import { DoctorSpecialityPipe } from '../../core/translate/doctor-speciality.pipe';
import { MasterTranslatePipe } from '../../core/translate/master-translate.pipe';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { SearchFieldComponent } from '../../shared/inputs/search-field.component';
import { SearchPipe } from '../../shared/pipes/lists/search';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import type { ListedClinic } from '../chooser.types';
import { FoundSymptomsComponent } from '../symptoms/found-symptoms.component';
import { LinkedSpecialitiesComponent } from '../symptoms/linked-specialities.component';
import { portraitOf } from '../widgets/portrait';
import { SpecialityRowComponent } from '../widgets/speciality-row.component';
import { ClinicChooserStore } from './clinic-chooser.store';
import { FoundCountComponent } from '../../shared/inputs/found-count.component';

/**
 * The tag in `of` settles what `list` holds, so a check on it narrows the rows to doctors,
 * specialities or clinics. Recent and matching doctors share a shape and differ in the tag alone.
 */
type Section =
  | { of: 'recent' | 'doctors'; heading: string; list: readonly Practitioner[] }
  | { of: 'specialities'; heading: string; list: readonly Speciality[] }
  | { of: 'clinics'; heading: string; list: readonly ListedClinic[] };

/** The search above the clinics. Its panel shows the doctors seen before, and with a text all that matches it. */
@Component({
  selector: 'app-clinic-search',
  imports: [
    DoctorSpecialityPipe,
    FoundCountComponent,
    FoundSymptomsComponent,
    IonIcon,
    LinkedSpecialitiesComponent,
    ListEndDirective,
    LoadStateComponent,
    MasterTranslatePipe,
    SearchFieldComponent,
    SearchPipe,
    SpecialityRowComponent,
    TranslatePipe,
  ],
  templateUrl: './clinic-search.component.html',
  styleUrls: ['../widgets/lists.css', './clinic-search.component.css'],
  host: { tabindex: '-1' },
})
export class ClinicSearchComponent {
  protected readonly store = inject(ClinicChooserStore);
  protected readonly comma = inject(LanguageService).getComma();
  protected readonly search = this.store.search;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly portraitOf = portraitOf;
  /**
   * A function and not a value, because filterSearch is a plain field that is overwritten with
   * every input and has to be read anew.
   */
  protected readonly built = builtRows({ startsAnewWith: () => this.search.filterSearch });

  constructor() {
    addIcons({ chevronForward, closeOutline });
    // Can be called at each creation: a request under way or an answer already there isn't asked
    // for again.
    this.search.fetchRecentPracts();
  }

  /** In their order on the screen; the recent doctors alone show without a text. */
  protected sections(
    recent: Practitioner[],
    doctors: Practitioner[],
    specialities: Speciality[],
    clinics: ListedClinic[],
  ): Section[] {
    // The filter below keeps this order, so moving an entry here moves its section.
    const all: Section[] = [
      { of: 'recent', heading: 'FINDDOCSPEC#TITLE#LABEL#RECENTCONSULTED', list: recent },
      { of: 'doctors', heading: 'FINDDOCSPEC#TITLE#LABEL#SEARCH#PRACT', list: doctors },
      { of: 'specialities', heading: 'FINDDOCSPEC#TITLE#LABEL#SEARCH#SPEC', list: specialities },
      { of: 'clinics', heading: 'FINDDOCSPEC#TITLE#LABEL#SEARCH#CLINIC', list: clinics },
    ];
    // An empty list gets no heading. Without a text the other lists may well be full, so they are
    // held back by name: one recent doctor and five doctors give the recent section alone, and
    // with a text both.
    return all.filter(({ of, list }) => list.length && (of === 'recent' || this.search.filterSearch));
  }

  /** With the symptoms, which come later. */
  protected countOf(sections: Section[]): number | undefined {
    const { symptoms } = this.search;
    // No number while symptoms are on their way, as the sum would change a moment later. Undefined
    // stands for not known yet, which differs from 0.
    if (symptoms.state() === 'loading') return undefined;
    // The sum begins with the symptoms, or 0 when there are none. It counts rows and not persons:
    // Omar as a recent doctor and as a match, with two symptoms, makes 4.
    return sections.reduce((sum, { list }) => sum + list.length, symptoms.symptoms()?.length ?? 0);
  }

  protected close(): void {
    // Hides the panel but leaves the text in place, so a later focus shows the same matches again.
    // The close method of the search object would clear the text as well.
    this.search.back();
    this.keepFocus();
  }

  protected goBackToSymptomSearch(): void {
    this.store.goBackToSymptomSearch();
    this.keepFocus();
  }

  /** The tapped button goes, and the keyboard would begin again at the top of the page. */
  private keepFocus(): void {
    // Works because the host has a tabindex of -1, which lets a script focus it without adding a
    // stop for the Tab key. preventScroll keeps the page where the patient left it.
    this.host.focus({ preventScroll: true });
  }
}
