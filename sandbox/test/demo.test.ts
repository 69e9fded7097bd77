import assert from 'node:assert/strict';
import { test } from 'node:test';

import { FRIDAY, MINUTE, wallTime, weekday } from '../clock.ts';
import { FACILITY_PROFILES } from '../data/clinic-profiles.ts';
import { facilitiesNow, zoneOf } from '../data/facilities.ts';
import { FACILITY_SERVICES } from '../data/practitioners.ts';
import { followClock } from '../follow-clock.ts';
import { Client } from './client.ts';

const HOUR = 60 * MINUTE;
/** Midnight at the clinic, as a Sunday begins. */
const WEEK = Date.parse('2031-03-02T00:00+03:00');

interface Listed {
  appointmentId: string;
  appointmentDateTime: string;
  appointmentType: string;
  resourceId: string;
  personId: string;
  checkedIn: string;
  consultationStatus?: string;
  paymentDetail?: object;
}

const startOf = ({ appointmentDateTime }: Listed) => Date.parse(`${appointmentDateTime}+03:00`);
const list = async (client: Client, name: string): Promise<Listed[]> =>
  (await client.data(`/api/appointments/${name}`)).appointments;

/** By the clinic's rules, check-in or the video room is open now, and for ten minutes more. */
function isOpen(appointment: Listed): boolean {
  const rules = facilitiesNow()[0].facilityControls?.schedulingRules;
  const policy = appointment.appointmentType === 'VIDEO' ? rules?.videoConsult?.policy : rules?.checkInPolicy;
  const span = (period: unknown, unit?: string) => Number(period) * (unit === 'H' ? HOUR : MINUTE);
  const wait = startOf(appointment) - Date.now();
  return (
    wait <= span(policy?.minPeriod, policy?.minPeriodUnit) &&
    wait >= 10 * MINUTE - span(policy?.maxPeriod, policy?.maxPeriodUnit)
  );
}

function assertNobodyTwice(appointments: Listed[], when: string): void {
  for (const [index, a] of appointments.entries()) {
    for (const b of appointments.slice(index + 1)) {
      const shared = a.personId === b.personId || a.resourceId === b.resourceId;
      const apart = Math.abs(startOf(a) - startOf(b));
      assert.ok(apart >= (shared ? 30 * MINUTE : 0), `${when}: ${a.appointmentId} and ${b.appointmentId} at once`);
    }
  }
}

async function timesOf(client: Client, practitionerId: string, date: string): Promise<string[]> {
  const query = { dates: [date], facilityId: '10', practitionerId };
  const { slots } = await client.data('/r/api/schedules/getavailability', query);
  return Object.values<string>(slots?.[date] ?? {}).flatMap((times) => times.split(','));
}

async function startDemo(): Promise<Client> {
  const client = await Client.start();
  followClock(client.sandbox);
  await client.signIn();
  return client;
}

for (const freshly of [true, false]) {
  test(`at every hour of a week the demo holds, ${freshly ? 'just started' : 'left running'}`, async ({ mock }) => {
    mock.timers.enable({ apis: ['Date'], now: WEEK });
    const client = await startDemo();

    for (let hour = 0; hour < 7 * 24; hour++) {
      for (const minute of [0, 15, 16, 59]) {
        mock.timers.setTime(WEEK + hour * HOUR + minute * MINUTE);
        if (freshly) client.sandbox.control.reset();
        const now = wallTime(zoneOf('10'));
        const [today, time] = now.split(' ');

        const booked = await list(client, 'getupcoming');
        const coming = booked.filter((one) => startOf(one) >= Date.now());
        assert.deepEqual(
          coming
            .slice(0, 5)
            .map((one) => [one.appointmentId, isOpen(one), one.paymentDetail ? 'paid' : one.resourceId]),
          [
            ['A1003', true, 'paid'],
            ['A1008', true, 'paid'],
            ['A1007', true, 'paid'],
            ['A1002', true, 'D1'],
            ['A1001', false, 'D1'],
          ],
          now,
        );
        for (const { appointmentDateTime } of booked) {
          assert.match(appointmentDateTime, / (0[89]|1\d|2[01]):/, `${now}: nobody comes at night`);
        }
        assert.deepEqual([...new Set(coming.slice(5).map((one) => one.appointmentType))], ['HC'], now);
        assert.equal(new Set(booked.map(startOf)).size, booked.length, now);
        assertNobodyTwice(booked, now);
        if (minute) continue;

        const missed = (await list(client, 'getMissedAppointments')).filter((one) => !isOpen(one));
        assert.deepEqual(
          missed.map(({ appointmentId }) => appointmentId),
          ['A1006'],
          now,
        );
        for (const { appointmentDateTime } of [...missed, coming[4]]) {
          assert.notEqual(weekday(appointmentDateTime.slice(0, 10)), FRIDAY, now);
        }
        const last = (await timesOf(client, 'D1', today)).at(-1);
        assert.equal(last, weekday(today) === FRIDAY ? undefined : '23:30', now);
        if (!last && time < '20:30')
          assert.ok(
            (await timesOf(client, 'D6', today)).some((free) => free > time),
            now,
          );
      }
    }
  });
}

test('an appointment that somebody has touched stays, and the others make way for it', async ({ mock }) => {
  mock.timers.enable({ apis: ['Date'], now: WEEK + 10 * HOUR });
  const client = await startDemo();
  const { control } = client.sandbox;
  const change = { resourceId: 'D1', facilityId: '10', clinicCode: 'CL2', date: '2031-03-02', time: '17:00' };
  await client.data('/api/appointments/change', { ...change, appointmentNumber: 'A1002' });
  await client.data('/api/appointments/checkin', { apptRefNumber: 'A1003' });
  await client.data('/api/appointments/cancel', { appointmentNumber: 'A1001' });
  const touched = () => ['A1001', 'A1002', 'A1003'].map((id) => structuredClone(control.appointment(id)));
  const [cancelled, moved, visited] = touched();

  for (let step = 0; step < 100; step++) {
    mock.timers.tick(20 * MINUTE);
    const booked = await list(client, 'getupcoming');
    const now = wallTime(zoneOf('10'));
    assertNobodyTwice(booked, now);
    assert.ok(
      booked.some((one) => one.appointmentType === 'VIDEO' && isOpen(one)),
      now,
    );
  }
  // A day later the visit is over.
  assert.deepEqual(touched(), [cancelled, moved, { ...visited, status: 'COMPLETED' }]);
});

test('no two doctors and no two clinics share a picture', async () => {
  const { server } = (await Client.start()).sandbox;
  const doctors = FACILITY_SERVICES.flatMap(({ practitioners }) => practitioners ?? []);
  const addresses = [
    ...new Map(doctors.map(({ resourceId, resourceAvatarURL }) => [resourceId, resourceAvatarURL])).values(),
    ...FACILITY_PROFILES.map((profile) => /"imageUrl":"(.+?)"/.exec(JSON.stringify(profile))?.[1]),
  ];
  const pictures = new Set<string>();
  for (const address of addresses) {
    const reply = await server.inject(address ?? '');
    assert.deepEqual([reply.statusCode, reply.headers['content-type']], [200, 'image/svg+xml'], address);
    pictures.add(reply.body);
  }
  assert.equal(pictures.size, addresses.length);
});
