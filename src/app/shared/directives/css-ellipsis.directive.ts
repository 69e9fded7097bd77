import { AfterViewInit, Directive, ElementRef, inject, input } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';

const ARABIC = /[\u0600-\u06ff]/;

/** Keeps a text to a number of lines, and an English one readable inside an Arabic page. No page uses it yet. */
@Directive({ selector: '[appCssEllipsis]', host: { '(window:resize)': 'fit()' } })
export class CssEllipsisDirective implements AfterViewInit {
  readonly clamp = input<number>();

  private readonly language = inject(LanguageService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private text?: string;

  ngAfterViewInit(): void {
    this.fit();
  }

  protected fit(): void {
    this.text ??= this.element.textContent.trim();
    if (!ARABIC.test(this.text) && this.language.getAppDirection() === 'rtl') this.element.dir = 'ltr';

    const lines = Number(this.clamp());
    if (!(lines > 0)) return;
    this.element.style.setProperty('-webkit-line-clamp', String(lines));
    this.element.style.setProperty('--ellipsis-clamp', `${2 * lines - 1}em`);
    this.element.classList.add('ellipsisPseudo', 'ellipsisOverflow');
  }
}
