import { TestBed } from '@angular/core/testing';
import { ALL_ASKED_MS, showDashboard } from '../../../../testing/dashboard';
import { server } from '../../../../testing/server';
import { UNFRIENDLY } from '../../../../testing/unfriendly';
import { LinkedPatients } from '../../../core/session/linked-patients';
import type { LinkedPatient } from '../../../core/session/session.types';
import type { DashboardCardSettings } from '../../../core/settings/config.types';
import { SignUpWelcome } from '../../../signin/auth/sign-up-welcome';
import { Sheets } from '../../../core/ui/sheets';
import { LinkStep } from '../../../family/data/link-step';
import { Dispatcher } from '../actions/dispatcher';

const SEARCH = '/getHisPatients';
const found = (patientUhid: string) => ({ patientUhid, patientName: `Name ${patientUhid}` });

async function showHome({ signedUp = false, family = [] as string[], card = {} as DashboardCardSettings } = {}) {
  const home = await showDashboard({
    signedIn: true,
    elements: [{ type: 'predefinedTemplate', config: { type: 'LINKPAT', label: 'Found', ...card } }],
    prepare: () => {
      if (signedUp) TestBed.inject(SignUpWelcome).prepare();
      vi.spyOn(TestBed.inject(LinkedPatients), 'getALlLinkedPatients').mockImplementation(() =>
        family.map((uhid) => ({ uhid }) as LinkedPatient),
      );
    },
  });
  await home.pass(ALL_ASKED_MS);
  /** Card and banner are fetched on first use. */
  const part = (selector: string) =>
    vi.waitFor(async () => {
      await home.pass();
      expect(home.page.querySelector(selector)).not.toBeNull();
      return home.page.querySelector<HTMLElement>(selector)!;
    });
  return { ...home, part };
}

describe('home after a sign-up', () => {
  it.each([
    { rows: [found('A')], family: [], route: '/to-link-patients' },
    { rows: [found('A')], family: ['A'], route: '/linked-patients' },
  ])('offers $route in its banner, which goes with the tap', async ({ rows, family, route }) => {
    const { page, part, pass, navigateForward } = await showHome({ signedUp: true, family });
    await server.answer(SEARCH, rows);
    expect(navigateForward).not.toHaveBeenCalled();
    (await part('app-sign-up-banner ion-button')).click();
    await pass();
    expect(navigateForward.mock.calls.map((call: unknown[]) => call[0])).toEqual([route]);
    expect(page.querySelector('app-sign-up-banner')).toBeNull();
  });

  it('leads a stranger to the registration, once', async () => {
    const { navigateForward } = await showHome({ signedUp: true });
    await server.answer(SEARCH, []);
    document.dispatchEvent(new Event('visibilitychange'));
    await server.answer('/getLinked', []);
    await server.answer(SEARCH, []);
    expect(navigateForward.mock.calls).toEqual([['/register-patient']]);
  });

  it('leads nobody there who has chosen something meanwhile', async () => {
    const { own, navigateForward } = await showHome({ signedUp: true });
    own(Dispatcher).navigate('AUTH');
    await server.answer(SEARCH, []);
    expect(navigateForward).not.toHaveBeenCalled();
  });

  it.each(UNFRIENDLY)('leads nobody there after $name, and asks again on return', async ({ give }) => {
    const { navigateForward, goTo } = await showHome({ signedUp: true });
    await give(SEARCH);
    expect(navigateForward).not.toHaveBeenCalled();
    await goTo('/app/account');
    await goTo('/app/home');
    await server.answer(SEARCH, []);
  });
});

describe('the card of patients to link', () => {
  it('links one at a time, who then leaves it', async () => {
    const family: string[] = [];
    const { part, pass } = await showHome({ family });
    await server.answer(SEARCH, [found('A'), found('B')]);
    vi.spyOn(TestBed.inject(Sheets), 'open').mockResolvedValue({ code: 'SON' });
    const link = vi.spyOn(TestBed.inject(LinkStep), 'link').mockImplementation(async () => !!family.push('A'));

    const card = await part('app-link-card');
    for (const button of card.querySelectorAll('ion-button')) button.click();
    await server.fail(SEARCH);
    await pass();
    expect(link.mock.calls).toEqual([[[{ ...found('A'), relation: { code: 'SON' } }]]]);
    expect([...card.querySelectorAll('.v-grow')].map((name) => name.textContent)).toEqual(['Name B']);
  });

  it('tells a failed search from an empty one, where it is to stay', async () => {
    const { part } = await showHome({ card: { showNoData: true } });
    await server.fail(SEARCH);
    (await part('app-link-card [role=alert] ion-button')).click();
    await server.answer(SEARCH, []);
    expect((await part('app-link-card app-empty-state[role=status]')).textContent).toContain('HOME#TOLINKPAT#ERROR');
  });
});
