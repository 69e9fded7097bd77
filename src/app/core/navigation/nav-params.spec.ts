import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { NavParams } from './nav-params';

@Component({ selector: 'app-taking', template: '' })
class TakingPage {
  readonly record = inject(NavParams).take();
}

@Component({ selector: 'app-other', template: '' })
class OtherPage {}

describe('NavParams', () => {
  it('delivers a record once, through a redirect, and never again on the way back', async () => {
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'old', redirectTo: 'taking' },
          { path: 'taking', component: TakingPage },
          { path: 'other', component: OtherPage },
        ]),
      ],
    });
    const params = TestBed.inject(NavParams);
    const router = TestBed.inject(Router);
    const harness = await RouterTestingHarness.create();
    const record = { patient: 'P1' };

    await router.navigateByUrl('/old', { info: record });
    expect((harness.routeDebugElement?.componentInstance as TakingPage).record).toBe(record);
    expect(params.take()).toBeUndefined();

    await router.navigateByUrl('/other', { info: { unread: true } });
    await router.navigateByUrl('/taking');
    expect((harness.routeDebugElement?.componentInstance as TakingPage).record).toBeUndefined();
  });
});
