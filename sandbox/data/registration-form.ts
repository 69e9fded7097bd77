import type { AltIdMaster, RegistrationFieldParams } from '../../src/app/core/requests/registration-masters.types.ts';
import type { Language } from '../text.ts';

const LABEL = 'PAT_REGISTRATION#FORM#LABEL#';
const FROM_LIST = { name: 'desc', value: 'code', choose: 'desc', first: 'SEARCHSELECT#CLEAR#VALUES' };

function control(order: number, name: string, input: string, title: string | null, more: object = {}) {
  return { type: 'control', order, name, input, value: '', ...(title ? { title: LABEL + title } : {}), ...more };
}

/** The minimal form. The insurer comes last: choosing it looks the policy up, which needs all the rest. */
export const REGISTRATION_FORM = [
  {
    type: 'group',
    name: 'basic',
    title: 'PAT_REGISTRATION#BREADCRUMB#TITLE#BASIC',
    child: [
      control(1, 'visitor', 'checkbox', null, { value: false, radioOptions: { name: 'name', value: 'value' } }),
      control(2, 'nationalid', 'number', 'NATIONALID'),
      control(3, 'country', 'country_select_img', 'COUNTRY', { required: true, readonly: true }),
      control(6, 'fName', 'name', 'FIRSTNAME'),
      control(7, 'middlename', 'name', 'MIDDLENAME'),
      control(8, 'lName', 'name', 'LASTNAME'),
      control(9, 'dob', 'date', 'DOB', { required: true, colSize: 6 }),
      control(10, 'gender', 'search_select', 'GENDER', {
        required: true,
        colSize: 6,
        hideSearch: true,
        selectOptions: { ...FROM_LIST, name: 'name', value: 'value', choose: 'name', translate: true },
      }),
      control(11, 'relationship', 'relation', 'RELATIONSHIP', {
        required: true,
        selectOptions: { name: 'value', value: 'code', key: 'name', locale: true },
      }),
      control(12, 'occupation', 'search_select', 'OCCUPATION', { required: true, selectOptions: FROM_LIST }),
      control(13, 'maritalStatus', 'search_select', 'MARITALSTATUS', { required: true, selectOptions: FROM_LIST }),
      control(14, 'religion', 'search_select', 'RELIGION', { required: true, selectOptions: FROM_LIST }),
      control(15, 'payerGroup', 'search_select', 'INSURANCECOMPANY', { selectOptions: FROM_LIST }),
    ],
  },
];

export function altIdMaster(language: Language): AltIdMaster {
  const number = (pattern: string) => ({ length: 10, pattern, format: 'number' });
  return {
    codes: [
      {
        code: 'NATID',
        desc: { en: 'National ID', ar: 'رقم الهوية الوطنية' }[language],
        controls: { nationalOrInternational: 'N', ...number('^1[0-9]{9}$') },
      },
      {
        code: 'IQAMA',
        desc: { en: 'Iqama number', ar: 'رقم الإقامة' }[language],
        controls: { nationalOrInternational: 'IN', ...number('^2[0-9]{9}$') },
      },
      {
        code: 'ALT1',
        desc: { en: 'Border number', ar: 'رقم الحدود' }[language],
        controls: { nationalOrInternational: 'V', ...number('^[3-9][0-9]{9}$') },
      },
      {
        code: 'ALT2',
        desc: { en: 'Passport', ar: 'جواز السفر' }[language],
        controls: { nationalOrInternational: 'V', length: 0, pattern: '^[a-zA-Z0-9-]+$', format: 'text' },
      },
    ],
    idValidationJson: { passport: { min: 6, max: 12 } },
    demographicsPrefill: {
      enable: true,
      settings: {
        CITIZEN: { field: 'nationalId', length: 10, type: 'AUTOCOMPLETE' },
        NONCITIZEN: { field: 'iqamaId', length: 10, type: 'BLUR' },
      },
    },
  };
}

const names = (first: string, middle: string, last: string) => [
  { code: 'fName', desc: `${first} *`, mandatory: true, maxLength: 40 },
  { code: 'mName', desc: middle, maxLength: 40 },
  { code: 'lName', desc: `${last} *`, mandatory: true, maxLength: 40 },
];

/** For the form of three sections. */
export const REGISTRATION_PARAMS: RegistrationFieldParams = {
  patientName: {
    langArray: [
      { code: 'en', nameList: names('First name', 'Middle name', 'Last name') },
      { code: 'ar', nameList: names('الاسم الأول', 'الاسم الأوسط', 'اسم العائلة') },
    ],
  },
  altIdView: { mandatoryAltIdCodes: { citizen: ['NATID'], nonCitizen: ['IQAMA'], visitor: ['ALT2'] } },
  careOf: { mandatory: true },
  citizen: { mandatory: true, acceptVisitor: true },
  country: { mandatory: true },
  gender: { mandatory: true },
  dob: { mandatory: true },
  payergroup: { mandatory: true },
  payer: { mandatory: true },
  policyname: { mandatory: true },
  policyNumber: { mandatory: true },
  policyStartDate: { mandatory: true },
  policyEndDate: { mandatory: true },
};
