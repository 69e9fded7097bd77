import { escapeHtml } from '../util/escape-html';

export type ClickAction = 'TERMS' | 'PRIVACY' | 'REFERRAL' | 'TELETERMS' | 'LINKINSURANCE' | 'LINKPAT';

/** A pair of markers makes the text between them a link. */
const MARKERS: readonly [marker: string, linkClass: string, action: ClickAction][] = [
  ['%tc%', 'terms-link', 'TERMS'],
  ['%pp%', 'terms-link', 'PRIVACY'],
  ['%rc%', 'terms-link', 'REFERRAL'],
  ['%tt%', 'terms-link', 'TELETERMS'],
  ['%ins%', 'ins-link', 'LINKINSURANCE'],
  ['%call%', 'call-link', 'LINKPAT'],
];

/** Markup in which only the links are elements: every character of the label itself shows as it is. */
export function termsLinks(text: string): string {
  return MARKERS.reduce(
    (markup, [marker, linkClass, action]) =>
      markup.replace(
        new RegExp(`${marker}(.*)${marker}`),
        (_stretch, content: string) =>
          `<span class="${linkClass}" role="link" tabindex="0" clickaction="${action}">${content}</span>`,
      ),
    escapeHtml(text),
  );
}

/**
 * What the tapped link asks for, and the event goes no further; nothing when no link was tapped.
 * The screen listens for "click" and, for the keyboard, "keydown.enter".
 */
export function takeClickAction(event: Event): ClickAction | undefined {
  const link = event.target instanceof Element ? event.target.closest('[clickaction]') : null;
  if (!link) return undefined;
  event.stopPropagation();
  event.preventDefault();
  return link.getAttribute('clickaction') as ClickAction;
}
