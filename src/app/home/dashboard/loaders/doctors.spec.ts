import { TestBed } from '@angular/core/testing';
import { ALL_ASKED_MS, showDashboard } from '../../../../testing/dashboard';
import { server } from '../../../../testing/server';
import type { DashboardCardSettings, DashboardElement } from '../../../core/settings/config.types';
import { SubSpecialities } from '../../../discovery/data/sub-specialities';

const RECENT = '/persons/getRecentPractitioners';
const visits = (count: number) => Array.from({ length: count }, (_, n) => ({ resourceId: `D${n}` }));
const header = { type: 'text', text: 'Again' };
const card = (config: DashboardCardSettings): DashboardElement => ({
  type: 'predefinedTemplate',
  header,
  config: { type: 'CONSULTAGAINAPPTS', ...config },
});

async function showHome(element: DashboardElement) {
  const home = await showDashboard({ signedIn: true, elements: [element] });
  await home.pass(ALL_ASKED_MS);
  const text = async () => {
    // The card is fetched on first use.
    await home.pass();
    await vi.dynamicImportSettled();
    await home.pass();
    return home.page.querySelector('app-consult-again-section')?.textContent.trim() ?? '';
  };
  return { ...home, text };
}

describe('the doctors seen before, on the home page', () => {
  it.each<[DashboardCardSettings, number, number, number]>([
    [{}, 3, 3, 0],
    [{ filters: [{ category: 'COUNT', count: 2 }] }, 3, 2, 0],
    [{ isSlider: true, sliderOptions: { cardsPerSlide: 2 } }, 3, 3, 2],
    [{ isSlider: true, sliderOptions: { disableSlideIfCount1: true } }, 1, 1, 0],
  ])('with %j, %i of them make %i cards on %i slides', async (settings, count, cards, slides) => {
    const { page, text } = await showHome(card(settings));
    expect(await server.answer(RECENT, visits(count))).toMatchObject({ isBackgroundProcess: true });
    expect(await text()).toContain('Again');
    expect(page.querySelectorAll('app-home-card-consult-again')).toHaveLength(cards);
    expect(page.querySelectorAll('.slides-track > *')).toHaveLength(slides);
  });

  it.each([
    [false, ''],
    [true, 'Again'],
  ])('without any, showNoData %s leaves "%s"', async (showNoData, left) => {
    const { text } = await showHome(card({ showNoData }));
    await server.answer(RECENT, []);
    expect(await text()).toBe(left && `${left}HOME#NOAPPT#ERROR`);
  });

  it.each([
    ['CARD', 'the usual card', true],
    ['NEWER', 'no card', false],
  ])('in the view "%s" show %s', async (viewType, _what, isDrawn) => {
    const { page, text } = await showHome(card({ viewType }));
    await server.answer(RECENT, visits(1));
    await text();
    const shown = page.querySelector('app-home-card-consult-again')!;
    expect([!!shown.querySelector('button'), getComputedStyle(shown).display]).toEqual([
      isDrawn,
      isDrawn ? 'block' : 'none',
    ]);
  });

  it('can be asked for again after a failure', async () => {
    const { page, text } = await showHome(card({ showNoData: true }));
    await server.fail(RECENT);
    expect(await text()).toContain('couldn');
    page.querySelector<HTMLElement>('app-consult-again-section ion-button')!.click();
    await server.answer(RECENT, visits(1));
    await text();
    expect(page.querySelectorAll('app-home-card-consult-again')).toHaveLength(1);
  });

  it('are not asked for where their card stands within another element', async () => {
    const { server: http } = await showHome({ type: 'container', subitems: [card({})] });
    expect(http.match(({ url }) => url.endsWith(RECENT))).toEqual([]);
  });
});

it('home keeps the names of the sub-specialities for the slot page', async () => {
  await showHome(card({}));
  await server.answer('/masters/listCodes', [{ code: 'DIAB' }, { code: 'BONE' }]);
  expect(TestBed.inject(SubSpecialities).of(['DIAB'])).toEqual([{ code: 'DIAB' }]);
});
