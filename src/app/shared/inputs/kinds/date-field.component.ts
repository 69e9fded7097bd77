import { Component, computed, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { calendarOutline, timeOutline } from 'ionicons/icons';

import { LanguageService } from '../../../core/language/language.service';
import { PermissionService } from '../../../core/permissions/permission.service';
import { Sheets } from '../../../core/ui/sheets';
import { inLanguage } from '../../../core/util/dates';
import { SHOWN } from '../../../core/util/shown-dates';
import { InputGroup } from '../input-group';
import { fallbackDate, pickedDate, pickedTime, pickerStart, shownDate, shownTime } from './shown-date';
import { DialogFieldDirective } from './dialog-field.directive';

/** A date or a time, picked in a dialog. */
@Component({
  selector: 'app-date-field',
  imports: [DialogFieldDirective, IonIcon],
  template: `
    <button #field="dialogField" appDialogField (click)="openPicker()">
      <span class="in-text v-number" [class.in-faint]="!group.value" [id]="field.shownId">{{ text() }}</span>
      <ion-icon aria-hidden="true" [name]="isTime() ? 'time-outline' : 'calendar-outline'" />
    </button>
  `,
})
export class DateFieldComponent {
  protected readonly group = inject(InputGroup);
  private readonly language = inject(LanguageService).getCurrentLanguage();
  private readonly permission = inject(PermissionService);
  private readonly sheets = inject(Sheets);

  protected readonly isTime = computed(() => this.group.type() === 'time');

  /** May be a date that is only shown, while the value is empty. */
  private readonly formDate = computed(() => {
    const shown = this.group.shown();
    const settings = {
      date: this.group.date(),
      dateMax: this.group.dateMax(),
      format: this.group.format(),
      disableDefaultDate: this.group.disableDefaultDate(),
      noFallback: !!this.permission.canViewOption('CLEARDEFAULTDOBONREGISTER'),
    };
    if (this.isTime()) return shownTime(shown?.value, settings);
    return shown ? shownDate(shown.value, settings) : fallbackDate(settings);
  });
  protected readonly text = computed(() => {
    const date = this.formDate();
    return date ? inLanguage(date, this.language).format(this.isTime() ? SHOWN.TIME : SHOWN.DAY) : '';
  });

  constructor() {
    addIcons({ calendarOutline, timeOutline });
  }

  protected openPicker(): Promise<void> {
    return this.group.withDialog(async () => {
      const { DatePickerComponent } = await import('./date-picker.component');
      const title = this.group.label() ?? undefined;
      const inputs = {
        title,
        kind: this.isTime() ? 'time' : 'date',
        preferWheel: this.group.preferWheel(),
        start: pickerStart(this.formDate(), this.isTime() ? null : this.group.dateMax()),
        latest: this.isTime() ? undefined : this.group.dateMax() || undefined,
      };
      const picked = await this.sheets.open<string>(DatePickerComponent, inputs, { label: title, dismissible: true });
      if (picked) this.group.pickAndLeave(this.isTime() ? pickedTime(picked) : pickedDate(picked));
    });
  }
}
