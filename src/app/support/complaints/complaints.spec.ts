import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { loadLabelTable } from '../../core/labels/label-table';
import { NavParams } from '../../core/navigation/nav-params';
import { supportRoutes } from '../support.routes';

it('a complaint and a support request each open with their own details', async () => {
  TestBed.configureTestingModule({ providers: [provideMemoryStore(), provideRouter(supportRoutes)] });
  await loadLabelTable();
  TestBed.inject(NavParams);
  const harness = await RouterTestingHarness.create('/complaints-support');
  const all = (selector: string) => [...harness.routeNativeElement!.querySelectorAll<HTMLElement>(selector)];
  const click = async (selector: string, index = 0) => {
    all(selector)[index].click();
    await vi.dynamicImportSettled();
    await harness.fixture.whenStable();
    harness.detectChanges();
  };
  const shown = () => all('app-status-badge, dd').map(({ textContent }) => textContent.trim());

  await click('.whole', 1);
  expect(shown()).toEqual(['Completed', 'Provider', 'Long wait at the reception', 'Rimal Mutual', expect.any(String)]);
  await harness.navigateByUrl('/complaints-support');
  await click('[role=tab]', 1);
  await click('.whole');
  expect(shown()).toContain('A new insurance card');
  await harness.navigateByUrl('/complaints-support');
  await harness.navigateByUrl('/complaint-details');
  expect(shown(), 'without a complaint').toEqual([]);
});
