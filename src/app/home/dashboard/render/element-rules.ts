import type { DashboardElement } from '../../../core/settings/config.types';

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
