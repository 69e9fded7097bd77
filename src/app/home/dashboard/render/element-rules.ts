import type { DashboardElement } from '../../../core/settings/config.types';
import type { Loadable } from '../../../shared/widgets/load-state/load';
import type { DashboardState } from '../dashboard.state';

interface ElementRule {
  /** Its data is asked for. A card within another element is drawn, but most aren't filled there. */
  isOffered?: (home: DashboardState) => boolean;
  /** It is drawn. Most cards keep their place without data where the configuration has `showNoData`. */
  isShown: (home: DashboardState, element: DashboardElement, carePlans: Loadable) => unknown;
}

const isForFamily = (card: string) => (home: DashboardState) => home.isLoggedIn && home.hasCard(card);

/** Why an element shows: by its type, or by that of its card. What has no row always does. */
const RULES: Readonly<Partial<Record<string, ElementRule>>> = {
  tag: { isShown: (home, { checkVisibility, visiblity }) => !checkVisibility || home.isVisible(visiblity) },
  slides: { isShown: (home) => home.slides.length },
  onDemandTemplate: { isShown: (home) => home.onDemandAttributes },
  CONSULTAGAINAPPTS: {
    isOffered: isForFamily('CONSULTAGAINAPPTS'),
    isShown: (home, { config }) => home.recentlyConsultAppts.length || config?.showNoData,
  },
  AWAITINGLISTAPPTS: {
    isOffered: isForFamily('AWAITINGLISTAPPTS'),
    isShown: (home, { config }) =>
      isOffered('AWAITINGLISTAPPTS', home) && (home.actionsList.length || config?.showNoData),
  },
  CAREPLAN: {
    isOffered: (home) => home.isLoggedIn && home.enableCarePlan,
    isShown: (home, { config }, carePlans) =>
      home.careplans.length || config?.showNoData || carePlans.state() === 'failed',
  },
  LINKPAT: { isShown: (home, { config }) => home.toLinkPatients.length || config?.showNoData },
  HEALTHPACKAGES: { isShown: (home) => home.healthPackages.length },
  SOCIAL: { isOffered: (home) => home.hasCard('SOCIAL'), isShown: (home) => home.vidoeList.length },
  CLINICADDSERVICE: { isShown: (home) => home.isLoggedIn && home.enableClinicServices && home.isFirstScreenDrawn },
  DUREVIZPOINTS: { isShown: (home) => home.isLoggedIn && home.isFirstScreenDrawn },
};

export function isOffered(card: string, home: DashboardState): boolean {
  return RULES[card]?.isOffered?.(home) ?? true;
}

export function isShown(element: DashboardElement, home: DashboardState, carePlans: Loadable): boolean {
  const type = element.type === 'predefinedTemplate' ? element.config?.type : element.type;
  const rule = type && Object.hasOwn(RULES, type) && RULES[type];
  return !rule || !!rule.isShown(home, element, carePlans);
}

const GREYED_TYPES = ['card', 'container', 'list', 'list-item', 'row', 'col', 'button', 'item'];
const CONTROL_TYPES = ['slides', 'notifications', 'predefinedTemplate', 'button'];

/** Disabled together with all that it holds. A disabled tag only loses its own tap. */
export function isGreyed({ disabled, type = '' }: DashboardElement): boolean {
  return !!disabled && GREYED_TYPES.includes(type);
}

/** The element's children, before the display filter. */
export function childrenOf({ type, options, values, subitems }: DashboardElement): DashboardElement[] {
  const children = type === 'item' ? options : type === 'label' ? values : subitems;
  return Array.isArray(children) ? (children as DashboardElement[]) : [];
}

/** Label key of the heading among its children. */
export function headingOf(element: DashboardElement): string | undefined {
  return childrenOf(element).find(({ tag }) => /^h\d$/.test(tag ?? ''))?.value;
}

/** Label key of a card's heading: in its header, or its own. */
export function sectionHeading({ header, config }: DashboardElement): string | undefined {
  return header ? headingOf(header) : config?.label;
}

/** Something inside can be tapped by itself. */
export function holdsControls(element: DashboardElement): boolean {
  return childrenOf(element).some(
    (child) => child.click || child.accordian || CONTROL_TYPES.includes(child.type ?? '') || holdsControls(child),
  );
}

/** The value of one of the theme's colour names. */
export function colourOf(name: string | undefined): string | null {
  return name ? `var(--ion-color-${name})` : null;
}
