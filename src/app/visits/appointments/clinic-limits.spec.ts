import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import { provideMemoryStore } from '../../../testing/memory-store';
import { provideServer, server } from '../../../testing/server';
import { UNFRIENDLY } from '../../../testing/unfriendly';
import { SamePage } from '../../core/navigation/same-page';
import { Toasts } from '../../core/ui/toasts';
import { ClinicLimits } from './clinic-limits';

const CHECK = 'checkGenderRestrictionForPatients';
const LAMA = { uhid: 'U2', personid: 'P2', personname: 'Lama' };
const SLOT = { facility: '20', clinic: 'CL2', date: '2031-04-14', time: '17:00' };

describe('the limits of a clinic', () => {
  let told: ReturnType<typeof vi.fn>;
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideMemoryStore(), provideServer(), provideRouter([])] });
    told = vi.spyOn(TestBed.inject(Toasts), 'presentDangerToast').mockResolvedValue();
  });

  it.each(UNFRIENDLY)('that came as $name hold nobody up, and nobody hears of it', async ({ give }) => {
    const allowed = TestBed.inject(ClinicLimits).allow(LAMA, SLOT);
    await give(CHECK);
    expect([await allowed, told.mock.calls]).toEqual([true, []]);
  });

  it('lead nobody on who has left the page meanwhile', async () => {
    vi.spyOn(TestBed.inject(SamePage), 'fromNow').mockReturnValue(() => false);
    const allowed = TestBed.inject(ClinicLimits).allow(LAMA, SLOT);
    await server.answer(CHECK, [{ ageRestricted: true }]);
    expect([await allowed, told.mock.calls]).toEqual([false, []]);
  });
});
