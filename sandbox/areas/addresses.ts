import { notFound, type SandboxApi } from '../api.ts';
import type { Account } from '../data/accounts.ts';
import { statePart } from '../state.ts';
import type { Language, Text } from '../text.ts';

interface StoredAddress {
  keySeq: number;
  personId: string;
  /** As it was sent; the demo's own are there in both languages. */
  address: string | Text;
  doorNo: string | Text;
  [field: string]: unknown;
}

const saved = statePart<StoredAddress[]>(() => [
  {
    keySeq: 1,
    personId: 'P1001',
    geoCoordinates: { lat: 24.7136, lng: 46.6753 },
    title: 'HOME',
    address: { en: 'Palm Gate Road, Al Nakheel, Riyadh', ar: 'طريق بوابة النخيل، النخيل، الرياض' },
    doorNo: { en: 'Villa 12', ar: 'فيلا 12' },
    effStatus: 'E',
  },
]);

/** Where a nurse has been before. */
const EARLIER: Record<string, { address: Text; lat: string; long: string }[] | undefined> = {
  P1001: [
    {
      address: { en: 'Cedar Street, Al Arz, Riyadh', ar: 'شارع الأرز، الأرز، الرياض' },
      lat: '24.6877',
      long: '46.7219',
    },
  ],
};

const ADDRESS = { en: 'Address', ar: 'العنوان' };

/** The places of home visits: those that a person has saved, and those of earlier orders. */
export function addresses(api: SandboxApi): void {
  api.platform('/homeCare/listAddress', ({ account, language }) =>
    (EARLIER[account.personId] ?? []).map((place) => ({ ...place, address: place.address[language] })),
  );

  api.platform('/patients/listingPatientaddress', ({ state, account, language }) =>
    of(account, saved(state)).map((address) => ({
      ...address,
      address: textIn(language, address.address),
      doorNo: textIn(language, address.doorNo),
    })),
  );

  api.platform('/patients/insertPatientaddress', ({ state, body, account }) => {
    const keySeq = state.nextNumber();
    saved(state).push({ ...body, keySeq, personId: account.personId });
    return { keySeq };
  });

  api.platform('/patients/updatePatientaddress', ({ state, body, account }) => {
    const address = of(account, saved(state)).find(({ keySeq }) => keySeq === Number(body.keySeq));
    if (!address) throw notFound(ADDRESS);
    if (body.effStatus === 'D') saved(state).splice(saved(state).indexOf(address), 1);
    else Object.assign(address, body, { keySeq: address.keySeq, personId: account.personId });
    return { keySeq: address.keySeq };
  });
}

function of({ personId }: Account, all: StoredAddress[]): StoredAddress[] {
  return all.filter((address) => address.personId === personId);
}

function textIn(language: Language, text: string | Text): string {
  return typeof text === 'string' ? text : text[language];
}
