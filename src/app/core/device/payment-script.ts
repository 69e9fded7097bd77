/** What the payment page's own elements receive; a page may lack any of them. */
export interface PageField {
  id: string;
  set: 'value' | 'textContent';
  text: string;
}

/**
 * The script that fills a hosted payment page and gives it the app's colours. Every text stands in it as an encoded
 * literal, so no name or address can end its literal or add script.
 *
 * The window may have moved on to a bank's page before the script arrives, so it acts only in a page of `origin`. No
 * page can forge `location.origin`, and the script calls nothing that a page could listen to before it has looked.
 */
export function fillScript(
  origin: string,
  fields: readonly PageField[],
  theme: readonly (readonly [name: string, value: string])[],
): string {
  const fill = fields.map(
    ({ id, set, text }) =>
      `element = document.getElementById(${literal(id)}); if (element) element.${set} = ${literal(text)};`,
  );
  const paint = theme.map(
    ([name, value]) => `document.documentElement.style.setProperty(${literal(name)}, ${literal(value)});`,
  );
  return `(function () {
  if (location.origin !== ${literal(origin)}) return;
  var element;
  try { ${fill.join('\n')} } catch (failure) {}
  try { ${paint.join('\n')} } catch (failure) {}
})();`;
}

/** Signs that could end a script element, or a line in older engines, are encoded too. */
function literal(text: string): string {
  return JSON.stringify(text).replace(
    /[<>\u2028\u2029]/g,
    (sign) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );
}
