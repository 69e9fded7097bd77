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
import { MasterLinkedComponent } from '../fields/lookup/master-linked.component';
import { NumericDecimalRangeComponent } from '../fields/number/numeric-decimal-range.component';
import { DateAndTimeComponent } from '../fields/date/date-and-time.component';
import { DateSegmentComponent } from '../fields/date/date-segment.component';
import { DateComponent } from '../fields/date/date.component';
import { TimePeriodComponent } from '../fields/date/time-period.component';
import { TimeComponent } from '../fields/date/time.component';
import { DrawComponent } from '../fields/files/draw.component';
import { FileUploadComponent } from '../fields/files/file-upload.component';
import { NumericIntegerComponent } from '../fields/number/numeric-integer.component';
import { RichTextEditorComponent } from '../fields/rich-text/rich-text-editor.component';
import { CaptionComponent } from '../fields/text/caption.component';
import { LongTextComponent } from '../fields/text/long-text.component';
import { TextComponent } from '../fields/text/text.component';
import type { AnsweredType } from '../model/field-types';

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
  numericIntegerRange: NumericDecimalRangeComponent,
  numericDecimalRange: NumericDecimalRangeComponent,
  caption: CaptionComponent,
  text: TextComponent,
  longText: LongTextComponent,
  addendum: LongTextComponent,
  masterLinked: MasterLinkedComponent,
  richTextEditor: RichTextEditorComponent,
  date: DateComponent,
  dateAndTime: DateAndTimeComponent,
  time: TimeComponent,
  dateTimeSegment: DateSegmentComponent,
  timePeriod: TimePeriodComponent,
  file: FileUploadComponent,
  draw: DrawComponent,
  directiveLinkedField: DirectiveLinkedComponent,
} satisfies Record<AnsweredType | 'caption' | 'formula' | 'richTextEditor', Component<unknown>>;
