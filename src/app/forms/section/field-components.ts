import type { Type as Component } from '@angular/core';

import { RadioComponent } from '../fields/choice/radio.component';
import { DirectiveLinkedComponent } from '../fields/linked/directive-linked.component';
import { FormulaComponent } from '../fields/number/formula.component';
import { NumericIntegerComponent } from '../fields/number/numeric-integer.component';
import { TextComponent } from '../fields/text/text.component';

/** What draws each type of field. A type without a row shows nothing. */
export const FIELD_COMPONENTS: Partial<Record<string, Component<unknown>>> = {
  radio: RadioComponent,
  formula: FormulaComponent,
  numericInteger: NumericIntegerComponent,
  numericDecimal: NumericIntegerComponent,
  text: TextComponent,
  directiveLinkedField: DirectiveLinkedComponent,
};
