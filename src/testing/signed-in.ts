import type { Provider, Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { PermissionService } from '../app/core/permissions/permission.service';
import { SessionStore } from '../app/core/session/session.store';
import { Toasts } from '../app/core/ui/toasts';
import { provideMemoryStore } from './memory-store';
import { provideServer } from './server';

export const EXTERNAL_PROFILE = {
  status: 'SUCCESS',
  username: 'nora',
  firstname: 'Nora',
  lastname: 'Saleh',
  gender: 'female',
  birth_date: '1990-03-05',
  language: 'ar',
  marketingConsent: false,
  mandatoryConsent: true,
};

/** A test's world with somebody signed in, and only the permissions `codes`. `toasts` collects the texts shown. */
export function signedIn(codes: string[] = [], providers: Provider[] = []) {
  TestBed.configureTestingModule({ providers: [provideMemoryStore(), provideServer(), providers] });
  vi.spyOn(TestBed.inject(PermissionService), 'canViewOption').mockImplementation((code) => codes.includes(code));
  const toasts: string[] = [];
  for (const kind of ['presentToast', 'presentDangerToast'] as const) {
    vi.spyOn(TestBed.inject(Toasts), kind).mockImplementation(async (text) => void toasts.push(text));
  }
  const session = TestBed.inject(SessionStore);
  const credentials = { token: 'U', repositoryAccess: { token: 'R', url: '/r/' } };
  session.setUserData(
    { personId: 'P1', name: 'Nora', credentials },
    { mobile: '500000001', countryCode: '966' },
    false,
  );
  const signOut = () => {
    session.setLoggedIn(false);
    session.clearData();
  };
  return { session, toasts, signOut };
}

/** Makes a page; `find` gives its elements as they are drawn once all that is due has happened. */
export function drawn<Page>(type: Type<Page>) {
  const fixture = TestBed.createComponent(type);
  const find = async (selector: string) => {
    await new Promise((resolve) => setTimeout(resolve));
    fixture.detectChanges();
    return [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>(selector)];
  };
  return { fixture, page: fixture.componentInstance, find };
}
