import { REQUESTED_BY_PRACTITIONER_OPTIONS } from '../../../core/constants/options';
import { getMoment } from '../../../core/util/dates';
import type { ControlSpec, FormDefinition } from '../../../shared/forms/form-definition';
import { PLACE_OPTIONS } from '../../../shared/forms/place-lists';

const field = (name: string, title: string, more: Partial<ControlSpec> = {}): ControlSpec => ({
  type: 'control',
  name,
  title,
  input: 'text',
  ...more,
});

const place = (name: keyof typeof PLACE_OPTIONS, order: number): ControlSpec =>
  field(name, `HOMECARE#SERVICE#FORM#LABEL#${name.toUpperCase()}`, {
    input: 'search_select',
    selectList: [],
    selectOptions: PLACE_OPTIONS[name],
    order,
  });

/** Nobody has said yet what there is to choose. */
const choice = { input: 'search_select', selectList: [], selectOptions: PLACE_OPTIONS.town };

/** No field is required. */
export const requestForm = (): FormDefinition => [
  {
    type: 'group',
    name: 'basic',
    title: 'HOMECARE#SERVICE#TITLE#PATIENT#DETAILS',
    child: [field('selectpatient', 'HOMECARE#SERVICE#FORM#SELECT#PATIENT', choice)],
  },
  {
    type: 'group',
    name: 'service',
    title: 'HOMECARE#SERVICE#TITLE#SERVICE#DETAILS',
    child: [
      field('servicerequired', 'HOMECARE#SERVICE#FORM#SERVICE#REQUIRED', choice),
      field('other', 'HOMECARE#SERVICE#FORM#LABEL#OTHER'),
      field('reqbypractition', 'HOMECARE#SERVICE#FORM#REQ#BY#PRAC', {
        input: 'default_radio',
        value: 'N',
        radioList: REQUESTED_BY_PRACTITIONER_OPTIONS,
        radioOptions: { name: 'name', value: 'value' },
      }),
      field('servicerequireddate', 'HOMECARE#SERVICE#FORM#SERVICE#REQUIRED#DATE', {
        input: 'date',
        dateMax: getMoment().add(100, 'years').format('YYYY-MM-DD'),
      }),
      field('servicerequiredtime', 'HOMECARE#SERVICE#FORM#SERVICE#REQUIRED#TIME', { input: 'time' }),
    ],
  },
  {
    type: 'group',
    name: 'contact',
    title: 'HOMECARE#SERVICE#TITLE#LOCATION#DETAILS',
    child: [
      field('address1', 'HOMECARE#SERVICE#FORM#LABEL#ADDR1', { order: 0 }),
      field('address2', 'HOMECARE#SERVICE#FORM#LABEL#ADDR2', { order: 1 }),
      place('state', 2),
      { ...place('city', 3), conditionalField: 'state' },
      place('town', 4),
      field('pincode', 'HOMECARE#SERVICE#FORM#LABEL#PINCODE', { input: 'number', order: 5 }),
    ],
  },
];
