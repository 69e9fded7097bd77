/**
 * Puts values in the place of names, all in one pass: what a value holds is never taken for a name, and a name that is
 * part of a longer one leaves that whole. A name without a value stays.
 */
export function substitute(
  text: string,
  names: readonly string[],
  valueOf: (name: string) => string | undefined,
): string {
  const known = names.filter(Boolean).sort((a, b) => b.length - a.length);
  if (!known.length) return text;
  const pattern = known.map((name) => name.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')).join('|');
  return text.replace(new RegExp(pattern, 'g'), (name) => valueOf(name) ?? name);
}
