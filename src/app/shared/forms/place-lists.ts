import type { CityDetail } from '../../core/requests/registration-masters.types';

/** A town with its full name: "town,city,state". */
export type Place = CityDetail & { desc: string };

/** Codes; what isn't chosen is empty. */
export interface ChosenPlace {
  state?: string | null;
  city?: string | null;
  town?: string | null;
}

export type PlaceLists = Record<keyof ChosenPlace, Place[]>;

/** How the three choosers read their rows. */
export const PLACE_OPTIONS = {
  state: { name: 'stateDesc', value: 'stateCode', choose: 'stateDesc' },
  city: { name: 'cityDesc', value: 'cityCode', choose: 'cityDesc', filterkey: 'stateCode' },
  town: { name: 'townDesc', value: 'townCode', choose: 'desc' },
} as const;

export function toPlaces(rows: readonly CityDetail[]): Place[] {
  return rows.map((row) => ({ ...row, desc: [row.townDesc, row.cityDesc, row.stateDesc].filter(Boolean).join(',') }));
}

/** All states, the cities of the chosen state, the towns of the chosen city. */
export function placeLists(places: readonly Place[], { state, city }: ChosenPlace = {}): PlaceLists {
  return {
    state: firstOfEach(places, 'stateCode'),
    city: firstOfEach(places, 'cityCode').filter((place) => !state || place.stateCode === state),
    town: places.filter((place) => !city || place.cityCode === city),
  };
}

/** What a choice says about the levels above it: a town names its city and state, a city its state. */
export function placesAbove(places: readonly Place[], level: keyof ChosenPlace, code: unknown): ChosenPlace {
  const place = code ? places.find((one) => one[PLACE_OPTIONS[level].value] === code) : undefined;
  if (!place || level === 'state') return {};
  return level === 'city' ? { state: place.stateCode } : { state: place.stateCode, city: place.cityCode };
}

function firstOfEach(places: readonly Place[], field: 'stateCode' | 'cityCode'): Place[] {
  const first = new Map<string, Place>();
  for (const place of places) if (!first.has(place[field])) first.set(place[field], place);
  return [...first.values()];
}
