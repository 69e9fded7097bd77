import type { Facility } from '../../src/app/core/master/master.types.ts';
import type { SandboxApi } from '../api.ts';
import { DOCTORS } from '../data/doctors.ts';
import { FACILITY_SERVICES } from '../data/practitioners.ts';
import {
  OPEN_FACILITIES,
  clinicsNearby,
  doctorsNearby,
  entryAt,
  namesIn,
  nextFreeTime,
  skillNames,
  type DoctorNearby,
} from '../rules/discovery.ts';
import { languageOf, type Language } from '../text.ts';

const SPECIALITIES = [
  ...new Map(
    FACILITY_SERVICES.flatMap(({ specialities = [] }) => specialities).map((one) => [one.specialityId, one]),
  ).values(),
].filter(({ specialityId }) => Object.values(DOCTORS).some(({ speciality }) => speciality === specialityId));
const FREQUENT = ['FAM', 'PAED', 'DENT', 'ORTH', 'GYN', 'ENT'];
/** Nobody has entered its name in other languages. */
const WITH_PLAIN_NAME = 'NUTR';

/** The search for doctors around a place. It sends the ids of clinics as numbers. */
export function discovery(api: SandboxApi): void {
  api.publicPlatform('/discovery/resolveterm', ({ body, language }) => {
    const wanted = String(body.text ?? '')
      .trim()
      .toLowerCase();
    if (!wanted) return {};
    const fits = (names: unknown) => namesIn(names).some((name) => name.toLowerCase().includes(wanted));
    const doctors = doctorsNearby(body);

    const matches = {
      vx_idx_speciality: SPECIALITIES.filter(
        ({ specialityId, specialityName }) =>
          fits(specialityName) && doctors.some(({ entry }) => entry.specialityId === specialityId),
      ).map(({ specialityId, specialityName }) => ({
        id: specialityId,
        name: nameIn('en', specialityName),
        specialityName: { names: specialityName },
      })),
      vx_idx_clinics: clinicsNearby(body)
        .filter(({ facilityName }) => fits(facilityName))
        .map(({ facilityId, facilityName }) => ({
          id: Number(facilityId),
          name: nameIn('en', facilityName),
          facilityName,
          facilityLogo: `/static/clinics/${facilityId}.svg`,
        })),
      vx_idx_skill: [...new Set(doctors.flatMap(({ skills }) => skills))]
        .filter((id) => fits(skillNames(id)))
        .map((id) => ({ id, name: nameIn(language, skillNames(id)) })),
      vx_idx_practitioner: doctors
        .filter(({ entry }) => fits(entry.resourceName))
        .map(({ resourceId, entry }) => ({
          id: resourceId,
          name: nameIn('en', entry.resourceName),
          resourceName: { names: entry.resourceName },
          photo_url: entry.resourceAvatarURL,
        })),
    };
    return Object.fromEntries(
      Object.entries(matches).flatMap(([index, found]) =>
        found.length ? [[index, found.slice(body.skip ?? 0, (body.skip ?? 0) + (body.limit ?? 20))]] : [],
      ),
    );
  });

  api.publicPlatform('/discovery/getpractitioners', ({ body }) => {
    const [skill, speciality, clinic] = [body.skill, body.speciality, body.clinic].map(namesIn);
    const isOneOf = (terms: string[], names: unknown) =>
      !terms.length || namesIn(names).some((name) => terms.includes(name));
    const isWanted = ({ facilityId, facilityName }: Facility) =>
      body.facilityId ? facilityId === String(body.facilityId) : isOneOf(clinic ?? [], facilityName);
    return doctorsNearby(body, isWanted)
      .filter(
        ({ entry, skills }) =>
          isOneOf(speciality ?? [], specialityOf(entry.specialityId)?.specialityName) &&
          (!skill?.length || skills.some((id) => isOneOf(skill, skillNames(id)))),
      )
      .slice(body.skip ?? 0, (body.skip ?? 0) + (body.limit ?? 20))
      .map((doctor) => searchResult(doctor, body.appointmentType));
  });

  api.publicPlatform('/discovery/getPractitionerDtls', ({ state, body, language }) => {
    const at = DOCTORS[body.practId]?.at ?? [];
    return OPEN_FACILITIES.filter(({ facilityId }) => at.includes(facilityId)).flatMap((facility) => {
      const { facilityId, facilityName, facilityAddress, facilityGeoLocation } = facility;
      const entry = entryAt(facilityId, body.practId);
      if (!entry) return [];
      const { resourceName, specialityId, schedulerControls, ...doctor } = entry;
      const speciality = specialityOf(specialityId)?.specialityName;
      return {
        ...doctor,
        facilityId: Number(facilityId),
        specialityId,
        resourceName: { names: resourceName },
        specialityDesc: { names: speciality },
        speciality_long_desc: nameIn('en', speciality),
        schedulerControls: { locationCharges: [{ charges: schedulerControls?.['charge'] }], ...schedulerControls },
        facilityLocalNames: { names: facilityName },
        facilityAddress: { address: facilityAddress },
        facilityLocation: facilityGeoLocation,
        type: schedulerControls?.consultType === 'VIDEO' ? 'VIDEO' : 'HOSPITAL',
        time: nextFreeTime(state, facilityId, body.practId, languageOf(language)),
      };
    });
  });

  api.publicPlatform('/discovery/getSpecialities', ({ body }) =>
    SPECIALITIES.filter(({ specialityId }) => !body.getFrequentSpeciality || FREQUENT.includes(specialityId)).map(
      ({ specialityName, ...speciality }) => ({
        ...speciality,
        long_desc: nameIn('en', specialityName),
        ...(speciality.specialityId !== WITH_PLAIN_NAME && { local_names: { names: specialityName } }),
      }),
    ),
  );
}

function searchResult({ resourceId, entry, clinics, skills }: DoctorNearby, appointmentType: string) {
  const { schedulerControls: controls } = entry;
  const speciality = specialityOf(entry.specialityId)?.specialityName;
  const fee =
    appointmentType === 'VIDEO'
      ? controls?.['videoConsultCharge']
      : (controls?.['discountCharge'] ?? controls?.['charge']);
  return {
    id: resourceId,
    name: nameIn('en', entry.resourceName),
    resourceName: { names: entry.resourceName },
    resourceAvatarURL: entry.resourceAvatarURL,
    specialities: [{ id: entry.specialityId, name: nameIn('en', speciality), specialityName: { names: speciality } }],
    skills: skills.map((id) => ({ id, name: nameIn('en', skillNames(id)), skillName: { names: skillNames(id) } })),
    clinics: clinics.map(({ facilityName }) => ({ name: nameIn('en', facilityName), facilityName })),
    working_days: controls?.['daysAvailable'],
    fees: [{ charges: fee }],
  };
}

function specialityOf(id: string) {
  return SPECIALITIES.find(({ specialityId }) => specialityId === id);
}

function nameIn(language: Language, names: { locale: string; name?: string }[] = []): string {
  return names.find(({ locale }) => locale === language)?.name ?? '';
}
