/** The id in a text such as "D1#Dr. Reem Al-Zahrani". Some records bring the id alone. */
export function idIn(joined: string | null | undefined): string {
  return (joined ?? '').split('#')[0];
}

export function nameIn(joined: string | null | undefined): string {
  return joined?.includes('#') ? joined.slice(joined.indexOf('#') + 1) : '';
}

/** "#" alone names nobody. */
export function namesSomebody(joined: string | undefined): joined is string {
  return !!joined && joined !== '#';
}
