/*
 * Checks which touches on a strip that scrolls sideways get through to the page, and which the
 * directive stops. A listener on the parent element counts those that arrive.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { SlidesBackDirective } from './slides-back.directive';

@Component({ imports: [SlidesBackDirective], template: '<div appSlidesBack></div>' })
class HostComponent {}

describe('a finger near the edge, on what scrolls sideways', () => {
  // The document outlives each test, and so would its direction.
  afterEach(() => (document.dir = ''));

  // The strip can slide by 600 - 300 = 300. A finger at 30 is stopped while there is something to
  // slide back; at 10 it gets through regardless. Where content and page differ in direction, the
  // rest at the other end counts: slid by 300, nothing is left.
  it.each([
    ['ltr', 'ltr', 0, 30, true],
    ['ltr', 'ltr', 100, 30, false],
    ['ltr', 'ltr', 100, 10, true],
    ['rtl', 'rtl', 0, -30, true],
    ['rtl', 'rtl', -100, -30, false],
    // An English report on an Arabic page, at its beginning and at its end.
    ['rtl', 'ltr', 0, -30, false],
    ['rtl', 'ltr', 300, -30, true],
  ])('page %s, content %s, slid by %i, finger at %i: swipes the page %s', (page, content, scrollLeft, x, swipes) => {
    document.dir = page;
    const fixture = TestBed.createComponent(HostComponent);
    const host = fixture.nativeElement as HTMLElement;
    const strip = host.querySelector('div')!;
    strip.style.direction = content;
    for (const [name, value] of Object.entries({ scrollLeft, scrollWidth: 600, clientWidth: 300 }))
      Object.defineProperty(strip, name, { value });
    const reached = vi.fn();
    host.addEventListener('touchstart', reached);
    // A negative place counts from the right edge.
    const touches = [{ clientX: x < 0 ? innerWidth + x : x }];
    // It has to bubble, or the parent would never hear it.
    strip.dispatchEvent(Object.assign(new Event('touchstart', { bubbles: true }), { touches }));
    expect(reached).toHaveBeenCalledTimes(swipes ? 1 : 0);
  });
});
