import { TestBed } from '@angular/core/testing';

import { LinkedPatients } from '../../../core/session/linked-patients';
import { answers, drawFields, field } from '../../../../testing/forms';
import { isAnswered } from '../../model/values';

describe('A text field', () => {
  it.each([
    ['nora@example.sa', ''],
    ['nora.a-b_c@mail.example.com', ''],
    ['nora@example.health', 'Enter valid email id'],
    ['nora@palm', 'Enter valid email id'],
    ['', ''],
  ])('takes the e-mail address "%s": "%s"', (address, notice) => {
    const { type, notices, topic } = drawFields([field('text', 'PTEMAIL')]);
    type('PTEMAIL', address);
    expect([topic.sections![0].selected, notices('PTEMAIL')]).toEqual([address, notice]);
  });

  it('says that an emptied mandatory text is missing', () => {
    const { type, notices } = drawFields([field('text', 'NAME', { mandatory: 'true' })]);
    expect(notices('NAME')).toBe('');
    type('NAME', 'N');
    type('NAME', '');
    expect(notices('NAME')).toBe('form_field_mandatory');
  });

  it("finds one of the account's patients by the hospital number", () => {
    const patients = [{ uhid: 'U7', personid: 'P', personname: 'Nora', gender: 'F', dob: '1988-04-12', imageurl: 'x' }];
    const getALlLinkedPatients = () => patients;
    const { type, find, topic, page, notices, fixture } = drawFields([field('text', 'SYSPATSRCH')], {}, [
      { provide: LinkedPatients, useValue: { getALlLinkedPatients } },
    ]);
    const [section] = topic.sections!;
    const tapButton = () => {
      find('SYSPATSRCH', 'button').click();
      fixture.detectChanges();
    };
    type('SYSPATSRCH', 'u8');
    tapButton();
    expect([section.isValid, notices('SYSPATSRCH')]).toEqual([false, 'Invalid Patient ID']);

    type('SYSPATSRCH', 'u7 ');
    tapButton();
    expect(section).toMatchObject({ selected: 'U7', isValid: true, _error: null });
    expect(section.selectedPatient).toEqual({ patientName: 'Nora', gender: 'F', dob: '1988-04-12' });
    expect(page.querySelector('dl')?.textContent).toContain('Nora');

    tapButton();
    expect([section.selected, section.isValid, page.querySelector('dl')]).toEqual([null, false, null]);
  });

  it('puts a template in the place of a long text', () => {
    const templates = [{ title: 'Again', content: 'The same again.' }];
    const { type, find, topic, fixture } = drawFields([field('longText', 'WHY', { templates })]);
    type('WHY', 'Because');
    const select = find<HTMLSelectElement>('WHY', 'select');
    const choose = (index: number) => {
      select.selectedIndex = index;
      select.dispatchEvent(new Event('change'));
      fixture.detectChanges();
      return [topic.sections![0].selected, find<HTMLTextAreaElement>('WHY', 'textarea').value];
    };
    expect(choose(1)).toEqual(['The same again.', 'The same again.']);
    type('WHY', 'The same, but');
    expect(select.selectedIndex).toBe(0);
    expect(choose(1)).toEqual(['The same again.', 'The same again.']);
    expect(choose(0)).toEqual(['', '']);
  });

  it.each([[['']], [['Non', 'N', '']]])('stays empty when its usual text is deleted (%j)', (texts) => {
    const templates = [{ title: 'Usual', content: 'None', default: true }];
    const sections = [field('longText', 'ALLERGIES', { domainControls: { templates } })];
    const { type, find, topic, form, fixture } = drawFields(sections);
    const shown = () => [topic.sections![0].selected, find<HTMLTextAreaElement>('ALLERGIES', 'textarea').value];
    expect(shown()).toEqual(['None', 'None']);
    for (const text of texts) type('ALLERGIES', text);
    expect(shown()).toEqual(['', '']);

    // A server may leave out what is empty.
    delete topic.sections![0].selected;
    form.begin({ topics: [topic] });
    fixture.detectChanges();
    expect(shown()).toEqual([undefined, '']);
  });
});

describe('Texts and numbers', () => {
  const shown = { conditional: true, conditionalFieldCode: 'SHOW', conditionalFieldValue: 'Yes' };
  const uom = { available: true, name: '°C' };
  const form = () => [
    field('radio', 'SHOW', { domainControls: { answer: answers('Yes', 'No') } }),
    field('text', 'NAME', shown),
    field('longText', 'WHY', shown),
    field('numericInteger', 'AGE', { ...shown, domainControls: { minValue: 5 } }),
    field('numericDecimalRange', 'TEMP', { ...shown, domainControls: { minValue: 35, maxValue: 42, uom } }),
  ];
  const TYPED = { NAME: 'Nora', WHY: 'Two\nlines', AGE: '3', TEMP: '37' };

  function fill() {
    const drawn = drawFields(form());
    drawn.tap('SHOW', 'Yes');
    for (const [code, text] of Object.entries(TYPED)) drawn.type(code, text);
    return drawn;
  }

  it('are empty after they were hidden, and hold nothing back', () => {
    const { tap, find, notices, topic } = fill();
    expect(notices('AGE')).toBe('Value should be greater than 5');
    tap('SHOW', 'No');
    expect(topic.sections!.slice(1).some((section) => isAnswered(section) || section._validationErr)).toBe(false);
    tap('SHOW', 'Yes');
    for (const code of ['NAME', 'WHY', 'AGE']) expect(find<HTMLInputElement>(code, 'input, textarea').value).toBe('');
    expect(find('TEMP', '.pin').textContent?.trim()).toBe('–');
  });

  it('come back the same when a stored form is opened', () => {
    const stored = JSON.stringify(fill().topic.sections);
    TestBed.resetTestingModule();
    const again = drawFields(JSON.parse(stored) as ReturnType<typeof form>);
    expect(JSON.stringify(again.topic.sections)).toBe(stored);
    expect(again.find('TEMP', '.pin').textContent?.trim()).toBe('37.0 °C');
  });
});
