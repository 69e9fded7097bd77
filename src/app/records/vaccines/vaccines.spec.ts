import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { NavController } from '@ionic/angular/nav-controller';

import { signedIn } from '../../../testing/signed-in';
import { NavParams } from '../../core/navigation/nav-params';
import { EnterVaccineDetailsModalComponent } from './enter-vaccine-details.modal';
import { VaccineDoseDetailsPage } from './vaccine-dose-details.page';
import type { DoseState, VaccineDose } from './vaccine.types';

const dose = (vaccineStatus: DoseState, date = ''): VaccineDose => ({
  ...{ VaccineType: 'First', vaccineStatus, date },
  ...{ period: '', age: '2 months', administeredBy: '', place: '' },
});

it.each<[type: 'ADD' | 'EDIT', date: string, shown: string]>([
  ['ADD', '05-Mar-2023', '10-04-2026'],
  ['EDIT', '05-Mar-2023', '05-03-2023'],
  ['EDIT', '2023-03-05 10:00', '05-03-2023'],
  ['EDIT', 'in spring', ''],
])('the form of a dose opens to %s with %j as %j', (type, date, shown) => {
  vi.useFakeTimers({ now: new Date('2026-04-10T12:00'), toFake: ['Date'] });
  const dismiss = vi.fn();
  signedIn([], [{ provide: IonModalToken, useValue: { dismiss } }]);
  const fixture = TestBed.createComponent(EnterVaccineDetailsModalComponent);
  fixture.componentRef.setInput('doseDetails', dose('C', date));
  fixture.componentRef.setInput('type', type);
  fixture.detectChanges();
  (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('.v-sheet-actions ion-button')!.click();
  const age = type === 'EDIT' ? '2 months' : '';
  expect(dismiss).toHaveBeenCalledWith({ date: shown, age, administeredBy: '', place: '' });
});

it('each dose tells only what is known of it', () => {
  signedIn([], [{ provide: NavController, useValue: {} }]);
  const vaccineDetails = [dose('C', '05-Mar-2023'), dose('D'), dose('E')];
  vi.spyOn(TestBed.inject(NavParams), 'take').mockReturnValueOnce({
    drugDetails: { drugName: 'Polio', vaccineDetails },
  });
  const fixture = TestBed.createComponent(VaccineDoseDetailsPage);
  fixture.detectChanges();
  const doses = [...(fixture.nativeElement as HTMLElement).querySelectorAll('details')];
  expect(doses.map((one) => [...one.querySelectorAll('dd')].map(({ textContent }) => textContent))).toEqual([
    ['5 Mar 2023', '2 months'],
    ['2 months'],
    [],
  ]);
});
