export type ChooserView = 'UNSET' | 'CLINICLIST' | 'SPECPRACTTABS' | 'PRACTLIST' | 'PRACTFACLIST';
export type ChooserTab = 'speciality' | 'practitioner';

/** Label keys by view; the tabs have one each. */
const TITLES: Partial<Record<ChooserView | ChooserTab, string>> = {
  CLINICLIST: 'FINDDOCSPEC#HEADER#TITLE#SELECT#CLINIC',
  speciality: 'FINDDOCSPEC#HEADER#TITLE#SELECT#SPEC',
  practitioner: 'FINDDOCSPEC#HEADER#TITLE#SELECT#PRACT',
  PRACTLIST: 'FINDDOCSPEC#HEADER#TITLE#SELECT#PRACT',
  PRACTFACLIST: 'FINDDOCSPEC#HEADER#TITLE#SELECT#CLINIC',
};

export function titleOf(view: ChooserView, tab: ChooserTab): string | undefined {
  return TITLES[view === 'SPECPRACTTABS' ? tab : view];
}

export interface ChooserPlace {
  view: ChooserView;
  tab: ChooserTab;
  isVideo: boolean;
  /** The page beneath has sent the patient here: a package, or home care that begins with a doctor. */
  isAskedFor: boolean;
  /** The clinics of a doctor were opened from the doctors of a speciality. */
  fromPractList?: boolean;
}

/** "LEAVE": to the page beneath. "HOME": to the dashboard as the new root. */
export type BackStep = 'LEAVE' | 'HOME' | 'CLINICLIST' | 'PRACTLIST' | 'speciality';

export function stepBack({ view, tab, isVideo, isAskedFor, fromPractList }: ChooserPlace): BackStep {
  if (isAskedFor) return 'LEAVE';
  switch (view) {
    case 'SPECPRACTTABS':
      if (tab === 'practitioner') return 'speciality';
      return isVideo ? 'HOME' : 'CLINICLIST';
    case 'PRACTLIST':
      return 'CLINICLIST';
    case 'PRACTFACLIST':
      return fromPractList ? 'PRACTLIST' : 'CLINICLIST';
    default:
      return 'LEAVE';
  }
}
