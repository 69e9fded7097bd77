import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { provideMemoryStore } from '../../../testing/memory-store';
import type { PackageFilterGroup } from '../../core/constants/rules';
import { PackageFilterModalComponent } from './package-filter.modal';

const SELECT_ALL = 'Select / Deselect all';

const group = (type: string, selected: boolean[], hideInModal = false): PackageFilterGroup => ({
  type,
  label: type,
  enable: true,
  order: 0,
  selection: 'in',
  attribute: type,
  hideInModal,
  options: selected.map((value, index) => ({ label: `${type} ${index}`, selection: 'key', selected: value })),
});

it.each<[string, string[], boolean[][]]>([
  ['applies', ['gender 1', 'Apply'], [[true], [true, true]]],
  ['forgets at the way back', ['Clear filter', 'Back'], [[true], [true, false]]],
  ['clears only what it shows', ['Clear filter', 'Apply'], [[true], [false, false]]],
  ['deselects all, then selects all', [SELECT_ALL, SELECT_ALL, 'Apply'], [[true], [true, true]]],
])('%s', (_, taps, chosen) => {
  const dismiss = vi.fn();
  TestBed.configureTestingModule({
    providers: [provideMemoryStore(), { provide: IonModalToken, useValue: { dismiss } }],
  });
  const fixture = TestBed.createComponent(PackageFilterModalComponent);
  const filter = [group('speciality', [true], true), group('gender', [true, false])];
  fixture.componentRef.setInput('filter', filter);
  fixture.componentRef.setInput('openType', 'MODAL');
  fixture.detectChanges();
  const page = fixture.nativeElement as HTMLElement;
  for (const tap of taps) {
    const controls = [...page.querySelectorAll<HTMLElement>('button, ion-button, label')];
    const named = (control: HTMLElement) => (control.getAttribute('aria-label') ?? control.textContent).trim();
    controls.find((control) => named(control) === tap)!.click();
    fixture.detectChanges();
  }
  const [[{ selectedFilter }]] = dismiss.mock.calls as [[{ selectedFilter: PackageFilterGroup[] }]];
  expect(selectedFilter.map(({ options }) => options.map(({ selected }) => selected))).toEqual(chosen);
  expect(filter[1].options.map(({ selected }) => selected)).toEqual([true, false]);
});
