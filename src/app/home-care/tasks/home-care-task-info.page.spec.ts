import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { EMPTY, of } from 'rxjs';

import { provideMemoryStore } from '../../../testing/memory-store';
import { ExpressClinicsService } from '../../core/requests/express-clinics.service';
import { HomeCareResolver } from '../data/home-care-flow.store';
import type { HomeCareTask } from '../data/home-care.types';
import type { ServiceSlotChoice } from '../../visits/times/service-time.types';
import { VisitFlow } from '../data/visit-flow';
import { HomeCareTaskInfoPage } from './home-care-task-info.page';

const TASK: HomeCareTask = {
  uhid: 'U1',
  status: 'Rejected',
  services: [
    { code: 'A', name: 'Injection', serviceCost: 100 },
    { code: 'B', name: 'Infusion', serviceCost: 50 },
  ],
};
const PRICES = {
  patientPayableAmount: [
    { code: 'A', charge: '115' },
    { code: 'B', charge: '57.5' },
  ],
};
const SLOT: ServiceSlotChoice = {
  date: '2031-03-02',
  time: '09:30',
  startTime: '09:30',
  endTime: '10:00',
  duration: 30,
  choosenSlots: [],
};

function open(task?: HomeCareTask) {
  const navigation = { navigateRoot: vi.fn(), navigateForward: vi.fn() };
  const getExpressClinicpayCharge = vi.fn(() => of(PRICES as object));
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStore(),
      { provide: NavController, useValue: navigation },
      { provide: ExpressClinicsService, useValue: { getExpressClinicpayCharge } },
    ],
  });
  if (task) TestBed.inject(VisitFlow).beginTask(task);
  const store = TestBed.inject(HomeCareResolver);
  const fixture = TestBed.createComponent(HomeCareTaskInfoPage);
  const element = fixture.nativeElement as HTMLElement;
  const enter = () => {
    fixture.componentInstance.ionViewWillEnter();
    fixture.detectChanges();
  };
  const tap = (selector: string, text = '') => {
    const found = [...element.querySelectorAll<HTMLElement>(selector)].find((one) => one.textContent?.includes(text));
    found?.click();
    fixture.detectChanges();
  };
  const buttons = () => [...element.querySelectorAll('.v-foot ion-button')].map((one) => one.textContent?.trim());
  return { navigation, getExpressClinicpayCharge, store, element, enter, tap, buttons };
}

describe('the page of a prepared order', () => {
  it('asks for nothing and leads home when there is none', () => {
    const page = open();
    page.enter();
    expect(page.navigation.navigateRoot).toHaveBeenCalledWith('/app');
    expect(page.getExpressClinicpayCharge).not.toHaveBeenCalled();
  });

  it('looks for times at the clinic of the order, which may name no other for care at home', () => {
    const { enter, store } = open({ ...TASK, clinicCode: 'C1', facilityId: '10' });
    enter();
    expect(store.getFlowResources()?.selectedService).toMatchObject({ clinicCode: 'C1', facilityId: '10' });
  });

  it('keeps a removed service through the choice of a time, and shows each new time', () => {
    const page = open(TASK);
    page.enter();
    page.tap('.v-icon-round', '');
    expect(page.element.textContent).toContain('57.50');
    page.tap('.v-foot ion-button');
    expect(page.navigation.navigateForward).toHaveBeenCalledWith('/homr-care-slots');
    expect(page.store.getFlowResources()).toMatchObject({
      returnType: 'TASKINFO',
      serviceList: [{ added: false }, {}],
    });

    for (const date of ['2031-03-02', '2031-03-03']) {
      page.store.updateFlowResources('selectedSlot', { ...SLOT, date });
      page.enter();
      expect(page.element.querySelector('.v-heading')?.textContent).toContain(`${Number(date.slice(-2))} Mar 2031`);
    }
    expect(page.element.querySelector('.v-sum')?.textContent).toContain('57.50');
    expect(TASK.services?.[0]).not.toHaveProperty('added');
  });

  it('strikes out at the end what the price does not count', () => {
    const services = [
      { code: 'A', name: 'Injection', serviceCost: 100, insStatus: 'Approved', approvedAmount: 80, copayAmount: 20 },
      { code: 'B', name: 'Infusion', serviceCost: 50, insStatus: 'Rejected' },
    ];
    const page = open({ uhid: 'U1', status: 'Partially approved', copayAmount: 20, services });
    page.enter();
    expect(page.element.querySelectorAll('.removed')).toHaveLength(0);
    page.store.updateFlowResources('selectedSlot', SLOT);
    page.enter();
    const removed = [...page.element.querySelectorAll('app-service-name.removed')].map((one) => one.textContent.trim());
    expect([removed, page.element.querySelector('.v-sum dd')?.textContent.trim()]).toEqual([['Infusion'], 'SAR 20.00']);
  });

  it.each([EMPTY, of({}), of({ patientPayableAmount: [] })])(
    'takes no money without a price, and asks again',
    (lost) => {
      const page = open(TASK);
      page.getExpressClinicpayCharge.mockReturnValueOnce(lost);
      page.enter();
      page.store.updateFlowResources('selectedSlot', SLOT);
      page.getExpressClinicpayCharge.mockReturnValueOnce(lost);
      page.enter();
      expect(page.buttons()).toEqual([]);
      page.tap('[role=alert] ion-button');
      expect(page.buttons()).toHaveLength(1);
    },
  );
});
