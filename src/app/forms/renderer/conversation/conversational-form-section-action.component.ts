/*
 * Backs the bar under the asked step of a conversation. Typed text, numbers and picked dates are
 * written straight into the section object, and FormState is then told through changed(), since
 * the mutation itself replaces no input. Going on passes several gates (outstanding reads, a
 * refused number, the step's controls, the completeness check) before the step is marked done;
 * skipping bypasses them and clears the answer where the field takes one. Both ways end in
 * finish().
 */
import { Component, booleanAttribute, computed, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { calendarOutline, send } from 'ionicons/icons';

import { LanguageService } from '../../../core/language/language.service';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { Sheets } from '../../../core/ui/sheets';
import { getMoment } from '../../../core/util/dates';
import { withMinus } from '../../../shared/pipes/measured';
import { limitsOf } from '../../fields/date/limits';
import { labelOf, noticesOf } from '../../fields/field-texts';
import { type NumberNotice, noticeText } from '../../fields/number/number';
import { boundsOf } from '../../fields/number/slider';
import { TypedText } from '../../fields/typed-text';
import { momentOf, shownMoment } from '../../model/dates';
import type { FormSection, FormTopic } from '../../model/form.types';
import { clearValue } from '../../model/values';
import { checkFormFilled } from '../../rules/completeness';
import { FormState } from '../../state/form-state';
import { controlsOf, takesAnswer, typedValue } from './step-rules';

/**
 * Shared by all instances, so that each bar gets an id of its own.
 */
let barCount = 0;

/** Stands under the field that a conversation asks: to skip it, to type its answer, to go on. Or the topic's "Submit". */
@Component({
  selector: 'app-conversational-form-section-action',
  imports: [IonButton, IonIcon, TranslatePipe],
  templateUrl: './conversational-form-section-action.component.html',
  styleUrl: './conversational-form-section-action.component.css',
})
export class ConversationalFormSectionActionComponent {
  readonly section = input.required<FormSection>();
  readonly topic = input.required<FormTopic>();
  readonly isFinalAction = input(false, { transform: booleanAttribute });
  readonly showFinalAction = input(false, { transform: booleanAttribute });
  readonly onAction = output<true>();

  private readonly form = inject(FormState);
  private readonly language = inject(LanguageService).getCurrentLanguage();
  private readonly sheets = inject(Sheets);
  private readonly translate = inject(TranslatePipe);
  protected readonly icons = { calendarOutline, send };
  /**
   * A plain function, evaluated at each call: write() changes the answer inside the same section
   * object, which a computed over the input would not notice.
   */
  protected readonly shownDate = () => shownMoment(this.section(), this.language);
  protected readonly labelOf = labelOf;
  protected readonly bounds = computed(() => boundsOf(this.section()));
  private readonly typed = new TypedText();
  protected readonly id = `step-${++barCount}`;

  protected controls() {
    return controlsOf(this.section(), this.form.isReadOnly(this.section()));
  }

  protected typeText(text: string): void {
    this.write(text);
  }

  /**
   * Keeps the raw text beside the value it gave, so that a refused entry stays visible. With a
   * maximum of 10, "77" stores undefined but is still shown.
   */
  protected typeNumber(text: string): void {
    const value = typedValue(this.section(), text);
    this.typed.keep(text, value);
    this.write(value);
  }

  /** The slider above may have been moved since. */
  protected shownNumber(): string {
    const { selected } = this.section();
    return this.typed.textFor(selected, String(selected ?? ''));
  }

  /** What was typed is no number that the slider can take. */
  protected isRefused(): boolean {
    // Zero is falsy but a valid answer, hence the second test. Blank text counts as unanswered,
    // not as refused.
    return !this.section().selected && this.section().selected !== 0 && !!this.shownNumber().trim();
  }

  protected refusal(): string {
    const { min: minimum, max: maximum } = this.bounds();
    const notice: NumberNotice = ['Value should be between %minimum% and %maximum%', { minimum, maximum }];
    return withMinus(noticeText(notice, this.translate));
  }

  protected async pickDate(): Promise<void> {
    const section = this.section();
    const { DatePickerComponent } = await import('../../../shared/inputs/kinds/date-picker.component');
    const { earliest, latest } = limitsOf(section);
    const shown = (momentOf(section) ?? getMoment()).format('YYYY-MM-DD');
    // Comparing strings orders dates correctly only while both limits are also written YYYY-MM-DD.
    // A shown 2024-05-10 with a latest of 2024-03-31 starts at 2024-03-31.
    const start = shown < earliest ? earliest : shown > latest ? latest : shown;
    const inputs = { title: 'Select Date', start, earliest, latest, kind: 'date' };
    const picked = await this.sheets.open<string>(DatePickerComponent, inputs, {
      label: 'Select Date',
      dismissible: true,
    });
    // A sheet closed without a choice leaves the earlier answer alone.
    if (!picked) return;
    // Stores the day alone, as midnight UTC: 2024-03-05T14:30 becomes 2024-03-05T00:00:00.000Z.
    this.write(`${picked.slice(0, 10)}T00:00:00.000Z`);
    this.continueConversationalSection();
  }

  /** Only with an answer that the form can take: a step that is done offers no way back. */
  protected continueConversationalSection(): void {
    const section = this.section();
    const { reads } = this.form;
    // With reads outstanding, waits and then runs every gate afresh, as the answer may have
    // changed meanwhile.
    if (reads.of(section).length)
      return void reads.allRead().then((isRead) => isRead && this.continueConversationalSection());
    if (this.isRefused() || !this.controls().canContinue) return;
    const topic = this.topic();
    // The copy is shallow: its sections are the form's own objects, so the notices looked up next
    // belong to the real section.
    checkFormFilled({ ...topic, sections: [...this.form.fieldsOf(topic)] });
    if (noticesOf(section).length) this.form.changed();
    else this.finish();
  }

  protected skipConversationalSection(): void {
    const section = this.section();
    this.form.reads.of(section).forEach((read) => this.form.reads.remove(read));
    // Fields that take no answer here, such as read-only ones, keep their value when skipped.
    if (takesAnswer(section, this.form.isReadOnly(section))) clearValue(section);
    this.finish();
  }

  private write(value: unknown): void {
    this.section().selected = value;
    this.form.changed(this.section());
  }

  /**
   * Checks nothing itself, so callers must have decided that the step may close. Both marks are
   * set before changed(), so that whoever reacts to it finds them.
   */
  private finish(): void {
    this.section()._conversationCompleted = true;
    this.topic()._sectionTriggerPoint = Date.now();
    this.form.changed();
  }
}
