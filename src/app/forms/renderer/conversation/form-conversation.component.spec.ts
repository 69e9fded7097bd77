/*
 * Plays whole conversations against the rendered component, with a real FormState and in-memory
 * storage. talk() builds the page and returns helpers that click, type and report progress; the
 * cases then check both what the page shows and what ends up in the section objects they passed
 * in. Those objects are mutated by the form, so each case builds its own.
 */
import { TestBed } from '@angular/core/testing';

import { woundCheckForm } from '../../../../../sandbox/data/forms/wound-check';
import { answers, field } from '../../../../testing/forms';
import { provideMemoryStore } from '../../../../testing/memory-store';
import { provideServer } from '../../../../testing/server';
import type { FormSection, FormTopic } from '../../model/form.types';
import { FieldEventsService } from '../../state/field-events.service';
import { FormState } from '../../state/form-state';
import { FormConversationComponent } from './form-conversation.component';

const mandatory = { mandatory: 'true' };

/**
 * Starts the form before the first detectChanges(), so that the first rendering already has
 * topics. Helpers that act on the page render again afterwards, which lets a case read the page
 * straight away.
 */
function talk(topics: FormTopic[]) {
  TestBed.configureTestingModule({
    providers: [provideMemoryStore(), provideServer(), FieldEventsService, FormState],
  });
  const fixture = TestBed.createComponent(FormConversationComponent);
  const submitted = vi.fn();
  fixture.componentInstance.submitted.subscribe(submitted);
  const form = TestBed.inject(FormState);
  form.begin({ topics, isConversational: true });
  fixture.detectChanges();
  const page = fixture.nativeElement as HTMLElement;
  const tap = (selector: string, text = '') => {
    const found = [...page.querySelectorAll<HTMLElement>(selector)].filter((one) => one.textContent.includes(text));
    // Takes the last match, as earlier steps may still stand above the current one. Without a
    // match this throws, so a tap also proves that its target exists.
    found.at(-1)!.click();
    fixture.detectChanges();
  };
  return {
    form,
    page,
    submitted,
    tap,
    // Clicking a disabled button fires nothing, so go() can also be used to show that a step
    // holds.
    go: () => tap('.send'),
    skip: () => tap('.bar .v-link'),
    choose: (text: string) => tap('.asked label', text),
    type(text: string) {
      const box = page.querySelector<HTMLInputElement>('.bar :is(input, textarea)')!;
      box.value = text;
      // Setting value from code fires no event, so the input event is sent by hand.
      box.dispatchEvent(new Event('input'));
      fixture.detectChanges();
    },
    /** What stands there, by field code; the one that is asked in brackets. */
    steps: () =>
      topics
        .flatMap((topic) => form.fieldsOf(topic))
        .map((one) => (one._conversationCompleted ? one.domainCode : `[${one.domainCode}]`))
        .join(' '),
    canSend: () => !page.querySelector<HTMLButtonElement>('.send')!.disabled,
  };
}

const one = (...sections: FormSection[]): FormTopic[] => [{ id: 'T', displayOption: 'E', _isOpen: true, sections }];

