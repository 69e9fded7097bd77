/**
 * A server's HTML as a whole document that keeps its own layout and styles, without anything that runs. For a frame,
 * and for the printer.
 */
export async function cleanDocument(html: string): Promise<string> {
  const { default: purify } = await import('dompurify');
  return purify.sanitize(html, {
    WHOLE_DOCUMENT: true,
    ADD_TAGS: ['head', 'style'],
    FORBID_TAGS: ['base', 'meta', 'form'],
  });
}
