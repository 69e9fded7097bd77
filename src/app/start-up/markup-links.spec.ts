import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, RouterLink, provideRouter, withHashLocation } from '@angular/router';
import { MarkupLinks } from './markup-links';

@Component({
  imports: [RouterLink],
  template: `<div [innerHTML]="markup()"></div>
    <a id="own" routerLink="/help">Help</a>`,
})
class HostComponent {
  readonly markup = input('');
}

describe('links in markup', () => {
  function show(markup: string) {
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    TestBed.configureTestingModule({ providers: [provideRouter([], withHashLocation())] });
    TestBed.inject(MarkupLinks).listen();
    const fixture = TestBed.createComponent(HostComponent);
    fixture.componentRef.setInput('markup', markup);
    fixture.detectChanges();
    const host = fixture.nativeElement as HTMLElement;
    /** Whether the browser would go on to follow the link itself. */
    const press = (selector: string, type = 'click', button = 0) =>
      host.querySelector(selector)!.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, button }));
    return { host, press, opened: () => open.mock.calls.map(([address]) => address) };
  }

  it.each([
    ['<a href="https://example.com/a"><b>x</b></a>', ['https://example.com/a']],
    ['<a href=" //example.com/a" target="_top" download><b>x</b></a>', [`${location.protocol}//example.com/a`]],
    ['<a href="/static/tos/en.html"><b>x</b></a>', [`${location.origin}/static/tos/en.html`]],
    ['<map><area href="https://example.com/a"></map>', ['https://example.com/a']],
    ['<a href="javascript:alert(1)"><b>x</b></a>', []],
    ['<a href="data:text/html,x"><b>x</b></a>', []],
    ['<a href="intent://scan/#Intent;end"><b>x</b></a>', []],
    ['<a href=" #/login"><b>x</b></a>', []],
    ['<a href=""><b>x</b></a>', []],
  ])('never take the place of the app: %s', (markup, addresses) => {
    const { press, opened } = show(markup);
    expect(press('b, area')).toBe(false);
    expect(opened()).toEqual(addresses);
  });

  it.each([
    ['<a href="https://example.com/a"><path/></a>', ['https://example.com/a']],
    ['<a xlink:href="https://example.com/a"><path/></a>', ['https://example.com/a']],
    ['<a><animate attributeName="href" values="https://example.com/a"/><path/></a>', []],
  ])("never take the place of the app from an icon's picture: %s", (drawing, addresses) => {
    const { host, opened } = show('<span></span>');
    const picture = host.querySelector('span')!.attachShadow({ mode: 'open' });
    picture.innerHTML = `<svg>${drawing}</svg>`;
    const tap = new MouseEvent('click', { bubbles: true, cancelable: true, composed: true });
    expect(picture.querySelector('path')!.dispatchEvent(tap)).toBe(false);
    expect(opened()).toEqual(addresses);
  });

  it('open by the middle button too, and are no tap on the card around them', () => {
    const { host, press, opened } = show(
      '<a href="https://example.com/">x</a><a class="b" href="https://example.com/b">y</a><i>text</i>',
    );
    const tapped = vi.fn();
    host.addEventListener('click', tapped);
    expect([press('a'), press('.b', 'auxclick', 1), press('a', 'auxclick', 2)]).toEqual([false, false, true]);
    expect(opened()).toHaveLength(2);
    expect(tapped).not.toHaveBeenCalled();
    expect(press('i')).toBe(true);
    expect(tapped).toHaveBeenCalledOnce();
  });

  it("leave the app's own links to the router", () => {
    const { press, opened } = show('');
    const navigate = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    press('#own');
    expect(navigate).toHaveBeenCalledOnce();
    expect(opened()).toEqual([]);
  });
});
