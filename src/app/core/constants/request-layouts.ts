import type { ShownForm } from '../util/shown-dates';

export interface RequestDetailItem {
  readonly label: string;
  /** A field of the request's body, or a label key where `labelValue` is set. */
  readonly value: string;
  readonly labelValue?: boolean;
  /** The field belongs to the request record itself. */
  readonly parent?: boolean;
  readonly dateForm?: ShownForm;
  /** A day in a text of the server's own. */
  readonly isDay?: boolean;
}
export interface RequestDetailGroup {
  readonly group: string;
  readonly label: string;
  readonly list: readonly RequestDetailItem[];
}
export type RequestDetailTemplate = readonly RequestDetailGroup[];

const TYPE = 'MYSERVICEDTL#ITEM#TITLE#REQTYPE';

const requestDetail = (...list: RequestDetailItem[]): RequestDetailGroup => ({
  group: 'reqType',
  label: 'MYSERVICEDTL#SUB#TITLE#REQDTL',
  list,
});

const requestFor: RequestDetailGroup = {
  group: 'reqFor',
  label: 'MYSERVICEDTL#SUB#TITLE#REQFOR',
  list: [
    { label: 'MYSERVICEDTL#ITEM#TITLE#PATNAME', value: 'patientName' },
    { label: 'MYSERVICEDTL#ITEM#TITLE#PATID', value: 'patientId' },
  ],
};

const requestAt = (dateForm: ShownForm): RequestDetailGroup => ({
  group: 'reqAT',
  label: 'MYSERVICEDTL#SUB#TITLE#REQAT',
  list: [
    { label: 'MYSERVICEDTL#ITEM#TITLE#REQEMAIL', value: 'email' },
    { label: 'MYSERVICEDTL#ITEM#TITLE#REQMOBILE', value: 'mobile' },
    { label: 'MYSERVICEDTL#ITEM#TITLE#REQDTTM', value: 'dttm', parent: true, dateForm },
  ],
});
const requestAtWithWeekday = requestAt('FULL_DAY_AND_TIME');

const paymentInfo: RequestDetailGroup = {
  group: 'payInfo',
  label: 'MYSERVICEDTL#SUB#TITLE#PAYINFO',
  list: [
    { label: 'MYSERVICEDTL#ITEM#TITLE#AMOUNT', value: 'amount' },
    { label: 'MYSERVICEDTL#ITEM#TITLE#REFNO', value: 'gatewayRefNo' },
  ],
};

/** By the request's `reqType`. */
export const SERVICE_REQUEST_DETAIL_TEMPLATES: Readonly<Record<string, RequestDetailTemplate>> = {
  SERVICE: [
    requestDetail(
      { label: TYPE, value: 'directiveName' },
      { label: 'MYSERVICEDTL#ITEM#TITLE#REQDESC', value: 'description' },
      { label: 'MYSERVICEDTL#ITEM#TITLE#PREFDATE', value: 'preferredDate', isDay: true },
      { label: 'MYSERVICEDTL#ITEM#TITLE#HOSPITAL', value: 'facilityName' },
      { label: 'MYSERVICEDTL#ITEM#TITLE#REQADDR', value: 'serviceAddress' },
    ),
    requestFor,
    requestAt('DAY_AND_TIME'),
    paymentInfo,
  ],
  APPT: [
    requestDetail(
      { label: TYPE, value: 'MYSERVICEDTL#ITEM#VALUE#APPT', labelValue: true },
      { label: 'MYSERVICEDTL#ITEM#TITLE#PRACTNAME', value: 'practitionerName' },
      { label: 'MYSERVICEDTL#ITEM#TITLE#SPECNAME', value: 'specialityName' },
      { label: 'MYSERVICEDTL#ITEM#TITLE#PREFDATE', value: 'preferredAppointmentDate', isDay: true },
      { label: 'MYSERVICEDTL#ITEM#TITLE#HOSPITAL', value: 'facilityName' },
    ),
    requestFor,
    requestAtWithWeekday,
    paymentInfo,
  ],
  SOS: [requestDetail({ label: TYPE, value: 'MYSERVICEDTL#ITEM#VALUE#SOS', labelValue: true }), requestAtWithWeekday],
  ENQ: [
    requestDetail(
      { label: TYPE, value: 'MYSERVICEDTL#ITEM#VALUE#ENQ', labelValue: true },
      { label: 'MYSERVICEDTL#ITEM#TITLE#ENQDESC', value: 'enquiry' },
    ),
    requestAtWithWeekday,
  ],
};

/** By the service type of a home-care request; every item reads the step record. */
export const HOMECARE_REQUEST_DETAIL_TEMPLATES: Readonly<Record<string, RequestDetailTemplate>> = {
  HCS: [
    {
      group: 'patDtl',
      label: 'MYSERVICEDTL#SUB#TITLE#PATIENTDETAILS',
      list: [
        { label: 'MYSERVICEDTL#ITEM#TITLE#PATIENTNAME', value: 'patientName' },
        { label: 'MYSERVICEDTL#ITEM#TITLE#UHID', value: 'patientUhid' },
      ],
    },
    {
      group: 'serviceDtl',
      label: 'MYSERVICEDTL#SUB#TITLE#SERVICEDETAILS',
      list: [
        { label: 'MYSERVICEDTL#ITEM#TITLE#SERVICEREQUIRED', value: 'serviceRequired' },
        { label: 'MYSERVICEDTL#ITEM#TITLE#REQUESTEDBY', value: 'requestedBy' },
        { label: 'MYSERVICEDTL#ITEM#TITLE#SERVICEREQDATE', value: 'serviceDate' },
        { label: 'MYSERVICEDTL#ITEM#TITLE#SERVICEREQTIME', value: 'serviceTime' },
      ],
    },
    {
      group: 'locationDtl',
      label: 'MYSERVICEDTL#SUB#TITLE#LOCATIONDETAILS',
      list: [
        { label: 'MYSERVICEDTL#ITEM#TITLE#ADDRESS', value: 'address' },
        { label: 'MYSERVICEDTL#ITEM#TITLE#ADDRESSLINE', value: 'addressLine' },
        { label: 'MYSERVICEDTL#ITEM#TITLE#CITY', value: 'city' },
        { label: 'MYSERVICEDTL#ITEM#TITLE#STATE', value: 'state' },
        { label: 'MYSERVICEDTL#ITEM#TITLE#PINCODE', value: 'pincode' },
      ],
    },
  ],
};
