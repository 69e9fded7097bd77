import assert from 'node:assert/strict';
import { test } from 'node:test';

import { Client } from './client.ts';

const REGISTER = '/api/persons/registerNewPatient';
const person = (altId: string) => ({
  facilityId: '10',
  firstName: 'Sara',
  secondName: 'Saad',
  familyName: 'Alharbi',
  gender: 'F',
  dob: '05/03/2001',
  relationshipType: 'SIS',
  altIds: [{ altIdType: 'NATID', altId }],
});

test('a patient is registered once, and an update keeps what it does not name', async () => {
  const client = await Client.start();
  await client.signIn();
  const financialDetails = [{ payerGroupCode: 'RIMAL', policyNo: 'RM-1' }];
  const { uhid } = await client.data(REGISTER, { ...person('1000000001'), nationality: 'SAU', financialDetails });

  for (const taken of ['1000000001', '1000000002']) {
    const { status, body } = await client.send(REGISTER, person(taken));
    assert.deepEqual([status, body.error.showErrorLabel], [422, true]);
  }

  await client.data(REGISTER, { ...person('1000000001'), patientId: uhid, religion: 'ISL' });
  const details = await client.data('/api/persons/getPatientDemographics', { patientId: uhid });
  assert.deepEqual([details.secondName, details.nationlity, details.religionCode], ['Saad', 'SA', 'ISL']);
  const [listed] = await client.data('/r/api/schedules/getPatientInsuranceDetails', [{ patientId: uhid }]);
  assert.equal(listed.insuranceDetails[0].policyNumber, 'RM-1');
});
