import { TestBed } from '@angular/core/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { OverlaysPort } from '../../core/platform/overlays';
import { Sheets } from '../../core/ui/sheets';
import { Choosers } from './choosers';
import type { Choice } from './kinds/choice-list.component';

const CITIES = Array.from({ length: 14 }, (_, index) => ({
  code: index + 1,
  text: `City ${index + 1}`,
  state: index < 11 ? 'EAST' : 'WEST',
}));
const WEST = { conditionalFieldKey: 'state', conditionalFieldValue: 'WEST' };

it.each([
  ['ten', { list: CITIES.slice(0, 10) }, 10],
  ['eleven', { list: CITIES.slice(0, 11) }, undefined],
  ['the few that belong to a choice made before', { list: CITIES, ...WEST }, 3],
  ['the few, with one that is chosen', { list: CITIES.slice(0, 3), selectedSearchSelect: '2' }, 4],
])('lists %s in a sheet, unless they are many', async (_what, inputs, rows) => {
  const open = vi.fn((_sheet: unknown, { choices }: { choices: Choice[] }) => Promise.resolve(choices.at(-1)?.option));
  const onDidDismiss = () => Promise.resolve({ data: { selected: inputs.list[0] } });
  const modal = vi.fn(() => Promise.resolve({ present: () => Promise.resolve(), onDidDismiss }));
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStore(),
      { provide: Sheets, useValue: { open } },
      { provide: OverlaysPort, useValue: { modal } },
    ],
  });
  const options = { name: 'text', value: 'code', choose: 'text' };
  const chosen = await TestBed.inject(Choosers).chooseEntry({ title: 'City', options, ...inputs });

  const choices = open.mock.lastCall?.[1].choices;
  expect([choices?.length, modal.mock.calls.length]).toEqual([rows, rows ? 0 : 1]);
  expect(chosen).toBe(rows ? inputs.list.at(-1) : inputs.list[0]);
  expect(choices?.filter(({ current }) => current).map(({ text }) => text) ?? []).toEqual(
    'selectedSearchSelect' in inputs ? ['City 2'] : [],
  );
});
