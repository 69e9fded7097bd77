import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDown } from 'ionicons/icons';

import { getDefaultCountryDetailForSignIn } from '../../../core/settings/countries';
import { Choosers } from '../choosers';
import { CountryNamePipe } from '../country-name';
import { FlagComponent } from '../flag.component';
import { InputGroup } from '../input-group';
import type { CountryRow } from '../input.types';
import { DialogFieldDirective } from './dialog-field.directive';

/** A country of the server's list. */
@Component({
  selector: 'app-country-field',
  imports: [CountryNamePipe, DialogFieldDirective, FlagComponent, IonIcon],
  template: `
    <button #field="dialogField" appDialogField (click)="changeCountry()">
      @if (country(); as row) {
        <app-flag [code]="row[1]" />
      }
      <span class="in-text" [id]="field.shownId">{{ country() | countryName }}</span>
      <ion-icon name="chevron-down" aria-hidden="true" />
    </button>
  `,
})
export class CountryFieldComponent {
  protected readonly group = inject(InputGroup);
  private readonly choosers = inject(Choosers);

  constructor() {
    addIcons({ chevronDown });
  }

  /** The default country shows only until the form has written a value, an empty one too. */
  protected country(): CountryRow | undefined {
    return this.group.shown() ? (this.group.value as CountryRow) || undefined : getDefaultCountryDetailForSignIn();
  }

  protected changeCountry(): Promise<void> {
    return this.group.withDialog(async () => {
      const chosen = await this.choosers.chooseCountry({
        skipCountryCode: this.group.skipCountryCode(),
        fetchFromApi: true,
      });
      this.group.pick(chosen ?? this.country() ?? '');
    });
  }
}
