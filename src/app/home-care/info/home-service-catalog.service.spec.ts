import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';

import { practitioner, sampleFacilities } from '../../../testing/master-data';
import { provideMemoryStore } from '../../../testing/memory-store';
import { provideServer, server } from '../../../testing/server';
import { MasterDataState } from '../../core/master/master-data.state';
import { type ConfiguredService, HomeServiceCatalogService } from './home-service-catalog.service';

function open() {
  TestBed.configureTestingModule({ providers: [provideMemoryStore(), provideServer()] });
  const master = TestBed.inject(MasterDataState);
  master.facilities = sampleFacilities();
  master.facilityServices = [{ facilityId: '20', practitioners: [practitioner('D1', 'FAM')] }];
  return TestBed.inject(HomeServiceCatalogService);
}

describe('HomeServiceCatalogService', () => {
  it('groups places by area, whole numbers first', async () => {
    const found = firstValueFrom(open().getLocationDetails());
    const row = (areaCode: string, townDesc: string) => ({ areaCode, areaDesc: `Area ${areaCode}`, townDesc });
    await server.answer('/persons/getHCAvailableLocation', [
      row('A1', 'a'),
      row('12', 'b'),
      row('3', 'c'),
      row('A1', 'd'),
    ]);
    expect((await found).map(({ group, list }) => [group, ...list.map(({ title }) => title)])).toEqual([
      ['Area 3', 'c'],
      ['Area 12', 'b'],
      ['Area A1', 'a', 'd'],
    ]);
  });

  it.each<[ConfiguredService, string, object, object]>([
    [
      { type: 'doctor' },
      'getHomeCareInfo',
      { practitionerId: 'D1', specialityDesc: 'Family medicine', patientPayable: '400' },
      { title: 'Dr D1', subtitle: 'Family medicine', cost: '400', img: './assets/icon/dummy_pract.svg' },
    ],
    [
      { type: 'doctor' },
      'getHomeCareInfo',
      { practitionerId: 'D99', practitionerDesignation: 'Consultant', specialityDesc: 'Family medicine' },
      { title: '', subtitle: 'Consultant' },
    ],
    [
      { type: 'careservice' },
      'getHCLabServiceAndCharge',
      { code: 'CBC', patientPayable: 0, charge: 60 },
      { title: 'CBC', cost: 60 },
    ],
    [
      { type: 'careservice' },
      'getHCLabServiceAndCharge',
      { code: 'CBC', serviceName: 'Blood count', patientPayable: 20, charge: 60 },
      { title: 'Blood count', cost: 20 },
    ],
  ])('of %o asks %s, and reads %o', async (service, operation, row, option) => {
    const found = firstValueFrom(open().getServiceDetails({ ...service, careservicecode: 'X', config: { a: 1 } }));
    const asked = await server.answer(`/persons/${operation}`, [row]);
    expect(asked).toMatchObject({ careServiceCode: 'X', config: { a: 1 } });
    expect((await found)[0].list[0]).toMatchObject(option);
  });
});
