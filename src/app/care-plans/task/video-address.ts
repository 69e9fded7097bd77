export interface VideoSite {
  /** Its domain, and that of its short links; either may be empty. */
  domains: string[];
  /** What stands before "/embed/". */
  embedBase: string;
}

/** Where the player of a public video can be framed. Undefined for a link to any other site. */
export function videoAddress(link: string | undefined, { domains, embedBase }: VideoSite): string | undefined {
  const hosts = domains.filter(Boolean).map((domain) => domain.replace(/[^\w-]/g, '\\$&'));
  if (!link || !hosts.length) return undefined;
  // Only signs that an id may have: the rest of the link must not lead anywhere else.
  const [, watched, short] =
    new RegExp(`(?:${hosts.join('|')})/(?:watch/?\\?(?:[^\\s#]*&)?v=([\\w-]+)|(?!watch\\b)([\\w-]+))`, 'i').exec(
      link,
    ) ?? [];
  const id = watched ?? short;
  return id && `${embedBase}/embed/${id}`;
}
