import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { sampleFacilities } from '../../../testing/master-data';
import { provideMemoryStore } from '../../../testing/memory-store';
import { MasterDataState } from '../../core/master/master-data.state';
import { ApptChooseFacilityComponent } from './appt-choose-facility.component';
import { ChooseFacilityModalComponent } from './choose-facility.modal';
import { facilityInfoOf } from './facility-info';

describe('facilityInfoOf', () => {
  it('names both days of a range in the patient’s language', () => {
    const rules = { clinicAvailDays: 'SUN-THU', clinicAvailHours: '9-17', clinicERAvailDays: 'SAT - FRI' };
    expect(facilityInfoOf('10', rules, (day) => `<${day}>`)).toEqual({
      facilityId: '10',
      clinicAvailDays: '<SUN> - <THU>',
      clinicAvailHours: '9-17',
      clinicERAvailDays: '<SAT> - <FRI>',
    });
  });
});

describe('facility choosers', () => {
  const dismiss = vi.fn();
  const facilities = [{ facilityId: '10' }, { facilityId: '20' }, { facilityId: '99' }, { facilityId: '10' }];

  beforeEach(() => {
    dismiss.mockReset();
    TestBed.configureTestingModule({
      providers: [provideMemoryStore(), { provide: IonModalToken, useValue: { dismiss } }],
    });
    TestBed.inject(MasterDataState).facilities = sampleFacilities();
  });

  it('the grid names each facility, an unknown one by its id, and reports the host’s own record', () => {
    const fixture = TestBed.createComponent(ApptChooseFacilityComponent);
    fixture.componentRef.setInput('facilities', facilities);
    const chosen: unknown[] = [];
    fixture.componentInstance.close.subscribe(({ facility }) => chosen.push(facility));
    fixture.detectChanges();
    const cards = (fixture.nativeElement as HTMLElement).querySelectorAll('button');
    expect([cards[1].textContent, cards[2].textContent]).toEqual(['MalqaAnas Street', '9999']);
    cards[1].click();
    expect(chosen.map((facility) => facilities.indexOf(facility as never))).toEqual([1]);
  });

  it('names the price of each facility where they differ', () => {
    const fixture = TestBed.createComponent(ChooseFacilityModalComponent);
    fixture.componentRef.setInput('facilities', [{ facilityId: '10' }, { facilityId: '20' }]);
    fixture.componentRef.setInput('priceAt', (id: string) =>
      id === '10' ? { amount: 650 } : { amount: 1, former: 2 },
    );
    fixture.detectChanges();
    const rows = [...(fixture.nativeElement as HTMLElement).querySelectorAll('label')];
    expect(rows.map(({ textContent }) => textContent)).toEqual([
      expect.stringMatching(/SAR 650\.00\s*$/),
      expect.stringMatching(/SAR 1\.00\s+instead of\s+SAR 2\.00\s*$/),
    ]);
  });

  it('names the facilities where the patient has the package already', () => {
    const fixture = TestBed.createComponent(ChooseFacilityModalComponent);
    fixture.componentRef.setInput('facilities', [{ facilityId: '10' }, { facilityId: '20' }]);
    fixture.componentRef.setInput('isHeldAt', (id: string) => id === '10');
    fixture.detectChanges();
    const entries = Array.from((fixture.nativeElement as HTMLElement).querySelectorAll('label'));
    expect(entries.map(({ textContent }) => textContent.includes('has an active'))).toEqual([true, false]);
  });

  it.each([
    ['the choice it was opened with', { facilityId: '20' }, undefined, 'ion-button', 1],
    ['the later of two equal facilities', { facilityId: '10' }, undefined, 'ion-button', 3],
    ['the tapped row', { facilityId: '10' }, 2, 'ion-button', 2],
    ['nothing for a choice that is not listed', { facilityId: '77' }, undefined, 'ion-button', -1],
    ['nothing by its close icon', { facilityId: '10' }, 1, 'app-sheet-header button', -1],
  ])('the sheet closes with %s', (_, selectedFacility, tapped, control, expected) => {
    const fixture = TestBed.createComponent(ChooseFacilityModalComponent);
    fixture.componentRef.setInput('facilities', facilities);
    fixture.componentRef.setInput('selectedFacility', selectedFacility);
    fixture.detectChanges();
    const sheet = fixture.nativeElement as HTMLElement;
    if (tapped) sheet.querySelectorAll('label')[tapped].click();
    sheet.querySelector<HTMLElement>(control)?.click();
    expect(dismiss).toHaveBeenCalledOnce();
    expect(dismiss.mock.calls[0][0]).toBe(facilities[expected]);
  });
});
