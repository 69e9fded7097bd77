import { Injectable, Type, inject } from '@angular/core';

import { OverlaysPort } from '../../core/platform/overlays';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { CountryRow, SelectOptions } from './input.types';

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

/** Opens the full-screen choosers; each answers with nothing when it was closed without a choice. */
@Injectable({ providedIn: 'root' })
export class Choosers {
  private readonly overlays = inject(OverlaysPort);
  private readonly translate = inject(TranslatePipe);

  async chooseEntry(inputs: EntryChooserInputs): Promise<object | undefined> {
    const { SelectModalComponent } = await import('./select-modal.component');
    return (await this.open<{ selected?: object }>(SelectModalComponent, inputs, inputs.title))?.selected;
  }

  async chooseCountry(inputs: CountryChooserInputs): Promise<CountryRow | undefined> {
    const { ChooseCountryComponent } = await import('./choose-country.component');
    return this.open<CountryRow>(ChooseCountryComponent, inputs, 'COUNTRY#HEADER#TITLE#CC');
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
