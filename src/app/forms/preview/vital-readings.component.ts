import { Component, computed, inject, input } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { MeasuredPipe } from '../../shared/pipes/measured';
import { NormalcyIndDescIconPipe } from '../../shared/pipes/normalcy';
import type { VitalReading } from '../model/form.types';
import { NoteTableComponent } from './note-table.component';

/** Measurements of a visit: one after the other, or as a table that says what each means. */
@Component({
  selector: 'app-vital-readings',
  imports: [MeasuredPipe, NoteTableComponent],
  template: `
    @if (display() === 'TABLE') {
      <app-note-table [name]="name()" [headers]="vitalHeaders" [rows]="rows()" />
    } @else {
      @for (reading of readings(); track $index; let isLast = $last) {
        <bdi>{{ reading.eventDesc }}</bdi> : <bdi>{{ reading.resultNum | measured }} {{ reading.uom }}</bdi
        >{{ isLast ? '' : comma }}
      }
    }
  `,
})
export class VitalReadingsComponent {
  readonly readings = input<VitalReading[]>();
  readonly display = input('INLINE');
  readonly name = input<string>();

  protected readonly comma = inject(LanguageService).getComma();
  private readonly translate = inject(TranslatePipe);
  private readonly measured = inject(MeasuredPipe);
  private readonly stage = inject(NormalcyIndDescIconPipe);

  protected readonly vitalHeaders = ['Title', 'Reading', 'Unit', 'Stage'].map((key) => this.translate.transform(key));
  protected readonly rows = computed(() =>
    (this.readings() ?? []).map(({ eventDesc, resultNum, uom, normalcyInd }) => {
      const word = this.stage.transform(normalcyInd, null, true);
      return [eventDesc, this.measured.transform(resultNum), uom, word && this.translate.transform(word)].map((cell) =>
        String(cell ?? ''),
      );
    }),
  );
}
