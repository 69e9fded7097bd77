import { whole, type SandboxApi } from '../api.ts';
import { masterData } from '../data/master-data.ts';
import { CODE_LISTS, DOMAIN_CODES } from '../data/masters.ts';
import { FACILITY_SERVICES } from '../data/practitioners.ts';

/** Master data and what else the provider publishes. */
export function content(api: SandboxApi): void {
  api.publicPlatform('/content/updateCheck', ({ state, body, origin }) => {
    const versions: { type: string; version: string }[] = body.versions ?? [];
    return whole(masterData(state, origin, Object.fromEntries(versions.map(({ type, version }) => [type, version]))));
  });

  api.publicPlatform(
    '/masters/listCodes',
    ({ body }) => CODE_LISTS.find(({ domain }) => domain === body.domain)?.codes ?? [],
  );

  // A bare list; rows with a facility count there only.
  api.platform('/catalogs/getDomainCodes', ({ body }) =>
    whole(
      (DOMAIN_CODES[body.domain] ?? [])
        .filter(({ at }) => !at || at === body.facilityId)
        .map(({ code }) => code)
        .filter((code) =>
          JSON.stringify(code)
            .replace(/"\w+":/g, '')
            .toLowerCase()
            .includes(String(body.searchStr ?? '').toLowerCase()),
        ),
    ),
  );

  // At each clinic those doctors with whom the account has had appointments.
  api.platform('/content/practitionersforfacility', ({ state, account, body }) => {
    const wanted: string[] = body.facilityId ?? [];
    const own = state.appointments.filter(
      ({ personId, status }) => personId === account.personId && status !== 'CANCELLED',
    );
    return {
      facilities: FACILITY_SERVICES.filter(({ facilityId }) => wanted.includes(facilityId)).map((entry) => ({
        ...entry,
        practitioners: entry.practitioners?.filter(({ resourceId }) =>
          own.some((visit) => visit.resourceId === resourceId && visit.facilityId === entry.facilityId),
        ),
      })),
    };
  });
}
