import { type Provider, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';

import { NavParams } from '../app/core/navigation/nav-params';
import { PermissionService } from '../app/core/permissions/permission.service';
import { PatientFacilitiesService } from '../app/core/requests/patient-facilities.service';
import { SessionStore } from '../app/core/session/session.store';
import type { LinkedPatient } from '../app/core/session/session.types';
import { Toasts } from '../app/core/ui/toasts';
import type { HisPatient } from '../app/family/data/link.service';
import { provideMemoryStore } from './memory-store';
import { provideServer } from './server';

const HOLDER = { personid: 'P1', personname: 'Nora', relationshiptype: 'SEL' };
export const SON = { uhid: 'S10', personid: 'P2', personname: 'Yousef', facilityid: '10', relationshiptype: 'SON' };
/** The holder has a record at each of two facilities. */
export const FAMILY: LinkedPatient[] = [
  { ...HOLDER, uhid: 'N10', facilityid: '10' },
  { ...HOLDER, uhid: 'N20', facilityid: '20' },
  SON,
];

export const hospitalPatient = (name: string, fields: Partial<HisPatient> = {}): HisPatient => ({
  patientUhid: name,
  patientName: name,
  facilityId: '10',
  ...fields,
});

/** The family after that patient has joined it. */
export const familyWith = (uhid: string, relationshiptype = 'DAU') => [
  ...FAMILY,
  { uhid, personid: `P-${uhid}`, relationshiptype },
];

export interface FamilyWorld {
  /** Permission codes that are on. */
  codes?: string[];
  /** What the page's opener hands over. */
  params?: object;
  family?: LinkedPatient[];
  providers?: Provider[];
}

/** Signs the holder in; toasts and navigations are only noted. */
export function signInFamily({ codes = [], params, family = FAMILY, providers = [] }: FamilyWorld = {}) {
  const navigation = { navigateForward: vi.fn(), navigateBack: vi.fn(), pop: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStore(),
      provideServer(),
      { provide: NavController, useValue: navigation },
      { provide: NavParams, useValue: { take: () => params } },
      providers,
    ],
  });
  vi.spyOn(TestBed.inject(PermissionService), 'canViewOption').mockImplementation((code) => codes.includes(code));
  vi.spyOn(TestBed.inject(PatientFacilitiesService), 'getPatientFacilities').mockReturnValue();
  const toasts: string[] = [];
  for (const kind of ['presentToast', 'presentDangerToast'] as const)
    vi.spyOn(TestBed.inject(Toasts), kind).mockImplementation(async (text) => void toasts.push(text));
  const session = TestBed.inject(SessionStore);
  const person = { personId: 'P1', credentials: { token: 'user-1' }, linkedPatients: structuredClone(family) };
  session.setUserData(person, { mobile: '501', countryCode: '966' }, false);
  return { session, navigation, toasts };
}

/** Draws a page or a sheet. What looks at it first lets all that is under way come to rest. */
export function draw<T>(component: Type<T>, inputs: Record<string, unknown> = {}) {
  const fixture = TestBed.createComponent(component);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  const all = async <Found extends HTMLElement>(selector: string) => {
    await new Promise((resolve) => setTimeout(resolve));
    fixture.detectChanges();
    return [...(fixture.nativeElement as HTMLElement).querySelectorAll<Found>(selector)];
  };
  return {
    fixture,
    all,
    texts: async (selector: string) => (await all(selector)).map(({ textContent }) => textContent.trim()),
    /** Twice, as a hasty finger does. */
    async doubleTap(selector: string, index = 0) {
      const target = (await all(selector))[index];
      target.click();
      target.click();
    },
  };
}
