import type { PatientDemographics } from '../../core/requests/registration-masters.types';
import { lacksDemographics, policyHolder } from './policy-holder';

const ids = (types: Record<string, string>) => ({
  altIds: Object.entries(types).map(([altIdType, altId]) => ({ altIdType, altId })),
});

describe('the holder of a policy', () => {
  it.each<[string, object, PatientDemographics, object]>([
    ['the national number first', { national_id: '19' }, ids({ ALT1: '31', NATID: '21' }), { idNumber: '21' }],
    ['a visitor', {}, ids({ ALT1: '31', ALT2: 'P7' }), { idNumber: '31', passport: 'P7', visitor: true }],
    ["the linked record's number", { iqama_id: '29' }, ids({ ALT3: '9665' }), { idNumber: '29', visitor: false }],
    ['the family name', {}, { lastName: 'A', familyName: 'B' }, { lastName: 'B' }],
    ["the linked record's gender", { gender: 'F' }, { gender: 'M' }, { gender: 'F' }],
    ["the hospital's gender without one", {}, { gender: 'M' }, { gender: 'M' }],
    ['no unknown gender or birthday', { gender: 'U' }, { gender: 'M' }, { gender: undefined, dob: undefined }],
  ])('has %s', (_, linked, record, expected) => {
    expect(policyHolder({ uhid: 'U1', personid: 'P1', ...linked }, record)).toMatchObject(expected);
  });
});

it.each([false, true])('lacks a demanded value only if the form shows it: hidden %s', (hide) => {
  const child = [{ type: 'control' as const, name: 'religion', required: true, hide }];
  expect(lacksDemographics({ religion: {} }, [{ type: 'group', name: 'basic', child }])).toBe(!hide);
});
