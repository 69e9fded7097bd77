/** A number is typed with the zero that a call within the country begins with, or without it. */
export const withoutZero = (mobile: string | null | undefined) => mobile?.replace(/^0/, '');
