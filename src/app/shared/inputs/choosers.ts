import { Injectable, Type, inject } from '@angular/core';

import { OverlaysPort } from '../../core/platform/overlays';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Sheets } from '../../core/ui/sheets';
import { searchFilter } from '../pipes/lists/search-filter';
import { clearingEntry, fieldOf, isSameValue, shownText } from './entries';
import type { CountryRow, SelectOptions } from './input.types';

/** A longer list takes the whole screen, with a search. */
const SHORT_LIST = 10;

export interface EntryChooserInputs {
  title?: string | null;
  list: readonly object[];
  options: SelectOptions | undefined;
  conditionalFieldKey?: string;
  conditionalFieldValue?: unknown;
  hideSearch?: boolean;
  selectedSearchSelect?: unknown;
}

export interface CountryChooserInputs {
  /** The server's list in place of the built-in one. */
  fetchFromApi?: boolean;
  skipCountryCode?: readonly string[] | null;
  filterAllowedCountries?: boolean;
  allowedCountries?: readonly string[];
}

/** Opens the choosers; each answers with nothing when it was closed without a choice. */
@Injectable({ providedIn: 'root' })
export class Choosers {
  private readonly overlays = inject(OverlaysPort);
  private readonly sheets = inject(Sheets);
  private readonly translate = inject(TranslatePipe);

  async chooseEntry(inputs: EntryChooserInputs): Promise<object | undefined> {
    const { list, conditionalFieldKey, conditionalFieldValue } = inputs;
    const listed = searchFilter(list, '', '', conditionalFieldKey, conditionalFieldValue);
    if (listed.length <= SHORT_LIST) return this.chooseInSheet(listed, inputs);
    const { SelectModalComponent } = await import('./select-modal.component');
    return (await this.open<{ selected?: object }>(SelectModalComponent, inputs, inputs.title))?.selected;
  }

  async chooseCountry(inputs: CountryChooserInputs): Promise<CountryRow | undefined> {
    const { ChooseCountryComponent } = await import('./choose-country.component');
    return this.open<CountryRow>(ChooseCountryComponent, inputs, 'COUNTRY#HEADER#TITLE#CC');
  }

  private async chooseInSheet(
    listed: object[],
    { title, options, selectedSearchSelect: current, conditionalFieldKey, conditionalFieldValue }: EntryChooserInputs,
  ): Promise<object | undefined> {
    const { ChoiceListComponent } = await import('./kinds/choice-list.component');
    const translate = (key: string) => this.translate.transform(key);
    const isPart = conditionalFieldKey && conditionalFieldValue;
    const choices = [...(current && !isPart ? [clearingEntry(options, translate)] : []), ...listed].map((option) => ({
      option,
      text: shownText(option, options, translate),
      current: !!current && isSameValue(fieldOf(option, options?.value), current),
    }));
    return this.sheets.open<object>(ChoiceListComponent, { title, choices }, { label: title ?? '', dismissible: true });
  }

  private async open<Outcome>(
    component: Type<unknown>,
    inputs: object,
    title: string | null | undefined,
  ): Promise<Outcome | undefined> {
    const dialog = await this.overlays.modal({
      component,
      componentProps: { ...inputs },
      backdropDismiss: false,
      htmlAttributes: { 'aria-label': this.translate.transform(title) },
    });
    await dialog.present();
    return (await dialog.onDidDismiss<Outcome>()).data;
  }
}
