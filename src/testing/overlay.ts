/**
 * Lays something over the page that the app takes for an open sheet, question or loader. Without a namespace it stays
 * a plain element, also where another spec has fetched Ionic's own.
 */
export function showOverlay(tag: string, members: object = {}): Element {
  return document.body.appendChild(Object.assign(document.createElementNS(null, tag), members));
}
