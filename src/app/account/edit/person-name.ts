import { withoutAccents } from '../../shared/inputs/kinds/typed-text';

const NOTHING = /(?!)/g;
const NOT_IN_NAMES: Readonly<Record<string, RegExp | undefined>> = {
  en: /[^A-Za-z ]/g,
  ar: /[^ \u0600-\u065F\u066A-\u06EF\u06FA-\u06FF]/g,
};

/**
 * What stays of a typed name: the letters of the app's language, and Latin words begin with a capital. The characters
 * of the saved name stay too, or the first key would take its hyphen, and all of a name in the other script.
 */
export function typedName(text: string, language: string, savedName: string): string {
  const unwanted = NOT_IN_NAMES[language] ?? NOTHING;
  const kept = text.replace(unwanted, (sign) =>
    savedName.includes(sign) ? sign : withoutAccents(sign).replace(unwanted, ''),
  );
  return /^[A-Za-z ]*$/.test(kept) ? kept.replace(/\b[a-z]/g, (initial) => initial.toUpperCase()) : kept;
}
