import type { Type as Component } from '@angular/core';

import { CheckComponent } from '../fields/choice/check.component';
import { RadioComponent } from '../fields/choice/radio.component';
import { DirectiveLinkedComponent } from '../fields/linked/directive-linked.component';
import { FormulaComponent } from '../fields/number/formula.component';
import { RatingComponent } from '../fields/choice/rating.component';
import { SegmentComponent } from '../fields/choice/segment.component';
import { SelectComponent } from '../fields/choice/select.component';
import { ToggleComponent } from '../fields/choice/toggle.component';
import { CompositeFieldComponent } from '../fields/composite/composite-field.component';
import { NumericIntegerComponent } from '../fields/number/numeric-integer.component';
import { TextComponent } from '../fields/text/text.component';

/** What draws each type of field. A type without a row shows nothing. */
export const FIELD_COMPONENTS: Partial<Record<string, Component<unknown>>> = {
  check: CheckComponent,
  compositeField: CompositeFieldComponent,
  radio: RadioComponent,
  formula: FormulaComponent,
  rating: RatingComponent,
  segment: SegmentComponent,
  select: SelectComponent,
  toggle: ToggleComponent,
  numericInteger: NumericIntegerComponent,
  numericDecimal: NumericIntegerComponent,
  text: TextComponent,
  directiveLinkedField: DirectiveLinkedComponent,
};
