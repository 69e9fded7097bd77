/** What the payment page's own elements receive; a page may lack any of them. */
export interface PageField {
  id: string;
  set: 'value' | 'textContent';
  text: string;
}

/** What the script tells as soon as something is sent from the page: the answer may take its time. */
export interface PageLeft {
  /** The address that it is sent to; empty when that isn't known. */
  leavesFor: string;
  /** The page can't hold it back any more, as after a look at what was typed. */
  isCertain: boolean;
}

/**
 * The script that fills a hosted payment page, gives it the app's colours, and tells when it is left (`PageLeft`). Every
 * text stands in it as an encoded literal, so no name or address can end its literal or add script.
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
  var leavesFor = '';
  function tell(isCertain) {
    var left = { leavesFor: leavesFor, isCertain: !!isCertain };
    (window.mobileApp || parent).postMessage({ detail: left }, location.origin);
  }
  window.addEventListener('submit', function (event) {
    var button = event.submitter;
    var action = (button && button.getAttribute('formaction')) || event.target.getAttribute('action') || '';
    leavesFor = new URL(action, location.href).href;
    tell();
    setTimeout(function () { if (event.defaultPrevented) leavesFor = ''; else tell(true); });
  }, true);
  window.addEventListener('beforeunload', tell);
})();`;
}

/** Signs that could end a script element, or a line in older engines, are encoded too. */
function literal(text: string): string {
  return JSON.stringify(text).replace(
    /[<>\u2028\u2029]/g,
    (sign) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );
}
