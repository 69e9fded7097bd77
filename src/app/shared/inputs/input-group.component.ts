import { Component, forwardRef } from '@angular/core';
import type { ControlValueAccessor } from '@angular/forms';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { InputGroup } from './input-group';
import { CheckBoxesComponent } from './kinds/check-boxes.component';
import { ChooserFieldComponent } from './kinds/chooser-field.component';
import { CountryFieldComponent } from './kinds/country-field.component';
import { CounterComponent } from './kinds/counter.component';
import { DateFieldComponent } from './kinds/date-field.component';
import { DropDownComponent } from './kinds/drop-down.component';
import { MobileNumberComponent } from './kinds/mobile-number.component';
import { completeMobileNumber } from './kinds/mobile-number';
import { OneTimeCodeComponent } from './kinds/one-time-code.component';
import { RadioButtonsComponent } from './kinds/radio-buttons.component';
import { TextAreaComponent } from './kinds/text-area.component';
import { TextFieldComponent } from './kinds/text-field.component';

/** The app's form input: `type` selects the kind, a form control or a two-way bound value holds the value. */
@Component({
  selector: 'app-custom-input-group',
  imports: [
    CheckBoxesComponent,
    ChooserFieldComponent,
    CountryFieldComponent,
    CounterComponent,
    DateFieldComponent,
    DropDownComponent,
    MobileNumberComponent,
    OneTimeCodeComponent,
    RadioButtonsComponent,
    TextAreaComponent,
    TextFieldComponent,
    TranslatePipe,
  ],
  templateUrl: './input-group.component.html',
  providers: [{ provide: InputGroup, useExisting: forwardRef(() => CustomInputGroupComponent) }],
  host: { '[class]': 'addclass()' },
})
export class CustomInputGroupComponent extends InputGroup implements ControlValueAccessor {
  constructor() {
    super();
    if (this.control) this.control.valueAccessor = this;
  }

  /** A written value is no change by the user: it is shown, and nobody is told. */
  writeValue(written: unknown): void {
    this.value = this.normalised(written);
    if (this.value) this.lastChoice = this.value;
    this.shown.set({ value: this.value, picked: false });
    // The form holds a list of check boxes or a mobile number in the input's own form.
    if (this.change && this.value && this.value !== written) {
      this.control?.control?.setValue(this.value, { emitEvent: false, emitModelToViewChange: false });
    }
  }

  registerOnChange(change: (value: unknown) => void): void {
    this.change = change;
    // The form starts with the default country filled in.
    if (this.type() === 'mobile_input') {
      this.value = this.normalised(this.value);
      this.report();
    }
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  /** Pages make an input inert with `readonly`. */
  setDisabledState(): void {}

  private normalised(value: unknown): unknown {
    if (this.type() === 'checkbox') return Array.isArray(value) ? value : this.radioList();
    if (this.type() === 'mobile_input') return completeMobileNumber(value);
    return value || '';
  }
}
