import type { CityDetail } from '../../core/requests/registration-masters.types';
import { firstOfEach } from '../../core/util/groups';
import { findSpec } from './form-builder.service';
import type { FormDefinition } from './form-definition';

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
    state: firstOfEach(places, ({ stateCode }) => stateCode),
    city: firstOfEach(places, ({ cityCode }) => cityCode).filter((place) => !state || place.stateCode === state),
    town: places.filter((place) => !city || place.cityCode === city),
  };
}

/** Gives a form's three choosers all that there is. */
export function fillPlaces(definition: FormDefinition, rows: readonly CityDetail[]): void {
  for (const [name, selectList] of Object.entries(placeLists(toPlaces(rows)))) {
    Object.assign(findSpec(definition, name) ?? {}, { selectList });
  }
}

/** The choice after one level has changed: a town names its city and state, and what lies elsewhere is cleared. */
export function fitPlace(places: readonly Place[], chosen: ChosenPlace, changed: keyof ChosenPlace): ChosenPlace {
  const town = places.find(({ townCode }) => townCode === chosen.town);
  const city = places.find(({ cityCode }) => cityCode === chosen.city);
  if (!chosen[changed]) return chosen;
  if (changed === 'town') return town ? { ...chosen, state: town.stateCode, city: town.cityCode } : chosen;
  if (changed === 'city') {
    const state = city?.stateCode ?? chosen.state;
    return { ...chosen, state, town: town?.cityCode === chosen.city ? chosen.town : '' };
  }
  const within = (place: Place | undefined, code: ChosenPlace['city']) =>
    place?.stateCode === chosen.state ? code : '';
  return { ...chosen, city: within(city, chosen.city), town: within(town, chosen.town) };
}
