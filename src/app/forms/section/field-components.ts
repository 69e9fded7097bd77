import type { Type as Component } from '@angular/core';

import { RadioComponent } from '../fields/choice/radio.component';
import { DateAndTimeComponent } from '../fields/date/date-and-time.component';
import { DateSegmentComponent } from '../fields/date/date-segment.component';
import { DateComponent } from '../fields/date/date.component';
import { TimePeriodComponent } from '../fields/date/time-period.component';
import { TimeComponent } from '../fields/date/time.component';
import { DrawComponent } from '../fields/files/draw.component';
import { FileUploadComponent } from '../fields/files/file-upload.component';
import { NumericIntegerComponent } from '../fields/number/numeric-integer.component';
import { TextComponent } from '../fields/text/text.component';

/** What draws each type of field. A type without a row shows nothing. */
export const FIELD_COMPONENTS: Partial<Record<string, Component<unknown>>> = {
  radio: RadioComponent,
  numericInteger: NumericIntegerComponent,
  numericDecimal: NumericIntegerComponent,
  text: TextComponent,
  date: DateComponent,
  dateAndTime: DateAndTimeComponent,
  time: TimeComponent,
  dateTimeSegment: DateSegmentComponent,
  timePeriod: TimePeriodComponent,
  file: FileUploadComponent,
  draw: DrawComponent,
};
