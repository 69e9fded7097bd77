import { Refusal } from '../api.ts';
import { countries } from '../data/countries.ts';

/** What the sandbox keeps of a registration form's request. */
interface Registration {
  firstName?: string;
  secondName?: string | null;
  familyName?: string;
  gender?: string;
  relationshipType: string;
  altIds?: { altIdType: string; altId: string | null }[];
  /** Three letters. */
  nationality?: string;
  occupation?: string;
  maritalStatus?: string;
  religion?: string;
}

const INCOMPLETE = new Refusal(400, 'INCOMPLETE', {
  en: 'First name, last name and gender are required.',
  ar: 'الاسم الأول واسم العائلة والجنس مطلوبة.',
});

export function readRegistration(body: Registration) {
  const { firstName, familyName, gender, altIds = [] } = body;
  if (!firstName || !familyName || (gender !== 'M' && gender !== 'F')) throw INCOMPLETE;
  const name = `${firstName.trim()} ${familyName.trim()}`;
  const numbers = altIds.filter(({ altIdType }) => altIdType !== 'ALT2' && altIdType !== 'ALT3');
  const numberLike = (form: RegExp) => numbers.find(({ altId }) => form.test(altId ?? ''))?.altId ?? undefined;
  return {
    name: { en: name, ar: name },
    secondName: body.secondName || undefined,
    gender: gender === 'M' ? ('M' as const) : ('F' as const),
    relationshiptype: body.relationshipType,
    national_id: numberLike(/^1/),
    iqama_id: numberLike(/^2/),
    borderNumber: numberLike(/^[3-9]/),
    passport: altIds.find(({ altIdType }) => altIdType === 'ALT2')?.altId || undefined,
    nationality: countries('en').find(({ code }) => code === body.nationality)?.countryCode,
    occupation: body.occupation || undefined,
    maritalStatus: body.maritalStatus || undefined,
    religion: body.religion || undefined,
  };
}

/** "YYYY-MM-DD", from that or from "DD/MM/YYYY". */
export function isoDate(date: string | undefined): string | undefined {
  return date?.split('/').reverse().join('-');
}
