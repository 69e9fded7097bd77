import type { Practitioner } from '../../core/master/master.types';

/** What a server is told of a doctor's speciality; one found by the search has it in every language, and this in one. */
export function specialityNameOf(doctor?: Practitioner | null): unknown {
  const description = doctor?.specialityDesc;
  return typeof description === 'object' ? doctor?.['speciality_long_desc'] : description;
}
