/** What the payment page's own elements receive; a page may lack any of them. */
export interface PageField {
  id: string;
  set: 'value' | 'textContent';
  text: string;
}

/**
 * The script that fills a hosted payment page and gives it the app's colours. Every text stands in it as an encoded
 * literal, so no name or address can end its literal or add script.
 */
export function fillScript(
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
