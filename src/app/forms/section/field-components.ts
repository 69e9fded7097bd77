import type { Type as Component } from '@angular/core';

import { RadioComponent } from '../fields/choice/radio.component';
import { MasterLinkedComponent } from '../fields/lookup/master-linked.component';
import { FormulaComponent } from '../fields/number/formula.component';
import { NumericDecimalRangeComponent } from '../fields/number/numeric-decimal-range.component';
import { NumericIntegerComponent } from '../fields/number/numeric-integer.component';
import { RichTextEditorComponent } from '../fields/rich-text/rich-text-editor.component';
import { CaptionComponent } from '../fields/text/caption.component';
import { LongTextComponent } from '../fields/text/long-text.component';
import { TextComponent } from '../fields/text/text.component';

/** What draws each type of field. A type without a row shows nothing. */
export const FIELD_COMPONENTS: Partial<Record<string, Component<unknown>>> = {
  radio: RadioComponent,
  formula: FormulaComponent,
  numericInteger: NumericIntegerComponent,
  numericDecimal: NumericIntegerComponent,
  numericIntegerRange: NumericDecimalRangeComponent,
  numericDecimalRange: NumericDecimalRangeComponent,
  caption: CaptionComponent,
  text: TextComponent,
  longText: LongTextComponent,
  addendum: LongTextComponent,
  masterLinked: MasterLinkedComponent,
  richTextEditor: RichTextEditorComponent,
};
