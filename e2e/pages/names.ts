import { FACILITIES } from '../../sandbox/data/facilities.ts';
import { CODE_LISTS } from '../../sandbox/data/masters.ts';
import { FACILITY_SERVICES, findPractitioner } from '../../sandbox/data/practitioners.ts';
import type { LocalizedText } from '../../src/app/core/master/master.types.ts';
import type { Language } from '../screen.ts';

export function clinicName(facilityId: string, language: Language = 'en'): string {
  return nameIn(FACILITIES.find((facility) => facility.facilityId === facilityId)?.facilityName, language);
}

export function specialityName(specialityId: string, language: Language = 'en'): string {
  const specialities = FACILITY_SERVICES.flatMap((entry) => entry.specialities ?? []);
  return nameIn(specialities.find((entry) => entry.specialityId === specialityId)?.specialityName, language);
}

export function doctorName(resourceId: string, language: Language = 'en'): string {
  return nameIn(findPractitioner(resourceId)?.resourceName, language);
}

export function specialityOf(resourceId: string): string {
  return findPractitioner(resourceId)?.specialityId ?? '';
}

export function relationName(code: string, language: Language = 'en'): string {
  const codes = CODE_LISTS.find(({ domain }) => domain === 'RELATIONSHIP_TYPE')?.codes;
  return nameIn(codes?.find((entry) => entry.code === code)?.value, language);
}

function nameIn(names: LocalizedText | undefined, language: Language): string {
  const name = names?.find(({ locale }) => locale === language)?.name;
  if (!name) throw new Error('The sandbox has no such record');
  return name;
}
