import type { Facility, FacilityProfile, LocalizedText, ProfileSection } from '../../core/master/master.types';

const SHOWN_SECTIONS = ['slideShow', 'text', 'detailedlist'];

/** The text of this language alone: no other stands in for it. */
export function textIn(language: string, list: LocalizedText | undefined, field = 'name'): string {
  const text = list?.find(({ locale }) => locale === language)?.[field];
  return typeof text === 'string' ? text : '';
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
