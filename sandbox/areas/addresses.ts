import { notFound, type SandboxApi } from '../api.ts';
import type { Account } from '../data/accounts.ts';
import { HOME_DOOR, HOME_STREET } from '../data/home-care/visits.ts';
import { earlierPlaces } from '../rules/earlier-places.ts';
import { statePart } from '../state.ts';
import { textIn, type Text } from '../text.ts';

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
    address: HOME_STREET,
    doorNo: HOME_DOOR,
    effStatus: 'E',
  },
]);

const ADDRESS = { en: 'Address', ar: 'العنوان' };

/** The places of home visits: those that a person has saved, and those of earlier orders. */
export function addresses(api: SandboxApi): void {
  api.platform('/homeCare/listAddress', ({ state, account, language }) => earlierPlaces(state, account, language));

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
