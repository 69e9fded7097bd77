import { TestBed } from '@angular/core/testing';

import { WebFrameComponent } from './web-frame.component';

it.each([
  ['https://viewer.example/1', 'https://viewer.example/1', true],
  [`${location.origin}/viewer`, `${location.origin}/viewer`, false],
  ['javascript:alert(1)', null, false],
  ['data:text/html,<script>alert(1)</script>', null, false],
  ['/viewer', null, false],
  ['', null, false],
])('a page at %j is shown from %j; it keeps its own origin: %s', (address, shown, keepsOrigin) => {
  const fixture = TestBed.createComponent(WebFrameComponent);
  fixture.componentRef.setInput('heading', 'X-ray');
  fixture.componentRef.setInput('address', address);
  fixture.detectChanges();
  const frame = (fixture.nativeElement as HTMLElement).querySelector('iframe')!;
  expect([frame.getAttribute('src'), frame.getAttribute('sandbox')!.includes('allow-same-origin')]).toEqual([
    shown,
    keepsOrigin,
  ]);
});
