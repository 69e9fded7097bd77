const MAX_LENGTH = 120;

/** One plain file name from a text that may come from a server: no folders, nothing that a file system reads as a sign. */
export function plainFileName(name: string, fallback = 'document.pdf'): string {
  const plain = name
    // eslint-disable-next-line no-control-regex
    .replace(/[\u0000-\u001f\u007f\u202a-\u202e\u2066-\u2069/\\:*?"<>|]+/g, '_')
    .replace(/^[.\s_]+|[.\s]+$/g, '');
  if (plain.length <= MAX_LENGTH) return plain || fallback;
  const ending = /\.\w{1,5}$/.exec(plain)?.[0] ?? '';
  return plain.slice(0, MAX_LENGTH - ending.length) + ending;
}
