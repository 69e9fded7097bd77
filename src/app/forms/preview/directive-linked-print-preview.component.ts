import { Component, computed, inject, input } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { groupData } from '../../core/util/groups';
import { ShownPipe } from '../../shared/pipes/moment';
import { labelOf } from '../fields/field-texts';
import { OwnOrderPipe } from '../../shared/pipes/own-order';
import type { FormSection, LinkedConceptValue, ReportingCode } from '../model/form.types';
import { hasValue, isOffered } from '../model/values';
import { LinkedAnswersComponent } from './linked-answers.component';
import { NoteTableComponent } from './note-table.component';
import { VitalReadingsComponent } from './vital-readings.component';

/** The forms that a field links, as a printed note shows them: medicines, measurements, orders, answers, referrals. */
@Component({
  selector: 'app-directive-linked-print-preview',
  imports: [LinkedAnswersComponent, NoteTableComponent, OwnOrderPipe, ShownPipe, TranslatePipe, VitalReadingsComponent],
  template: `
    <div class="v-small v-quiet">{{ caption() | ownOrder }}</div>
    @switch (customAnswer()) {
      @case ('PRES') {
        <app-note-table [name]="caption()" [headers]="presHeaders()" [rows]="presValues()" />
      }
      @case ('VITAL') {
        <app-vital-readings
          class="v-strong"
          [name]="caption()"
          [readings]="s()._vitalsData"
          [display]="s()._isVitalDisplayType || 'INLINE'"
        />
      }
      @case ('ORDER') {
        <dl>
          @for (group of orderData(); track $index) {
            <dt class="v-small">{{ group.directiveName | translate: 'LOCALE' : 'name' }}</dt>
            <dd class="v-strong">{{ group.text }}</dd>
          }
        </dl>
      }
      @case ('SINGLE') {
        <app-linked-answers [forms]="forms()" />
      }
      @default {
        @if (s()._isReferral && s()._isCrossReferral && forms().length) {
          @for (form of forms(); track $index) {
            <div class="v-strong">{{ withDetails(form.team, form) }}</div>
            @if (form._isCrossReferral?.facility; as facility) {
              <div class="v-small">
                {{ facility.longName }}
                @if (form._isCrossReferral?.apptData; as visit) {
                  - {{ visit.practitionerName }} -
                  {{ visit.apptDate | shown: 'DAY' : 'YYYY-MM-DD' }}
                  {{ visit.apptTime | shown: 'TIME' : 'HH:mm' }}
                }
              </div>
            }
          }
        } @else {
          <div class="v-strong">{{ answer() || '–' }}</div>
        }
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--v-space-1);
      overflow-wrap: anywhere;
    }
    dl,
    dd {
      margin: 0;
    }
    dd + dt {
      margin-top: var(--v-space-2);
    }
  `,
})
export class DirectiveLinkedPrintPreviewComponent {
  readonly s = input.required<FormSection>();

  private readonly translate = inject(TranslatePipe);
  private readonly ownOrder = inject(OwnOrderPipe);
  private readonly comma = inject(LanguageService).getComma();

  /** Without those that an earlier note only offers: they were not prescribed again. */
  protected readonly forms = computed(() => (this.s().selectedValues ?? []).filter((form) => !isOffered(form)));
  protected readonly caption = computed(() => this.translate.transform(labelOf(this.s()), 'LOCALE', 'text'));
  /** The first kind that holds; none for an empty field, which says so like any other. */
  protected readonly customAnswer = computed(() => {
    const { _isPrescription, _isVital, _vitalsData, _isOrder, _isSingleInstance } = this.s();
    if (_isVital && !_isPrescription) return _vitalsData?.length ? 'VITAL' : null;
    if (!this.forms().length) return null;
    if (_isPrescription) return 'PRES';
    if (_isOrder) return 'ORDER';
    return _isSingleInstance ? 'SINGLE' : null;
  });

  /** One column for each code, named by the first that carries it. */
  private readonly presCodes = computed(() => {
    const names = new Map<string | undefined, string | undefined>();
    for (const { code, name } of this.forms().flatMap(({ values }) => values ?? []))
      if (!names.has(code)) names.set(code, name);
    return names;
  });
  protected readonly presHeaders = computed(() => [
    this.translate.transform('Medicine name'),
    ...[...this.presCodes().values()].map((name) => name ?? ''),
  ]);
  protected readonly presValues = computed(() =>
    this.forms().map(({ conceptName = '', values }) => [
      conceptName,
      ...[...this.presCodes().keys()].map((code) => cellText(values?.findLast((value) => value.code === code))),
    ]),
  );

  protected readonly orderData = computed(() =>
    groupData(this.forms(), ({ directiveCode }) => directiveCode).map((group) => ({
      directiveName: this.s().domainControls?.directives?.find(
        ({ directiveCode }) => directiveCode === group[0].directiveCode,
      )?.directiveName,
      text: group.map((form) => this.withDetails(form.conceptName, form)).join(this.comma),
    })),
  );

  protected readonly answer = computed(() => {
    const { selected, value, _isReferral } = this.s();
    const text = _isReferral ? undefined : [selected, value].find(hasValue);
    if (text) return this.ownOrder.transform(String(text));
    return this.forms().map((form) => this.withDetails(_isReferral ? form.team : form.conceptName, form)).join(this.comma); // prettier-ignore
  });

  protected withDetails(name = '', { parsedValue }: LinkedConceptValue): string {
    const [own, details] = [name, parsedValue].map((text) => this.ownOrder.transform(text));
    return details ? `${own} (${details})` : own;
  }
}

function cellText(value: ReportingCode | undefined): string {
  return String([value?.parsedValue, value?.displayTxt, value?.values].find(hasValue) ?? '');
}
