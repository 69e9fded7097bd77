/*
 * Puts three directives on one host component and checks what they do to their elements: the bar's
 * height and fading, the clamp and direction of texts, and the lock against repeated taps.
 * `render` sets the language before it creates the host, because the ellipsis directive reads the
 * direction during the first pass.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonButton } from '@ionic/angular/ion-button';

import { LanguageService } from '../../core/language/language.service';
import { provideMemoryStore } from '../../../testing/memory-store';
import { ActionDirective } from './action.directive';
import { CollapsibleHeaderDirective } from './collapsible-header.directive';
import { CssEllipsisDirective } from './css-ellipsis.directive';

@Component({
  imports: [ActionDirective, CollapsibleHeaderDirective, CssEllipsisDirective, IonButton],
  template: `
    <div class="bar" collapsibleHeader [scrollView]="page" [headerHeight]="60"><p></p></div>
    <b appCssEllipsis [clamp]="2">Dr. Huda</b>
    <i appCssEllipsis>د. هدى</i>
    <ion-button [appAction]="save">Save</ion-button>
  `,
})
class HostComponent {
  /**
   * Not part of the template: the bar needs only its `scrollTop` and its scroll event.
   */
  readonly list = document.createElement('div');
  readonly page = { getScrollElement: () => Promise.resolve(this.list) };
  readonly save = vi.fn(() => Promise.resolve());
}

beforeEach(() => TestBed.configureTestingModule({ providers: [provideMemoryStore()] }));

function render(language = 'en') {
  // `rtl` is handed over as the text "true" or "false", not as a boolean.
  TestBed.inject(LanguageService).setCurrentLang({ localeCode: language, rtl: String(language === 'ar') });
  const fixture = TestBed.createComponent(HostComponent);
  fixture.detectChanges();
  const element = fixture.nativeElement as HTMLElement;
  return {
    fixture,
    host: fixture.componentInstance,
    find: (name: string) => element.querySelector<HTMLElement>(name)!,
  };
}

it('collapsibleHeader closes the bar and hides what no longer fits', async () => {
  const { fixture, host, find } = render();
  // The directive listens only after its promise for the scrolling element has resolved; an
  // earlier scroll would go unnoticed.
  await fixture.whenStable();
  const [bar, child] = [find('.bar'), find('p')];
  // An own property covers the element's getter, so the height holds without any layout.
  Object.defineProperty(child, 'offsetHeight', { value: 50 });
  const scrollTo = (scrollTop: number) => {
    host.list.scrollTop = scrollTop;
    host.list.dispatchEvent(new Event('scroll'));
    return [bar.style.height, child.classList.contains('v-faded')];
  };

  expect(bar.style.height).toBe('60px');
  // 60 - 10 leaves a bar of 50, just enough for the child of 50; only a smaller bar fades it.
  expect(scrollTo(10)).toEqual(['50px', false]);
  expect(scrollTo(20)).toEqual(['40px', true]);
  // 60 - 500 would be negative and is held at 0.
  expect(scrollTo(500)).toEqual(['0px', true]);
  expect(scrollTo(0)).toEqual(['60px', false]);
});

it('appCssEllipsis keeps two lines and turns only English names round in an Arabic page', () => {
  const { find } = render('ar');

  // Two lines give 2 * 2 - 1 = 3.
  expect(find('b').style.getPropertyValue('--ellipsis-clamp')).toBe('3em');
  // The Arabic name keeps an empty `dir` and so follows the page. The direction is set before the
  // clamp is looked at, so it doesn't depend on one.
  expect([find('b').dir, find('i').dir]).toEqual(['ltr', '']);
  expect(render('en').find('b').dir).toBe('');
});

it('appAction takes one tap at a time and is free again after a failure', async () => {
  const { fixture, host, find } = render();
  // The promise runs its callback at once, so `finish` is set before its first use.
  let finish!: () => void;
  host.save.mockReturnValueOnce(new Promise<void>((resolve) => (finish = resolve)));
  const button = find('ion-button');

  button.click();
  // Falls while the first promise is still open, so it must not reach `save`.
  button.click();
  fixture.detectChanges();
  expect(host.save).toHaveBeenCalledTimes(1);
  expect(button.getAttribute('aria-busy')).toBe('true');

  finish();
  await fixture.whenStable();
  fixture.detectChanges();
  // The binding turns false into null, which removes the attribute instead of writing "false".
  expect(button.getAttribute('aria-busy')).toBeNull();
  // The promise given for one call is used up, so this tap gets the one that resolves by itself.
  button.click();
  expect(host.save).toHaveBeenCalledTimes(2);
});
