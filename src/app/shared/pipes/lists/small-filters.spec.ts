import { TestBed } from '@angular/core/testing';
import { Facilities } from '../../../core/master/facilities';
import { DashboardPipe } from './dashboard';
import { FacilityFilterPipe } from './facility-filter';
import { FilterByDatePipe } from './filter-by-date';
import { HomeCareServiceFilterPipe } from './home-care-service-filter';
import { MyAlertsPipe } from './my-alerts';
import { RelationFilterPipe } from './relation-filter';
import { SortPipe } from './sort';

describe('list filters', () => {
  it('myAlerts marks all alerts and keeps those of the checked categories', () => {
    const alerts = ['updates', 'UPDATES', 'Updates', 'reminders', undefined].map((category) => ({
      category,
      readStatus: category === 'updates' ? 'yes' : 'no',
      notificationReadStatus: undefined as boolean | undefined,
    }));
    const options = [
      { code: 'updates', checked: true },
      { code: 'reminders', checked: false },
    ];
    expect(new MyAlertsPipe().transform(alerts, options)).toEqual([alerts[0], alerts[1]]);
    expect(alerts.map((alert) => alert.notificationReadStatus)).toEqual([true, false, false, false, false]);
  });

  it('facilityFilter hides facilities without ordinary visits from bookings only', () => {
    const findFacility = (id: string) =>
      id === 'unknown'
        ? undefined
        : { facilityControls: { schedulingRules: { ziVidSettings: { hideFacilityForNormalVisit: id === 'hidden' } } } };
    TestBed.configureTestingModule({
      providers: [FacilityFilterPipe, { provide: Facilities, useValue: { findFacility } }],
    });
    const list = ['hidden', 'open', 'unknown'].map((facilityId) => ({ facilityId }));
    expect(TestBed.inject(FacilityFilterPipe).transform(list, 'BOOKAPPT')).toEqual(list.slice(1));
    expect(TestBed.inject(FacilityFilterPipe).transform(list, 'RECORDS')).toBe(list);
  });

  it('relationFilter keeps the relationships open to the gender', () => {
    const relation = (code: string, gender?: string) => ({ code, controls: { section: { gender: { code: gender } } } });
    const list = [
      relation('SEL', 'A'),
      relation('SON', 'M'),
      relation('DAU', 'F'),
      relation('OTH', 'A'),
      { code: 'FRD' },
    ];
    const codes = (gender: string, hideSelf: boolean) =>
      new RelationFilterPipe().transform(list, gender, hideSelf).map(({ code }) => code);
    expect(codes('M', true)).toEqual(['SON', 'OTH', 'FRD']);
    expect(codes('F', false)).toEqual(['SEL', 'DAU', 'OTH', 'FRD']);
    expect(codes('', true)).toHaveLength(5);
  });

  it('dashboard hides elements for signed-in users until somebody has signed in', () => {
    const elements = [{ hide: true }, { showIfSignedIn: true }, { hide: false }];
    expect(new DashboardPipe().transform(elements, false)).toEqual([elements[2]]);
    expect(new DashboardPipe().transform(elements, true)).toEqual([elements[1], elements[2]]);
  });

  it('sortPipe sorts the list itself, newest first and undated items last', () => {
    const list = ['2024-03-01', undefined, '2025-03-01 09:00', '2025-03-01 10:00'].map((at) => ({ at }));
    expect(new SortPipe().transform(list, 'at')).toBe(list);
    expect(list.map(({ at }) => at)).toEqual(['2025-03-01 10:00', '2025-03-01 09:00', '2024-03-01', undefined]);
  });

  it('filterByDate keeps the items of the same unit, never undated ones', () => {
    vi.useFakeTimers({ now: new Date('2026-04-15T12:00:00'), toFake: ['Date'] });
    const list = ['2026-04-15 23:00', '2026-04-01', '2025-04-15', undefined].map((at) => ({ at }));
    const pipe = new FilterByDatePipe();
    expect(pipe.transform(list, 'day', 'at', '15/04/2026', 'DD/MM/YYYY')).toEqual([list[0]]);
    expect(pipe.transform(list, 'month', 'at', '2026-04-15')).toEqual([list[0], list[1]]);
    expect(pipe.transform(list, 'day', 'at', null)).toBe(list);
  });

  it.each<[string[], string[] | undefined, string[], string[]]>([
    [['ALL', 'LAB'], undefined, ['a', 'b', 'c'], ['a', 'b', 'c']],
    [['LAB'], undefined, ['a', 'b'], ['a', 'b']],
    [['LAB'], ['b'], ['a', 'b'], ['b']],
    [[], ['b'], ['a', 'b', 'c'], ['c']],
  ])('homeCareServiceFilter with %j and concepts %j shows %j and selects %j', (checked, concepts, shown, selected) => {
    const services = [
      { conceptCode: 'a', type: 'LAB', selected: false },
      { conceptCode: 'b', type: 'LAB', selected: false },
      { conceptCode: 'c', type: 'NURSE', selected: true },
    ];
    const options = ['ALL', 'LAB', 'NURSE'].map((code) => ({ code, checked: checked.includes(code) }));
    const codes = (list: typeof services) => list.map(({ conceptCode }) => conceptCode);
    expect(codes(new HomeCareServiceFilterPipe().transform(services, options, concepts))).toEqual(shown);
    expect(codes(services.filter((service) => service.selected))).toEqual(selected);
  });
});
