import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { RouteReuseStrategy, Router, provideRouter } from '@angular/router';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { NavController } from '@ionic/angular/nav-controller';
import { provideIonicAngular } from '@ionic/angular/provide';
import { LANGUAGE_CHANGE_MS } from '../constants/timings';
import { FinishedFlow } from './finished-flow';
import { KeepPagesDirective } from './keep-pages.directive';
import { KEEPS_ANSWERS } from './keeps-choices';
import { FromOutside } from './kept-pages';
import { NavParams } from './nav-params';
import { PageReuse } from './page-reuse';
import { PageStack } from './page-stack';

let built: string[] = [];

@Component({ template: 'page' })
class PageComponent {
  constructor() {
    built.push(inject(Router).url);
  }
}

@Component({ imports: [IonRouterOutlet], template: '<ion-router-outlet />' })
class TabsComponent {}

@Component({
  imports: [IonRouterOutlet, KeepPagesDirective],
  template: `
    @if (pages.startRoute()) {
      <ion-router-outlet appKeepPages (stackWillChange)="pages.entering($event.enteringView.id)" />
    }
  `,
})
class HostComponent {
  protected readonly pages = inject(PageStack);
}

describe('pages built again', () => {
  async function setUp() {
    built = [];
    const routes = ['home', 'list', 'list/:id'].map((path) => ({ path, component: PageComponent }));
    TestBed.configureTestingModule({
      providers: [
        provideIonicAngular({ animated: false }),
        { provide: RouteReuseStrategy, useClass: PageReuse },
        provideRouter([
          ...routes,
          { path: 'form', component: PageComponent, data: KEEPS_ANSWERS },
          { path: 'tabs', component: TabsComponent, children: routes },
        ]),
      ],
    });
    const [pages, router, navigation] = [PageStack, Router, NavController].map((room) => TestBed.inject<any>(room)) as [
      PageStack,
      Router,
      NavController,
    ];
    const fixture = TestBed.createComponent(HostComponent);
    fixture.autoDetectChanges();
    await navigation.navigateRoot('/home');
    pages.show();
    await fixture.whenStable();
    return { fixture, pages, router, navigation };
  }

  it('keeps the address and the way back', async () => {
    const { pages, router, navigation } = await setUp();
    await navigation.navigateForward('/list?day=2');
    await navigation.navigateForward('/list/7');
    built = [];

    await pages.rebuild();
    expect(built).toEqual(['/home', '/list?day=2', '/list/7']);
    expect(router.url).toBe('/list/7');

    expect(await navigation.pop()).toBe(true);
    expect(router.url).toBe('/list?day=2');
    expect(await navigation.pop()).toBe(true);
    expect(router.url).toBe('/home');
    expect(await navigation.pop()).toBe(false);
  });

  it('leaves out those of an order that is made above a form', async () => {
    const { pages, navigation } = await setUp();
    await navigation.navigateForward('/form');
    await navigation.navigateForward('/list/7', { info: new FromOutside() });
    await navigation.navigateForward('/list/8');
    await TestBed.inject(FinishedFlow).open('/list');
    built = [];

    await pages.rebuild();
    expect(built).toEqual(['/home', '/form', '/list']);
  });

  it('builds nothing before the texts of the new language are there', async () => {
    const { pages } = await setUp();
    built = [];
    let arrive = () => {};
    const rebuilt = pages.rebuild(new Promise((resolve) => (arrive = resolve)));
    await new Promise((resolve) => setTimeout(resolve, 2 * LANGUAGE_CHANGE_MS));
    expect(built).toEqual([]);
    arrive();
    await rebuilt;
    expect(built).toEqual(['/home']);
  });

  it.each([
    ['/list', '/home'],
    ['/tabs/list', '/tabs/home'],
  ])('for another person, from %s to %s: one new page with its record, and no way back', async (from, to) => {
    const { fixture, pages, navigation } = await setUp();
    const navParams = TestBed.inject(NavParams);
    await navigation.navigateForward(from);
    built = [];

    await pages.restart(to, { navigate: 'CLINIC' });
    await fixture.whenStable();
    expect([built, navParams.take(), pages.isRebuilding()]).toEqual([[to], { navigate: 'CLINIC' }, false]);
    expect(await navigation.pop()).toBe(false);
  });

  it('for another person, in the middle of a way: new pages all the way back, without the one on top', async () => {
    const { pages, router, navigation } = await setUp();
    for (const address of ['/list', '/list/7', '/list/sign-in']) await navigation.navigateForward(address);
    built = [];

    await pages.resume('list/7');
    expect(built).toEqual(['/home', '/list', '/list/7']);
    await navigation.pop();
    expect(router.url).toBe('/list');
  });

  it('shows the page that was opened in the meantime', async () => {
    const { fixture, pages, navigation } = await setUp();
    await navigation.navigateForward('/list');
    built = [];

    const rebuilt = pages.rebuild();
    await navigation.navigateRoot('/home');
    // The start-up may still be at work.
    pages.show();
    expect(pages.startRoute()).toBe(false);
    await rebuilt;
    await fixture.whenStable();
    expect(built).toEqual(['/home']);
  });
});
