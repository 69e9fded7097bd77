import type { Facility, FacilityProfile, LocalizedText, ProfileSection } from '../../core/master/master.types';
import { textOrFirst } from '../../core/translate/localized-text';

const SHOWN_SECTIONS = ['slideShow', 'text', 'detailedlist'];

/** A clinic without a name in this language has its other one, as everywhere else. */
export function textIn(language: string, list: LocalizedText | undefined, field = 'name'): string {
  return textOrFirst(list, language, field) ?? '';
}

/** The provider keeps this clinic off the lists, and offers no visits there. */
export function isUnlisted({ facilityControls }: Partial<Facility>): boolean {
  return !!facilityControls?.schedulingRules?.ziVidSettings?.hideFaciltyUnderContactUs;
}

/** Whether an entry in this language is shown: those in the patient's language, else those in the first one's. */
export function checkLanguage(locale: string, entries: { locale: string }[], currentlang: string): boolean {
  const isTranslated = entries.some((entry) => entry.locale === currentlang);
  return locale === (isTranslated ? currentlang : entries[0]?.locale);
}

export function shownSections(
  { profile = [] }: FacilityProfile,
  currentlang: string,
): { locale: string; section: ProfileSection }[] {
  return profile
    .filter(({ locale }) => checkLanguage(locale, profile, currentlang))
    .flatMap(({ locale, sections = [] }) => sections.map((section) => ({ locale, section })))
    .filter(({ section }) => SHOWN_SECTIONS.includes(section.sectionType ?? ''));
}
