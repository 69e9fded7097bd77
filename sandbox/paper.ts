import { escape } from './page.ts';
import type { Language } from './text.ts';

const STYLE = `
  body { margin: 0; padding: 24px; font: 15px/1.6 Tajawal, 'Open Sans', Arial, sans-serif; color: #1d2b36; }
  @media screen { body { min-height: 100vh; } }
  h1 { margin: 0 0 4px; font-size: 21px; color: #8a1f4b; }
  .patient { margin: 0 0 20px; padding-bottom: 12px; border-bottom: 2px solid #8a1f4b; color: #56636d; }
  table { width: 100%; border-collapse: collapse; }
  td, th { padding: 8px 6px; border-bottom: 1px solid #d9dfe4; text-align: start; }
  td:last-child, th:last-child { text-align: end; white-space: nowrap; }
  tfoot td { border: 0; font-weight: 700; }`;

/**
 * What the hospital prints: a document with its own layout, which opens the print dialog when its script may run.
 * The facts tell whose it is, and of which day.
 */
export function paper(language: Language, title: string, facts: string[], content: string): string {
  const patient = facts.join(language === 'ar' ? '، ' : ', ');
  return `<!doctype html>
<html lang="${language}" dir="${language === 'ar' ? 'rtl' : 'ltr'}">
<head><meta charset="utf-8"><title>${escape(title)}</title><style>${STYLE}</style><script>window.print()</script></head>
<body onload="window.print()"><h1>${escape(title)}</h1><p class="patient">${escape(patient)}</p>${content}</body></html>`;
}

/** "YYYY-MM-DD HH:mm" */
export const dayIn = (language: Language, at: string) =>
  new Date(at.slice(0, 10)).toLocaleDateString(language === 'ar' ? 'ar-u-nu-arab' : 'en-GB', {
    day: 'numeric',
    month: 'short',
    year: 'numeric',
    timeZone: 'UTC',
  });

export const paragraphs = (texts: string[]) => texts.map((text) => `<p>${escape(text)}</p>`).join('');

export function table(head: string[], rows: string[][], foot: string[][] = []): string {
  const line = (cells: string[], tag: 'td' | 'th') =>
    `<tr>${cells.map((cell) => `<${tag}>${escape(cell)}</${tag}>`).join('')}</tr>`;
  const lines = (list: string[][]) => list.map((cells) => line(cells, 'td')).join('');
  return `<table><thead>${line(head, 'th')}</thead><tbody>${lines(rows)}</tbody><tfoot>${lines(foot)}</tfoot></table>`;
}
