import { Component, signal, viewChild } from '@angular/core';
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { server } from '../../../testing/server';
import { drawn, signedIn } from '../../../testing/signed-in';
import { UNFRIENDLY } from '../../../testing/unfriendly';
import { MapsPort, type PlacesMapEvents } from '../../core/platform/maps';
import { PositionPort } from '../../core/platform/position';
import { DevicePlace } from './device-place';
import { ExpressClinicLocator } from './express-clinic-locator.component';
import type { ChosenExpressClinic, DevicePoint, ExpressClinicSelection } from './express.types';

const LIST = '/persons/listClinics';
const NONE_HERE = 'There is no express clinic in that area.';

const clinic = (code: string, lat?: number) => ({
  code,
  clinicCode: code,
  facility_id: '10',
  desc: `Clinic ${code}`,
  geo_coordinates: lat === undefined ? undefined : `${lat},46`,
});
const CLINICS = [clinic('off'), clinic('north', 25), clinic('south', 24), clinic('middle', 24.6)];

@Component({
  imports: [ExpressClinicLocator],
  template: `<app-choose-express-clinic-location [selectedSkillSet]="selection()" (close)="chosen = $event" />`,
})
class HostComponent {
  readonly selection = signal<ExpressClinicSelection>(undefined!);
  readonly locator = viewChild.required(ExpressClinicLocator);
  chosen?: ChosenExpressClinic;
}

function open(position: DevicePoint | null = { lat: 24, lng: 46 }) {
  const map = { show: vi.fn(), end: vi.fn(), mark: vi.fn(), choose: vi.fn(), fit: vi.fn() };
  let hear!: PlacesMapEvents;
  const maps = {
    drawPlaces: async (_element: unknown, _point: unknown, _look: unknown, events: PlacesMapEvents) => {
      hear = events;
      return map;
    },
    geocode: async () => null,
  };
  Element.prototype.scrollIntoView = vi.fn();
  const refused = { current: () => Promise.reject(new Error('refused')) };
  const world = signedIn(
    [],
    [{ provide: MapsPort, useValue: maps }, { provide: PositionPort, useValue: refused }, DevicePlace],
  );
  const { fixture, page, find } = drawn(HostComponent);
  const option = { code: 'CARE', selectedObj: ['TEST'], currentAddressObj: position! };
  const selectedPatient = { uhid: 'U1', personid: 'P1' };
  page.selection.set({ optionSet: position ? [option] : [], selectedPatient });
  fixture.detectChanges();
  const cards = async () => (await find('.clinic .v-strong')).map(({ textContent }) => textContent.slice(7));
  const tap = async (selector: string, index = 0) => (await find(selector))[index].click();
  return { ...world, page, find, cards, tap, map, hear: () => hear };
}

it.each(UNFRIENDLY)('says that it has no clinics after $name, and asks again', async ({ give }) => {
  const { cards, tap, find } = open();
  await give(LIST);
  expect([await cards(), (await find('[role=alert]')).length]).toEqual([[], 1]);
  await tap('app-load-state ion-button');
  await server.answer(LIST, CLINICS);
  expect(await cards()).toEqual(['south', 'middle', 'north', 'off']);
});

it('asks around the point, with what was chosen', async () => {
  open();
  const patient = { uhid: 'U1', personid: 'P1' };
  const filter = { lat: 24, lng: 46, skillSets: { CARE: ['TEST'] }, patient, localeCode: 'en', page: 0 };
  expect(await server.answer(LIST, [])).toMatchObject({ filter: { ...filter, count: expect.any(Number) } });
});

it.each([
  ['nobody knows the position yet', {}],
  ['there was nothing to choose, and the position is refused', null],
])('lets the server say where to look when %s', async (_, position) => {
  const { cards, map } = open(position);
  const reply = { status: 'SUCCESS', data: CLINICS, additionalInfo: { preferredLocation: { lat: '25', lng: '46' } } };
  const body = (await server.answerWhole(LIST, reply)) as { filter: object };
  expect(JSON.parse(JSON.stringify(body.filter))).not.toHaveProperty('lat');
  expect(await cards()).toEqual(['north', 'middle', 'south', 'off']);
  // The map is drawn behind them.
  await cards();
  expect(map.show).toHaveBeenLastCalledWith({ lat: 25, lng: 46 });
});

it('keeps what it shows when another point brings nothing, and tells', async () => {
  const { cards, hear, map, toasts } = open();
  await server.answer(LIST, CLINICS);
  const shown = await cards();
  hear().tapped({ lat: 25, lng: 46 });
  await server.answer(LIST, []);
  expect([await cards(), toasts]).toEqual([shown, [NONE_HERE]]);
  hear().tapped({ lat: 25, lng: 46 });
  await server.fail(LIST, null, 0);
  expect([await cards(), toasts.length]).toEqual([shown, 2]);
  expect(map.show).toHaveBeenCalledOnce();
});

it('keeps card and pin together after a new order, and counts only the newest answer', async () => {
  const { page, cards, hear, tap, map, find } = open();
  await server.answer(LIST, CLINICS);
  await cards();
  hear().tapped({ lat: 30, lng: 46 });
  hear().tapped({ lat: 25, lng: 46 });
  const asked = TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith(LIST));
  expect(asked.map(({ cancelled }) => cancelled)).toEqual([true, false]);
  asked[1].flush({ status: 'SUCCESS', data: CLINICS });
  expect(await cards()).toEqual(['north', 'middle', 'south', 'off']);
  const pins = map.mark.mock.lastCall![0] as ({ title: string } | undefined)[];
  expect(pins.map((pin) => pin?.title)).toEqual(['Clinic north', 'Clinic middle', 'Clinic south', undefined]);

  await tap('.clinic', 2);
  await cards();
  expect(map.choose).toHaveBeenLastCalledWith(2);
  hear().chosen(1);
  expect((await find('.selected')).map(({ id }) => id)).toEqual(['card-index-1']);
  await tap('.selected ion-button');
  expect(page.chosen).toMatchObject({ code: 'middle', facilityId: '10', selectedPatient: { uhid: 'U1' } });
});
