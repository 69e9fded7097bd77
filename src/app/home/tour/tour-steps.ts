import { MAIN_TABS } from '../../core/constants/main-tabs';
import type { DashboardConfig, DashboardElement } from '../../core/settings/config.types';
import { childrenOf } from '../dashboard/render/element-rules';

export interface TourStep {
  /** The element that carries it as its attribute "tourstep" is shown. */
  name: string;
  /** Label keys. */
  title?: string;
  content?: string;
}

const withInner = (elements: DashboardElement[]): DashboardElement[] =>
  elements.flatMap((element) => [element, ...withInner(childrenOf(element))]);

/** In the order of the configuration; a name that neither a card nor a shown tab has is passed over. */
export function tourStepsOf({ content, settings }: DashboardConfig): TourStep[] {
  const cards = withInner(content?.options ?? []).map(({ tourStep, stepConfig }) => ({
    name: tourStep,
    ...stepConfig,
  }));
  const tabs = MAIN_TABS.filter(({ enable }) => enable).map(({ tourConfig }) => ({
    name: tourConfig?.name,
    ...tourConfig?.stepConfig,
  }));
  return (settings?.tourSteps ?? []).flatMap((name) => {
    const step = [...cards, ...tabs].find((known) => known.name === name);
    return step ? { name, title: step.title, content: step.content } : [];
  });
}
