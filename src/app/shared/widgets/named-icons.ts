/** The server may name any icon, so they lie beside the app as files. */
export function fileOf(name: string): string {
  return `assets/named-icons/${encodeURIComponent(name)}.svg`;
}