describe('A form as a conversation', () => {
  it('leads through a care task to its submission', () => {
    const topics = woundCheckForm('en').filter(({ displayOption }) => displayOption !== 'H');
    const wound = topics.at(-1)!;
    // Opened by hand, since the case works through this last topic.
    wound._isOpen = true;
    const { go, choose, skip, page, canSend, submitted, tap, steps, form } = talk(topics);
    expect(page.textContent).toContain('Wash your hands');
    go();
    skip();
    expect(canSend()).toBe(false);
    for (const answer of ['Very red', 'Badly', 'Dry']) {
      choose(answer);
      go();
    }
    skip();

    // A mandatory photo can be neither skipped nor passed without one.
    expect(page.querySelector('.bar .v-link')).toBeNull();
    go();
    // The pattern is anchored at the end: nothing after PHOTO is listed while it is still asked.
    expect(steps()).toMatch(/ALSO \[PHOTO\]$/);
    // Puts the file straight into the section instead of going through a picker; the form learns
    // of it only by the changed() that follows.
    wound.sections!.find(({ domainCode }) => domainCode === 'PHOTO')!.selectedFile = [
      { uri: 'data:image/png;base64,AA', type: 'pic' },
    ];
    form.changed();
    go();
    // The submit button must stay away while a step is still open.
    expect(page.querySelector('ion-button')).toBeNull();
    skip();
    expect(page.textContent).toContain('A doctor should see it');
    tap('ion-button');
    expect(submitted).toHaveBeenCalledExactlyOnceWith(undefined);
  });

  // Reopening WHY hides MORE and NAME, so only [WHY] is listed. Its text was cleared by the skip,
  // while MORE keeps both its answer and its completed mark and returns without being asked again.
  it('asks a skipped step again, and keeps those after it', () => {
    const { steps, skip, type, go, tap, page } = talk(
      one(field('longText', 'WHY'), field('longText', 'MORE'), field('text', 'NAME')),
    );
    expect(steps()).toBe('[WHY]');
    type('A cough');
    skip();
    type('At night');
    go();
    expect(steps()).toBe('WHY MORE [NAME]');
    tap('.skipped');
    expect(steps()).toBe('[WHY]');
    expect(page.querySelector('textarea')?.value).toBe('');
    go();
    expect(steps()).toBe('WHY MORE [NAME]');
    expect(page.textContent).toContain('At night');
  });

  it('gives no answer in place of the patient who skips a step', () => {
    const [yes, no] = answers('Yes', 'No');
    const often = field('segment', 'OFTEN', { domainControls: { answer: [{ ...yes, default: true }, no] } });
    const { skip, tap } = talk(one(often, field('text', 'NAME')));
    // The default is filled in before the patient has touched anything, which is why a skip has to
    // clear it.
    expect(often.selected).toBe('Yes');
    skip();
    expect(often.selected).toBeNull();
    tap('.skipped');
    // Asking again starts the step afresh, so the default is back.
    expect(often.selected).toBe('Yes');
  });

  it.each([
    ['photo', {}],
    ['text', { isReadOnlyYn: 'Y' }],
  ])('keeps what the provider has written when %s with %o is skipped', (type, more) => {
    // Neither a photo nor a read-only text takes an answer in this bar, so skipping completes the
    // step without clearing it.
    const given = field(type, 'GIVEN', { selected: 'By the clinic', ...more });
    talk(one(given, field('text', 'NAME'))).skip();
    expect(given).toMatchObject({ selected: 'By the clinic', _conversationCompleted: true });
  });

  it('asks again what the form would not take', () => {
    // Marked as completed although it is mandatory and empty, so that only the check at submission
    // can catch it. NAME is then asked again, and CITY disappears behind it although its own mark
    // was set.
    const name = field('text', 'NAME', { ...mandatory, _conversationCompleted: true });
    const { steps, tap, submitted } = talk(one(name, field('text', 'CITY', { _conversationCompleted: true })));
    tap('ion-button');
    expect(submitted).not.toHaveBeenCalled();
    expect(steps()).toBe('[NAME]');
  });

  // The last column is what lands in selected. Digits of other scripts count, the decimal type
  // stores text with one decimal place, and 0 is an answer like any other. Whatever gives
  // undefined also keeps the step open.
  it.each([
    ['numericIntegerRange', '7', 7],
    ['numericIntegerRange', '٧', 7],
    ['numericIntegerRange', '0', 0],
    ['numericDecimalRange', '7', '7.0'],
    ['numericIntegerRange', '11', undefined],
    ['numericIntegerRange', 'a lot', undefined],
    // A thousand to some.
    ['numericIntegerRange', '1,000', undefined],
  ])('takes for a slider of type %s "%s" as %s', (type, text, stored) => {
    const pain = field(type, 'PAIN', { ...mandatory, domainControls: { maxValue: 10 } });
    const talked = talk(one(pain));
    talked.type(text);
    talked.go();
    expect(pain.selected).toBe(stored);
    expect(!!pain._conversationCompleted).toBe(stored !== undefined);
    // A refused entry must not be reported as a missing one.
    expect(talked.page.textContent).not.toContain('Not answered');
  });

  it('forgets what was typed once the slider is moved, or the text deleted', () => {
    const pain = field('numericIntegerRange', 'PAIN', { domainControls: { maxValue: 10 } });
    const { type, go, page, form } = talk(one(pain, field('text', 'NAME')));
    // Three states in turn: "7" is taken, emptying the box takes it back to undefined rather than
    // 0, and "77" exceeds the maximum of 10 and blocks the step. Moving the slider to 5 then has
    // to win over the leftover "77", or the step would stay refused.
    type('7');
    type('');
    expect(pain.selected).toBeUndefined();
    type('77');
    go();
    expect(pain._conversationCompleted).toBeUndefined();
    const slider = page.querySelector<HTMLInputElement>('[type=range]')!;
    slider.value = '5';
    slider.dispatchEvent(new Event('input'));
    form.changed();
    go();
    expect([pain.selected, pain._conversationCompleted]).toEqual([5, true]);
  });

  // Columns are the field type, its extra settings, whether the step may go on, and the label
  // shown. A single choice without an answer blocks, while a multiple choice may go on empty. The
  // mandatory hologram and richTextEditor pass as well, so they cannot trap the patient.
  it.each([
    ['segment', {}, false, 'Please select'],
    ['segment', { multiSelect: true }, true, 'Continue'],
    ['rating', {}, true, 'Choose rating'],
    ['caption', {}, true, 'Continue'],
    ['hologram', mandatory, true, 'Continue'],
    ['richTextEditor', { ...mandatory, selected: '' }, true, 'Continue'],
    ['text', {}, false, 'Please select'],
    ['text', { selected: 'Nora' }, true, 'Continue'],
  ])('offers for %s with %o to go on: %s', (type, more, canGoOn, label) => {
    const section = field(type, 'A', { domainControls: { answer: answers('Yes') }, ...more });
    const { canSend, go, page } = talk(one(section));
    expect(canSend()).toBe(canGoOn);
    expect(page.querySelector('.label')?.textContent).toBe(label);
    // Taps even where going on is disabled, to show that the step then really stays open.
    go();
    expect(!!section._conversationCompleted).toBe(canGoOn);
  });
});
