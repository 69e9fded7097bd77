import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { provideMemoryStore } from '../../../testing/memory-store';
import { SearchHistory } from './search-history';

describe('SearchHistory', () => {
  it('puts new choices first and leaves known ones in their place', async () => {
    TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
    const history = TestBed.inject(SearchHistory);
    const choices = () => firstValueFrom(history.getDiscoverySearch());
    expect(await choices()).toEqual([]);

    const doctors = { resultGroup: 'practitioner', icon: 'doctor' };
    history.updateDiscoverySearch(doctors, { name: 'Huda', id: 'D1' });
    history.updateDiscoverySearch({ resultGroup: 'speciality' }, { name: 'Dentist', id: 'S1' });
    history.updateDiscoverySearch(doctors, { name: 'Huda', id: 'D1' });
    expect((await choices()).map(({ name, id }) => [name, id])).toEqual([
      ['Dentist', undefined],
      ['Huda', 'D1'],
    ]);
  });
});
