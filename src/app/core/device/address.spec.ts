import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { DeviceGeocoderPort } from '../platform/device-geocoder';
import { ExternalPagesPort } from '../platform/external-pages';
import { MapsPort } from '../platform/maps';
import { Address, shortAddress } from './address';
import { Position } from './position';

const part = (name: string, ...types: string[]) => ({ short_name: name, long_name: `${name} (long)`, types });
const result = (...address_components: ReturnType<typeof part>[]) => ({
  formatted_address: '1 Palm Gate, Riyadh 12211',
  address_components,
  location: { lat: 24.7, lng: 46.7 },
});

describe('short addresses', () => {
  const street = part('Palm Gate', 'route');
  const quarter = part('Al Nakheel', 'administrative_area_level_3', 'political');
  const town = part('Riyadh', 'locality');
  it.each([
    { found: result(street, quarter, town, part('RD', 'administrative_area_level_1')), text: 'Al Nakheel, Riyadh' },
    { found: result(street, town), text: 'Riyadh' },
    { found: result(street, { ...town, short_name: '' }), text: 'Riyadh (long)' },
    { found: result(street), text: '1 Palm Gate, Riyadh 12211' },
  ])('$text', ({ found, text }) => expect(shortAddress(found, ', ')).toBe(text));
});

describe('addresses', () => {
  function setUp(geocode: () => Promise<unknown>) {
    const open = vi.fn();
    const reverseGeocode = vi.fn(async () => [{ thoroughfare: 'Palm Gate Road' }]);
    const maps = { geocode: vi.fn(geocode) };
    TestBed.configureTestingModule({
      providers: [
        { provide: MapsPort, useValue: maps },
        { provide: DeviceGeocoderPort, useValue: { reverseGeocode } },
        { provide: Position, useValue: { getCurrentPosition: async () => ({ lat: 1, lng: 2 }) } },
        { provide: ExternalPagesPort, useValue: { open } },
      ],
    });
    return { address: TestBed.inject(Address), maps, open };
  }

  it.each([
    { service: 'answers nothing', geocode: async () => null },
    { service: 'is not loaded', geocode: () => Promise.reject(new Error('not loaded')) },
  ])("uses the device's own geocoder when the maps service $service", async ({ geocode }) => {
    const { address } = setUp(geocode);
    const here = await firstValueFrom(address.getCurrentAddress('SHORT'));
    expect(here).toEqual({ lat: 1, lng: 2, address: 'Palm Gate Road' });
  });

  it('asks for the place id when a coordinate is missing or zero', async () => {
    const { address, maps } = setUp(async () => [result()]);
    await firstValueFrom(address.getAddress(24.7, 0, 'P1', 'LONG'));
    await firstValueFrom(address.getAddress(24.7, 46.7, 'P1', 'LONG'));
    expect(maps.geocode.mock.calls).toEqual([[{ placeId: 'P1' }], [{ location: { lat: 24.7, lng: 46.7 } }]]);
  });

  it('fails for a place that is not found', async () => {
    const { address } = setUp(async () => null);
    await expect(firstValueFrom(address.getPreferredAddress('P1'))).rejects.toThrow();
  });

  it('hands both ends of the way to the maps application', () => {
    const { address, open } = setUp(async () => null);
    address.openMaps(24.7, 46.7, '21.5', '39.1');
    const [url, target] = open.mock.calls[0] as [string, string];
    expect(new URL(url).pathname).toBe('/maps/dir/');
    expect(Object.fromEntries(new URL(url).searchParams)).toEqual({
      api: '1',
      origin: '24.7,46.7',
      destination: '21.5,39.1',
    });
    expect(target).toBe('_system');
  });
});
