import assert from 'node:assert/strict';
import { describe, it } from 'node:test';

import { Client } from './client.ts';

const NORA = 'PG-118203';

describe('requests and emergency visits', () => {
  it("keeps whatever an account asks for, and lets nobody read or dismiss another's", async () => {
    const client = await Client.start();
    const enquiry = { mcontent: { enquiry: 'Are you open on Friday?', mobile: '500000001' }, personName: 'Nora' };
    await client.data('/api/services/enquiry', enquiry);
    await client.signIn();
    const list = (locale = 'en') => client.data('/api/services/list', { locale });
    const types = async () => (await list()).map(({ reqType }: { reqType: string }) => reqType).toSorted();
    assert.deepEqual(await types(), ['APPT', 'ENQ', 'SERVICE', 'SOS']);

    await client.data('/api/services/enquiry', enquiry);
    await client.data('/api/appointments/request', { patientUhid: NORA, practitionerName: 'Dr. Huda' });
    await client.data('/api/services/request', { patientId: NORA, description: 'A call' });
    const [asked, appointment, call] = (await list()).slice(-3);
    assert.equal(asked.reqBody.enquiry, enquiry.mcontent.enquiry);
    assert.deepEqual([appointment.reqType, appointment.reqBody.patientId, call.reqType], ['APPT', NORA, 'SERVICE']);

    await client.signIn({ mobile: '500000002', device: { uuid: 'other', otp: '123456' }, otp: '123456' });
    const other = await client.send('/api/services/dismissRequest', { requestId: asked.reqId });
    assert.equal(other.status, 422);
    await client.signIn();
    await client.data('/api/services/dismissRequest', { requestId: asked.reqId });
    assert.equal((await list()).length, 6);
  });

  it('lists the emergency visits of the named patients', async () => {
    const client = await Client.start();
    await client.signIn();
    const ask = (patientsIds: string) =>
      client.data('/r/api/schedules/getVisitsBySpeciality', { patientsIds, specialityCode: 'EMRS' });
    assert.equal((await ask('PG-233519,PG-204817,PG-204818')).length, 3);
    assert.equal(await ask(NORA), undefined);
    const visit = { patientId: NORA, facilityId: '10', clinicCode: 'ERC', practitionerId: 'E1' };
    await client.data('/api/appointments/confirmErVisit', visit);
    assert.deepEqual(
      (await ask(NORA)).map(({ paidAmount, totalAmount }: { paidAmount: number; totalAmount: number }) => [
        paidAmount,
        totalAmount,
      ]),
      [[0, 345]],
    );
  });

  it('draws a map of a place as a picture', async () => {
    const { sandbox } = await Client.start();
    const map = (center: string) =>
      sandbox.server.inject({ url: '/maps/static', query: { center, zoom: '14', size: '300x150' } });
    const { headers, body } = await map('24.7136,46.6753');
    assert.equal(headers['content-type'], 'image/svg+xml');
    assert.match(body, /Palm Gate Road|Al Nakheel/);
    assert.doesNotMatch(body, /NaN|undefined/);
    assert.equal((await map('somewhere')).statusCode, 400);
  });
});
