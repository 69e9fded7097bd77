import type { ListedSpeciality } from '../chooser.types';

/** The picture of general medicine. */
const DEFAULT_ICON = '7';

export function specialityIcon({ icon }: Pick<ListedSpeciality, 'icon'>): string {
  return `./assets/icon/speciality/${encodeURIComponent(icon || DEFAULT_ICON)}.svg`;
}
