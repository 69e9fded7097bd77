import type { Account } from '../data/accounts.ts';
import { statePart, type SandboxState } from '../state.ts';
import { textIn, type Language, type Text } from '../text.ts';

interface VisitedPlace {
  personId: string;
  /** As it was sent; the demo's own is there in both languages. */
  address: string | Text;
  lat: string;
  long: string;
}

const visited = statePart<VisitedPlace[]>(() => [
  {
    personId: 'P1001',
    address: { en: 'Cedar Street, Al Arz, Riyadh', ar: 'شارع الأرز، الأرز، الرياض' },
    lat: '24.6877',
    long: '46.7219',
  },
]);

/** Where a nurse has been before, each place once. */
export function earlierPlaces(state: SandboxState, { personId }: Account, language: Language) {
  return visited(state)
    .filter((place) => place.personId === personId)
    .map(({ address, lat, long }) => ({ address: textIn(language, address), lat, long }));
}

export function keepPlace(state: SandboxState, account: Account, location: unknown): void {
  const { address = '', lat, lng } = (location ?? {}) as { address?: string; lat?: unknown; lng?: unknown };
  const place = { personId: account.personId, address: address.trim(), lat: String(lat), long: String(lng) };
  const isKnown = earlierPlaces(state, account, state.language).some((earlier) => earlier.address === place.address);
  if (place.address && !isKnown) visited(state).push(place);
}
