import { TestBed } from '@angular/core/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { WebPages } from '../../core/device/web-pages';
import { Toasts } from '../../core/ui/toasts';
import { AppointmentIndex } from './appointment-index';
import { JoinLink } from './join-link';

it.each([
  ['opens the room', { joinUrl: 'https://room.test/?id=1' }, true],
  ['says that there is no link yet, and lets the lists be asked again', {}, false],
])('a video consultation %s', (_, appointment, opens) => {
  const openInAppBrowser = vi.fn();
  TestBed.configureTestingModule({
    providers: [provideMemoryStore(), { provide: WebPages, useValue: { openInAppBrowser } }],
  });
  const told = vi.spyOn(TestBed.inject(Toasts), 'presentDangerToast').mockResolvedValue();
  expect(TestBed.inject(JoinLink).open(appointment)).toBe(opens);
  expect(openInAppBrowser.mock.calls).toEqual(opens ? [['https://room.test/?id=1&source=zu&lan=en', '_system']] : []);
  expect(told).toHaveBeenCalledTimes(opens ? 0 : 1);
  expect(TestBed.inject(AppointmentIndex).changeCount).toBe(opens ? 0 : 1);
});
