/**
 * The address when it has one of these protocols, else null. Addresses come from servers and links: anything else, a
 * script above all, must not open.
 */
export function safeAddress(address: string, protocols: readonly string[] = ['http:', 'https:']): URL | null {
  try {
    const url = new URL(address, location.origin);
    return address && protocols.includes(url.protocol) ? url : null;
  } catch {
    return null;
  }
}
