import { FormControl, type ValidatorFn } from '@angular/forms';

import type { AltIdMaster } from '../../core/requests/registration-masters.types';
import { getMoment } from '../../core/util/dates';
import {
  type Citizen,
  type PrefillTrigger,
  borderNumberChecks,
  identityChecks,
  nameRule,
  notInFuture,
  notInPast,
  numberToPrefill,
  passportChecks,
} from './identity-rules';

const inDays = (days: number) => getMoment().add(days, 'days').format('DD-MM-YYYY');

describe('the identity rules', () => {
  it.each<[string, ValidatorFn[], string, string[]]>([
    ['identity', identityChecks({}), '1000000001', []],
    ['identity', identityChecks({}), '2000000001', []],
    ['identity', identityChecks({}), '', ['required']],
    ['identity', identityChecks({}), '100000000', ['validField', 'minlength']],
    ['identity', identityChecks({}), '3000000001', ['validField']],
    ["the server's identity", identityChecks({ nationalId: { pattern: '^7' } }), '7000000001', []],
    ["the server's identity", identityChecks({ nationalId: { pattern: '^7' } }), '1000000001', ['validField']],
    ['a broken pattern as the default', identityChecks({ nationalId: { pattern: '(' } }), '1000000001', []],
    ['border', borderNumberChecks({}), '', []],
    ['border', borderNumberChecks({}), '1000000001', ['validField']],
    ['passport', passportChecks({}), 'Ab-12', []],
    ['passport', passportChecks({}), 'A 12', ['validField']],
    ['passport', passportChecks({ passport: { min: 6 } }), 'A123', ['minlength']],
    ['name', [nameRule], 'Sara سعد', ['validName']],
    ['birth', [notInFuture], inDays(0), []],
    ['birth', [notInFuture], inDays(1), ['futureDate']],
    ['end', [notInPast], inDays(0), ['pastDate']],
    ['end', [notInPast], inDays(1), []],
    ['any date', [notInPast, notInFuture], 'soon', []],
  ])('%s check, case %#', (_name, checks, value, errors) => {
    expect(Object.keys(new FormControl(value, checks).errors ?? {})).toEqual(errors);
  });

  const settings: NonNullable<AltIdMaster['demographicsPrefill']>['settings'] = {
    CITIZEN: { field: 'nationalId', length: 10, type: 'AUTOCOMPLETE' },
    NONCITIZEN: { field: 'nationalId', length: 10, type: 'BLUR' },
    VISITOR: { field: 'passport', length: -2, type: 'BLUR' },
  };
  it.each<[boolean, Citizen, PrefillTrigger, string, string | undefined]>([
    [true, 'N', 'AUTOCOMPLETE', '1000000001', '1000000001'],
    [false, 'N', 'AUTOCOMPLETE', '1000000001', undefined],
    [true, 'N', 'AUTOCOMPLETE', '100000000', undefined],
    [true, 'N', 'BLUR', '1000000001', undefined],
    // A resident's number is no `nationalId`.
    [true, 'INT', 'BLUR', '2000000001', undefined],
    [true, 'V', 'BLUR', '3000000001', 'A12'],
    [true, '', 'BLUR', '3000000001', undefined],
  ])('prefill on: %s; %s at %s with %s asks for %s', (enable, citizen, trigger, idNumber, asked) => {
    const master = { demographicsPrefill: { enable, settings } };
    expect(numberToPrefill(master, trigger, { citizen, idNumber, passport: 'A12' })).toBe(asked);
  });
});
