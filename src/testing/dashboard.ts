import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import type { ProviderToken } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter, type NavigationBehaviorOptions } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { NavParams } from '../app/core/navigation/nav-params';
import { SessionStore } from '../app/core/session/session.store';
import { DashboardConfigService } from '../app/core/settings/dashboard-config.service';
import type { DashboardElement } from '../app/core/settings/config.types';
import { DashboardPage } from '../app/home/dashboard/dashboard.page';
import { loadLabelTable } from '../app/core/labels/label-table';
import { provideMemoryStore } from './memory-store';

/** From the making of the page until its lower cards have asked, also when no appointments come. */
export const ALL_ASKED_MS = 5500;

interface Setting {
  elements?: DashboardElement[];
  signedIn?: boolean;
  /** Which page is in front when this one is made. */
  at?: string;
  /** Of the navigation that brings the page. */
  arrival?: NavigationBehaviorOptions;
  prepare?: () => void;
}

/** The home page with its real services, on a clock that the test moves. Where it leads is only noted. */
export async function showDashboard({
  elements = [],
  signedIn = false,
  at = '/app/home',
  arrival,
  prepare,
}: Setting = {}) {
  const navigateForward = vi.fn(() => Promise.resolve(true));
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideMemoryStore(),
      provideRouter([{ path: '**', children: [] }]),
      { provide: NavController, useValue: { navigateForward } },
    ],
  });
  await loadLabelTable();
  TestBed.inject(NavParams);
  TestBed.inject(SessionStore).setLoggedIn(signedIn);
  TestBed.inject(DashboardConfigService).setDashboardConfig({ content: { options: elements } });
  prepare?.();
  const router = TestBed.inject(Router);
  await router.navigateByUrl(at, arrival);

  vi.useFakeTimers();
  const fixture = TestBed.createComponent(DashboardPage);
  const pass = async (milliseconds = 0) => {
    await vi.advanceTimersByTimeAsync(milliseconds);
    fixture.detectChanges();
    TestBed.tick();
  };
  await pass();
  return {
    page: fixture.nativeElement as HTMLElement,
    server: TestBed.inject(HttpTestingController),
    navigateForward,
    pass,
    own: <T>(service: ProviderToken<T>) => fixture.debugElement.injector.get(service),
    async goTo(address: string, extras?: NavigationBehaviorOptions) {
      await router.navigateByUrl(address, extras);
      await pass();
    },
  };
}
