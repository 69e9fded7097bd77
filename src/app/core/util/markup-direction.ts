/** Such a text keeps its order in the Arabic app; one with Arabic in it follows the page's. */
export function isLatinAlone(text: string): boolean {
  return /\p{Script=Latin}/u.test(text) && !/\p{Script=Arabic}/u.test(text);
}

/**
 * For `dir`: a server's HTML in Latin letters alone keeps its order in the Arabic app, where "1. Call 997!" would read
 * "!Call 997 .1". Null: the page's own.
 */
export function markupDirection(html: string | null | undefined): 'ltr' | null {
  // Its tags are in Latin letters, and entities may stand for Arabic ones.
  const text = new DOMParser().parseFromString(html ?? '', 'text/html').body.textContent;
  return isLatinAlone(text) ? 'ltr' : null;
}
