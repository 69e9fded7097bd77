import { HttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';

import { provideServer } from '../../../testing/server';

it.each([
  ['a plain form', 'x', 60],
  ['a form with a photo', 'x'.repeat(300_000), 300],
])('gives up %s after its time', async (_, uri, seconds) => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({ providers: [provideServer()] });
  const failed = vi.fn();
  const body = { form: { topics: [{ sections: [null, { selectedFile: [{ uri }] }] }] } };
  TestBed.inject(HttpClient).post('/services/recordForm', body).subscribe({ error: failed });
  await vi.advanceTimersByTimeAsync(seconds * 1000 - 1);
  expect(failed).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(failed).toHaveBeenCalledOnce();
});
