import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { sampleInsuranceRoutes } from './sample-insurance.routes';

const ROOT = '/app/my-insurance';

describe('the sample insurance screens', () => {
  async function open(path: string) {
    TestBed.configureTestingModule({
      providers: [provideMemoryStore(), provideRouter([{ path: ROOT.slice(1), children: sampleInsuranceRoutes }])],
    });
    const harness = await RouterTestingHarness.create(ROOT + path);
    const all = (selector: string) => [...harness.routeNativeElement!.querySelectorAll<HTMLElement>(selector)];
    const redraw = async () => {
      await vi.dynamicImportSettled();
      await harness.fixture.whenStable();
      harness.detectChanges();
    };
    return {
      all,
      redraw,
      texts: (selector: string) => all(selector).map((element) => element.textContent.trim()),
      click: (selector: string, index = 0) => (all(selector)[index].click(), redraw()),
    };
  }

  it('shows expired policies only on request', async () => {
    const { all, texts, redraw } = await open('');
    expect(texts('app-status-badge')).toEqual(['Active']);
    all('ion-toggle')[0].dispatchEvent(new CustomEvent('ionChange', { detail: { checked: true } }));
    await redraw();
    expect(texts('app-status-badge')).toEqual(['Active', 'Expired']);
  });

  it("opens one of a plan's sections at a time", async () => {
    const { texts, click } = await open('/plan-details');
    const opened = [texts('[aria-expanded=true]')];
    for (const index of [0, 2, 2]) {
      await click('[aria-expanded]', index);
      opened.push(texts('[aria-expanded=true]'));
    }
    expect(opened).toEqual([[], ['Policy benefits'], ['Covered members'], []]);
  });

  it.each([
    {
      tab: 0,
      foot: ['New Eligibility Request'],
      opening: 3,
      address: 'type=not-eligible;page=eligibility',
      headings: ['Eligibility request', 'Request details', 'Rejection Reason'],
    },
    {
      tab: 1,
      foot: [],
      opening: 1,
      address: 'type=approved;page=pre-authorization',
      headings: ['Pre-Authorization', 'Plan details', 'Summary of changes'],
    },
    {
      tab: 2,
      foot: ['New Claim Request'],
      opening: 1,
      address: 'type=paid;page=claims',
      headings: ['Claims', 'Plan details', 'Attachement', 'Summary of changes', 'Claim status history'],
    },
  ])('leads from a request to $address', async ({ tab, foot, opening, address, headings }) => {
    const { all, texts, click } = await open('/my-request-insurance');
    await click('[role=tab]', tab);
    expect([texts('ion-button'), all('article button').length]).toEqual([foot, opening]);
    await click('article button', opening - 1);
    expect(TestBed.inject(Router).url).toBe(`${ROOT}/eligibility-request-list;${address}`);
    expect(texts('h1, h2')).toEqual(headings);
  });

  it.each([
    [';page=claims;type=review', 'Claims'],
    [';page=claims', 'Claims'],
    [';page=constructor;type=paid', ''],
  ])('has no details for %s', async (params, title) => {
    const { texts } = await open(`/eligibility-request-list${params}`);
    expect(texts('h1, h2, dl')).toEqual([title]);
  });
});
