import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { practitioner } from '../../../testing/master-data';
import { provideMemoryStore } from '../../../testing/memory-store';
import { AvailabilityApiService } from '../../visits/times/availability-api.service';
import type { AvailabilityQuery, PractitionerAvailability } from '../../visits/appointments/booking.types';
import { MasterDataState } from '../../core/master/master-data.state';
import { TimeZones } from '../../core/settings/time-zones';
import type { ListedDoctor } from '../chooser.types';
import { AvailabilityMarks } from './availability-marks';
import { DayChipsComponent } from './day-chips.component';

describe('AvailabilityMarks', () => {
  const visit = { appointmentType: 'HOSPITAL', isPackageConsultation: false };
  const daysAvailable = { '2026-02-27': 3, '2026-02-28': 0, '2026-03-02': 1 };
  let requests: { body: AvailabilityQuery; reply: Subject<PractitionerAvailability[]> }[];
  let marks: AvailabilityMarks;

  const doctor = (id: string, facilityId = '10', directBooking = 'true'): ListedDoctor => ({
    ...practitioner(id, 'FAM'),
    facilityId,
    schedulerControls: { directBooking },
  });
  const answer = (request: number, ...ids: string[]) =>
    requests[request].reply.next(ids.map((id) => ({ practitioner: id, daysAvailable })));

  /** Free days in upper case, others in lower, "…" while loading; "!" where a screen reader hears that none is free. */
  function chips(entry: ListedDoctor): string {
    const fixture = TestBed.createComponent(DayChipsComponent);
    fixture.componentRef.setInput('doctor', entry);
    fixture.componentRef.setInput('dates', entry.slotDates ?? marks.slotDates);
    fixture.detectChanges();
    const days = Array.from((fixture.nativeElement as HTMLElement).querySelectorAll('.day'));
    const marked = days.map((day) =>
      day.matches('.free') ? day.textContent[0] : day.textContent.toLowerCase() || '…',
    );
    return marked.join('') + ((fixture.nativeElement as HTMLElement).querySelector('.days > .v-hidden') ? '!' : '');
  }

  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 1, 27, 23, 30) });
    requests = [];
    const getAvailableDaysForPract = (body: AvailabilityQuery) => {
      const reply = new Subject<PractitionerAvailability[]>();
      requests.push({ body, reply });
      return reply;
    };
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStore(),
        AvailabilityMarks,
        { provide: AvailabilityApiService, useValue: { getAvailableDaysForPract } },
      ],
    });
    TestBed.inject(MasterDataState).facilityServices = [
      { facilityId: '10', practitioners: [doctor('D1'), doctor('D2', '10', 'false'), doctor('D3')] },
      { facilityId: '20', practitioners: [doctor('D1', '20'), doctor('D2', '20')] },
    ];
    marks = TestBed.inject(AvailabilityMarks);
  });

  it('marks the free days, and none for a doctor who cannot be booked here or has no row', () => {
    marks.fetchPractitionerSlots([doctor('D1'), doctor('D2'), doctor('D3')], ['10'], visit);
    expect(requests[0].body.dates.join()).toBe(
      '2026-02-27,2026-02-28,2026-03-01,2026-03-02,2026-03-03,2026-03-04,2026-03-05',
    );
    answer(0, 'D1', 'D2');
    expect(marks.doctors.map(chips)).toEqual(['FssMtwt', 'fssmtwt!', 'fssmtwt!']);
  });

  it('after a return asks for the days from today on, once a day has gone by', () => {
    marks.fetchPractitionerSlots([doctor('D1')], ['10'], visit);
    for (const time of ['23:50', '24:10', '24:20']) {
      vi.setSystemTime(new Date(2026, 1, 27, ...(time.split(':').map(Number) as [number, number])));
      document.dispatchEvent(new Event('visibilitychange'));
    }
    expect(requests.map(({ body }) => body.dates[0])).toEqual(['2026-02-27', '2026-02-28']);
  });

  it('begins with the clinic’s today, which a phone far in the west has not reached yet', () => {
    TestBed.inject(TimeZones).setDefaultTimezone('Pacific/Kiritimati');
    marks.fetchPractitionerSlots([doctor('D1')], ['10'], visit);
    document.dispatchEvent(new Event('visibilitychange'));
    expect([requests.length, requests[0].body.dates[0], marks.slotDates[0]]).toEqual([1, '2026-02-28', '2026-02-28']);
  });

  it('goes on loading after a failure, and takes no answer for the clinic shown before', () => {
    marks.fetchPractitionerSlots([doctor('D1')], ['10'], visit);
    marks.fetchPractitionerSlots([doctor('D1', '20')], ['20'], visit);
    answer(0, 'D1');
    requests[1].reply.error(undefined);
    expect(marks.doctors.map(chips)).toEqual(['…………………']);
  });

  it('asks for each clinic of one doctor apart, and says so when one has no answer', () => {
    marks.fetchPractitionerSlotsForFacility([doctor('D1'), doctor('D1', '20')], visit);
    expect(requests.map(({ body }) => body.facilities)).toEqual([['10'], ['20']]);
    requests[0].reply.error(undefined);
    expect(marks.days.state()).not.toBe('failed');
    answer(1, 'D1');
    requests[1].reply.complete();
    expect(marks.doctors.map(chips)).toEqual(['…………………', 'FssMtwt']);
    expect(marks.days.state()).toBe('failed');
  });

  it('lists by rank, and doctors without one last', () => {
    const ranks = [undefined, '10', 2, null, 0];
    const list = ranks.map((rank, index) => ({ ...doctor('ABCDE'[index]), rank }));
    marks.fetchPractitionerSlots(list, ['10'], visit);
    expect(marks.doctors.map(({ resourceId }) => resourceId).join('')).toBe('ECBAD');
  });
});
