import { TestBed } from '@angular/core/testing';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { NavController } from '@ionic/angular/nav-controller';
import { provideMemoryStore } from '../../../testing/memory-store';
import { BackButtonPort } from '../../core/platform/back-button';
import { PageComponent } from './page.component';

it.each([
  ['is about to be shown again', true, 'ion-page-hidden', 'own step'],
  ['still slides away beneath the next', false, '', 'passed on'],
])("a page with its own way back that %s, at the device's button", (_when, isActive, look, expected) => {
  const outlet = { nativeEl: document.body, activatedView: { element: document.createElement('div') as HTMLElement } };
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStore(),
      { provide: IonRouterOutlet, useValue: outlet },
      { provide: NavController, useValue: {} },
    ],
  });
  const register = vi.spyOn(TestBed.inject(BackButtonPort), 'register');
  const fixture = TestBed.createComponent(PageComponent);
  fixture.componentRef.setInput('heading', 'Select clinic');
  fixture.componentRef.setInput('ownBack', true);
  const element = fixture.nativeElement as HTMLElement;
  element.className = look;
  if (isActive) outlet.activatedView.element = element;
  const calls: string[] = [];
  fixture.componentInstance.back.subscribe(() => calls.push('own step'));

  const [[, press]] = register.mock.calls;
  press(() => calls.push('passed on'));
  expect(calls).toEqual([expected]);
});
