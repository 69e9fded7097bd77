import { DestroyRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { Subject } from 'rxjs';

import { provideMemoryStore } from '../../../testing/memory-store';
import { StepPages } from './step-pages';
import { Toasts } from './toasts';

it('a sheet waits while another page is on its way, and opens when that one doesn’t come', async () => {
  const mayCome = new Subject<boolean>();
  const routes = [{ path: 'other', canActivate: [() => mayCome], children: [] }];
  TestBed.configureTestingModule({ providers: [provideMemoryStore(), provideRouter(routes)] });
  const toast = vi.spyOn(TestBed.inject(Toasts), 'presentToast').mockResolvedValue();
  const page = TestBed.inject(StepPages).now(TestBed.inject(DestroyRef));
  const opened = vi.fn();

  const navigation = TestBed.inject(Router).navigateByUrl('/other');
  void page.inFront('Booked').then(opened);
  await new Promise((resolve) => setTimeout(resolve));
  expect(toast).toHaveBeenCalledWith('Booked');
  expect(opened).not.toHaveBeenCalled();

  mayCome.next(false);
  mayCome.complete();
  await navigation;
  await vi.waitFor(() => expect(opened).toHaveBeenCalledWith(true));
});
