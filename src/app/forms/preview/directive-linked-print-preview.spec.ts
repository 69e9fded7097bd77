import { TestBed } from '@angular/core/testing';

import { field } from '../../../testing/forms';
import { provideMemoryStore } from '../../../testing/memory-store';
import type { FormSection, LinkedConceptValue } from '../model/form.types';
import { DirectiveLinkedPrintPreviewComponent } from './directive-linked-print-preview.component';

/** The text of a printed field, cells and lines apart. */
function print(more: Partial<FormSection>): string[] {
  TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
  const fixture = TestBed.createComponent(DirectiveLinkedPrintPreviewComponent);
  const section = field('directiveLinkedField', 'Field', more);
  const before = JSON.stringify(section);
  fixture.componentRef.setInput('s', section);
  fixture.detectChanges();
  expect(JSON.stringify(section)).toBe(before);
  const elements = [...(fixture.nativeElement as HTMLElement).querySelectorAll('*')];
  const leaves = elements.filter(
    (one) => one.matches('th, td, dt, dd') || (one.matches('div') && !one.children.length),
  );
  return leaves.map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim()).slice(1);
}

const medicine = (conceptName: string, ...values: LinkedConceptValue['values'] & object) => ({ conceptName, values });
const READINGS = [
  { eventDesc: 'Pulse', resultNum: 72, uom: 'bpm' },
  { eventDesc: 'Pressure', resultNum: 148, uom: 'mmHg', normalcyInd: 'A' },
];
const PRESCRIPTION = [
  medicine('Aspirin', { code: 'D', name: 'Dose', displayTxt: '1' }),
  medicine(
    'Paracetamol',
    { code: 'D', name: 'Amount', parsedValue: '2' },
    { code: 'F', name: 'Often', values: 'daily' },
  ),
];
const ORDERS = [
  { conceptName: 'Blood', directiveCode: 'LAB' },
  { conceptName: 'Chest', directiveCode: 'RAD' },
  { conceptName: 'Fats', directiveCode: 'LAB', parsedValue: 'fasting' },
];

describe('Linked forms as a printed note shows them', () => {
  it.each<[string, Partial<FormSection>, string[]]>([
    [
      'medicines with one column for each code',
      { _isPrescription: true, _isVital: true, _isOrder: true, selectedValues: PRESCRIPTION },
      ['Medicine name', 'Dose', 'Often', 'Aspirin', '1', '', 'Paracetamol', '2', 'daily'],
    ],
    [
      'measurements in a table',
      { _isVital: true, _isVitalDisplayType: 'TABLE', _vitalsData: READINGS },
      ['Title', 'Reading', 'Unit', 'Stage', 'Pulse', '72', 'bpm', 'Normal', 'Pressure', '148', 'mmHg', 'Abnormal'],
    ],
    [
      'orders by directive',
      {
        _isOrder: true,
        selectedValues: ORDERS,
        domainControls: { directives: [{ directiveCode: 'LAB', directiveName: 'Laboratory' }] },
      },
      ['Laboratory', 'Blood, Fats (fasting)', '', 'Chest'],
    ],
    [
      'the answers of a single form, without its scripts',
      {
        _isSingleInstance: true,
        selectedValues: [
          medicine(
            'X',
            { name: 'Why', displayTxt: 'a,b' },
            { name: 'Stars', displayTxt: 4 as never },
            { name: 'Found', values: 'Otitis' },
            { name: 'Note', _format: 'HTML', values: '<b>c</b><script>d</script>' },
          ),
        ],
      },
      ['Why', 'a, b', 'Stars', '4', 'Found', 'Otitis', 'Note', 'c'],
    ],
    [
      'a referral',
      { _isReferral: true, selectedValues: [{ team: 'Heart', parsedValue: 'soon' }, { team: 'Skin' }] },
      ['Heart (soon), Skin'],
    ],
    [
      'a referral to another clinic',
      {
        _isReferral: true,
        _isCrossReferral: true,
        selectedValues: [
          {
            team: 'Heart',
            _isCrossReferral: {
              facility: { longName: 'Palm Gate' },
              apptData: { practitionerName: 'Dr. Reem', apptDate: '2026-03-05', apptTime: '14:30' },
            },
          },
        ],
      },
      ['Heart', 'Palm Gate - Dr. Reem - 5 Mar 2026 02:30 PM'],
    ],
    [
      'an empty prescription',
      { _isPrescription: true, selectedValues: [{ conceptName: 'Salt', _copied: true }] },
      ['–'],
    ],
    ['the value of any other', { value: 'Rest' }, ['Rest']],
    [
      'its forms when it has no value',
      { selectedValues: [{ conceptName: 'Walk' }, { conceptName: 'Salt', _copied: true }] },
      ['Walk'],
    ],
  ])('shows %s', (_, section, texts) => {
    expect(print(section)).toEqual(texts);
  });
});
