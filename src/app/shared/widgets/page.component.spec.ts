import { TestBed } from '@angular/core/testing';
import { type Route, Router } from '@angular/router';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { NavController } from '@ionic/angular/nav-controller';
import { provideMemoryStore } from '../../../testing/memory-store';
import { BackButtonPort } from '../../core/platform/back-button';
import { PageComponent } from './page.component';

/** A page in the tabs, which lie in the outlet of all pages. */
function show() {
  const elsewhere: HTMLElement = document.createElement('div');
  const root = { activatedView: { element: elsewhere } };
  const tabs = { activatedView: { element: elsewhere }, parentOutlet: root, canGoBack: () => true };
  const pop = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStore(),
      { provide: IonRouterOutlet, useValue: tabs },
      { provide: NavController, useValue: { pop } },
    ],
  });
  const register = vi.spyOn(TestBed.inject(BackButtonPort), 'register');
  const fixture = TestBed.createComponent(PageComponent);
  fixture.componentRef.setInput('heading', 'Select clinic');
  const element = fixture.nativeElement as HTMLElement;
  const enter = (...outlets: (typeof root)[]) =>
    outlets.forEach(({ activatedView }) => (activatedView.element = element));
  return { fixture, page: fixture.componentInstance, root, tabs, enter, pop, press: register.mock.calls[0][1] };
}

it.each([
  ['is about to be shown again', true, 'own step'],
  ['still slides away beneath the next', false, 'passed on'],
])("a page with its own way back that %s, at the device's button", (_when, isActive, expected) => {
  const { fixture, page, root, tabs, enter, press } = show();
  fixture.componentRef.setInput('ownBack', true);
  if (isActive) enter(root, tabs);
  const calls: string[] = [];
  page.back.subscribe(() => calls.push('own step'));
  press(() => calls.push('passed on'));
  expect(calls).toEqual([expected]);
});

it.each<[string, (page: ReturnType<typeof show>) => void]>([
  ['its own button', ({ fixture }) => (fixture.nativeElement as HTMLElement).querySelector('button')!.click()],
  ['the device’s', ({ press }) => press(() => undefined)],
])('a step back by %s calls off the page that is on its way', async (_which, goBack) => {
  const page = show();
  page.fixture.componentRef.setInput('ownBack', true);
  page.fixture.detectChanges();
  page.enter(page.root, page.tabs);
  const router = TestBed.inject(Router);
  let arrive: (routes: Route[]) => void = () => undefined;
  const routes = new Promise<Route[]>((resolve) => (arrive = resolve));
  router.resetConfig([{ path: 'times', loadChildren: () => routes }]);
  const opening = router.navigateByUrl('/times');
  await new Promise((resolve) => setTimeout(resolve));
  goBack(page);
  arrive([{ path: '', children: [] }]);
  expect([await opening, router.url]).toEqual([false, '/']);
});

describe('a page whose work is done while another lies above it', () => {
  const goBack = async () => {
    await TestBed.inject(Router).navigateByUrl(`/?${Math.random()}`);
    await new Promise((resolve) => setTimeout(resolve, 5));
  };

  it('leaves when the way back leads to it, once', async () => {
    const { page, root, tabs, enter, pop } = show();
    enter(tabs);
    page.leave();
    await goBack();
    expect(pop).not.toHaveBeenCalled();
    enter(root);
    await goBack();
    await goBack();
    expect(pop).toHaveBeenCalledOnce();
  });

  it('closes no other page once it has gone', async () => {
    const { fixture, page, root, tabs, enter, pop } = show();
    page.leave();
    fixture.destroy();
    page.leave();
    enter(root, tabs);
    await goBack();
    expect(pop).not.toHaveBeenCalled();
  });
});
