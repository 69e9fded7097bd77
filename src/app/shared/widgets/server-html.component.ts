import { Component, DestroyRef, ElementRef, effect, inject, input, viewChild } from '@angular/core';

import { ExternalPagesPort } from '../../core/platform/external-pages';
import { cleanDocument } from './clean-document';

/** A document from a server, as it was laid out there and as high as it is. No script in it runs; its links open outside. */
@Component({
  selector: 'app-server-html',
  template: `<iframe #frame sandbox="allow-same-origin" [title]="heading()" (load)="settle()"></iframe>`,
  styles: `
    :host {
      display: block;
    }
    iframe {
      display: block;
      width: 100%;
      height: 8rem;
      border: 0;
      background: #fff;
    }
  `,
})
export class ServerHtmlComponent {
  readonly html = input.required<string>();
  /** Names the frame for screen readers. */
  readonly heading = input.required<string>();

  private readonly pages = inject(ExternalPagesPort);
  private readonly frame = viewChild.required<ElementRef<HTMLIFrameElement>>('frame');
  // Later: a frame that grows while it is measured is an error to the browser.
  private readonly size = new ResizeObserver(() => requestAnimationFrame(() => this.fit()));

  constructor() {
    inject(DestroyRef).onDestroy(() => this.size.disconnect());
    effect((onCleanup) => {
      const frame = this.frame().nativeElement;
      let isLatest = true;
      onCleanup(() => (isLatest = false));
      // Not bound: Angular would clean away the styles.
      void cleanDocument(this.html()).then((clean) => isLatest && (frame.srcdoc = clean));
    });
  }

  protected settle(): void {
    const page = this.frame().nativeElement.contentDocument;
    if (!page?.body) return;
    this.size.disconnect();
    this.size.observe(page.body);
    this.fit();
    page.addEventListener('click', (event) => {
      const link = (event.target as Element).closest('a');
      if (!link) return;
      event.preventDefault();
      const address = link.getAttribute('href') ?? '';
      // Within the document, a link would load the app into the frame.
      if (!address.startsWith('#')) this.pages.open(address);
    });
  }

  private fit(): void {
    const frame = this.frame().nativeElement;
    const root = frame.contentDocument?.documentElement;
    if (!root) return;
    const bar = frame.offsetHeight - frame.clientHeight;
    frame.style.height = `${(frame.contentDocument?.body.scrollHeight ?? 0) + bar}px`;
  }
}
