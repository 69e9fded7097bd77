import { environment } from '../../core/environment';

/** A picture of the place that stands after the first "=" of an address, or is all of it. */
export function staticMapUrl(location: string, key: string | undefined): string {
  const url = new URL(environment.STATIC_MAP_URL);
  const center = location.slice(location.indexOf('=') + 1);
  const params = { center, zoom: '14', size: '300x150', key: key ?? '' };
  for (const [name, value] of Object.entries(params)) url.searchParams.set(name, value);
  return url.href;
}
