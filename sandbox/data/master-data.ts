import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';

import type { MasterDataEntry } from '../../src/app/core/master/master.types.ts';
import { merge } from '../merge.ts';
import type { SandboxState } from '../state.ts';
import { ONE_TIME_CODE } from './accounts.ts';
import { FACILITY_PROFILES } from './clinic-profiles.ts';
import { DASHBOARD, QUICK_ACTIONS } from './dashboard.ts';
import { DEMO_ACCOUNT, DEMO_PASSWORD } from './demo-account.ts';
import { facilitiesNow } from './facilities.ts';
import { CODE_LISTS, DIRECTIVES } from './masters.ts';
import { FACILITY_SERVICES, PRACTITIONER_PROFILES } from './practitioners.ts';

type Body = Record<string, unknown>;

const BODIES: Record<string, Body> = {
  masters: { list: CODE_LISTS },
  get facilities() {
    return { facilities: facilitiesNow() };
  },
  facilityServices: { facilities: FACILITY_SERVICES },
  // Some servers send ids as numbers.
  facilityProfiles: { profiles: FACILITY_PROFILES.map((one) => ({ ...one, facilityId: Number(one.facilityId) })) },
  practitionerProfiles: { profiles: PRACTITIONER_PROFILES },
  directives: { userDefined: DIRECTIVES },
  labels: labels(DEMO_ACCOUNT.pin),
  dashboard: { ...DASHBOARD },
  quickactionconfig: { ...QUICK_ACTIONS },
};

/** The hints name the password that the sign-in asks for, and what a new one looks like. */
const EXTERNAL_LABELS = labels(DEMO_PASSWORD, {
  en: {
    'EDITPIN#FORM#LABEL#NEW_PWD#MSG': 'A strong one has 8 or more characters, with capitals, small letters and digits.',
  },
  ar: {
    'EDITPIN#FORM#LABEL#NEW_PWD#MSG': 'كلمة المرور القوية من ٨ خانات أو أكثر، وفيها أحرف لاتينية كبيرة وصغيرة وأرقام.',
  },
});

/** Every type in the order in which the app takes it; the body is left out of those that the app already holds. */
export function masterData(state: SandboxState, origin: string, held: Record<string, string>): MasterDataEntry[] {
  const bodies: Record<string, Body> = {
    configuration: withOrigin(state.configuration, origin),
    ...BODIES,
    ...(state.configuration.features?.externalInterface ? { labels: EXTERNAL_LABELS } : {}),
    fbcredentials: { repoUrl: `${origin}/r/` },
  };
  return Object.entries(merge(bodies, state.masterData)).map(([type, body]) => {
    const version = createHash('sha1').update(JSON.stringify(body)).digest('hex').slice(0, 10);
    const header = { type, version };
    return held[type] === version ? { header } : { header, body: body as Body };
  });
}

function labels(password: string, reworded: Record<string, Record<string, string>> = {}): Body {
  const table = (locale: string) => ({ ...labelTable(locale, password), ...reworded[locale] });
  return { localization: ['en', 'ar'].map((locale) => ({ locale, labels: table(locale) })) };
}

function labelTable(locale: string, password: string): Record<string, string> {
  const table = readFileSync(new URL(`labels/${locale}.json`, import.meta.url), 'utf8');
  return JSON.parse(
    table
      .replace('%demoMobile%', DEMO_ACCOUNT.mobile)
      .replace('%demoPin%', password)
      .replace('%demoCode%', ONE_TIME_CODE),
  );
}

/** Web addresses in the configuration are whole ones: the app compares them with those of loaded pages. */
function withOrigin(body: unknown, origin: string): Body {
  return JSON.parse(JSON.stringify(body), (_key, value) =>
    typeof value === 'string' && /^\/(payment|static)\//.test(value) ? origin + value : value,
  );
}
