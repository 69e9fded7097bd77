import { notFound, whole, type SandboxApi } from '../api.ts';
import { countries } from '../data/countries.ts';
import { MARITAL_STATUSES, OCCUPATIONS, RELIGIONS } from '../data/demographics.ts';
import { INSURERS, findInsurer } from '../data/insurers.ts';
import { towns } from '../data/places.ts';
import { REGISTRATION_FORM, REGISTRATION_PARAMS, altIdMaster } from '../data/registration-form.ts';
import type { Text } from '../text.ts';

const LISTS = new Map<unknown, Record<string, Text>>([
  ['occupation', OCCUPATIONS],
  ['maritalStatus', MARITAL_STATUSES],
  ['religion', RELIGIONS],
]);

const noSuchList = () => notFound({ en: 'List', ar: 'القائمة' });

/** The lists from which a registration form is made. */
export function registrationMasters(api: SandboxApi): void {
  api.publicRecords('/masters/countrycodes', ({ language }) => whole(countries(language)));
  api.records('/masters/GetCityDetails', ({ language }) => towns(language));
  api.platform('/persons/getRegistrationParamsDetails', () => REGISTRATION_PARAMS);

  api.records('/masters/getMasters', ({ body, language }) => {
    if (body.master !== 'altIdTypes') throw noSuchList();
    return altIdMaster(language);
  });

  api.records('/masters/getPatRegistrationMasters', ({ body, language }) => {
    if (body.masterCode === 'config') return REGISTRATION_FORM;
    const list = LISTS.get(body.masterCode);
    if (!list) throw noSuchList();
    return Object.entries(list).map(([code, name]) => ({ code, desc: name[language] }));
  });

  api.records('/masters/listPayerGroup', ({ language }) =>
    INSURERS.map(({ code, name, billingGroupId }) => ({ code, desc: name[language], BLNGGRPID: billingGroupId })),
  );

  api.records('/masters/listPayer', ({ body, language }) => {
    const payer = findInsurer(body.payerGroupCode)?.payer;
    return payer ? [{ code: payer.code, desc: payer.name[language] }] : [];
  });

  api.records('/policy/getPolicyTypes', ({ body, language }) => {
    const { payer, plan } = findInsurer(body.payerGroupCode) ?? {};
    const offered = plan && payer?.code === body.payerCode ? [plan] : [];
    return {
      data: offered.map(({ code, name }) => ({ policyCode: code, policyName: name[language], policyNoFormat: 'text' })),
    };
  });
}
