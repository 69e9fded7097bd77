import { Injectable, Pipe, PipeTransform, SecurityContext, inject } from '@angular/core';
import { DomSanitizer, SafeHtml } from '@angular/platform-browser';
import { LanguageService } from '../../core/language/language.service';
import type { LocalizedText } from '../../core/master/master.types';
import { entryFor } from '../../core/translate/localized-text';

type Absent = null | undefined;

/** "Al", "Al-", "آل" and "ال", also where it is joined to its word. */
const ARTICLE = /^(?:[ae]l(?:[-‐‑]|$)|[اآ]ل$|ال(?=..))/iu;

/** Up to two capitals of a name: of its first word, and of the next one without its article. */
@Pipe({ name: 'initial' })
export class InitialPipe implements PipeTransform {
  transform(name: string | Absent): string {
    if (!name) return 'AA';
    // A first name may begin like an article, such as "الياس".
    const [first, ...others] = name.split(/ +/);
    const next = others.map((word) => word.replace(ARTICLE, '')).find(Boolean) ?? '';
    // Arabic letters would join into a word.
    const letters = [first.charAt(0), next.charAt(0)].filter(Boolean);
    return letters.join(/\p{Script=Arabic}/u.test(name) ? '\u200c' : '').toUpperCase();
  }
}

/** Stars for all but the first and last characters; a text too short for both is hidden whole. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'mask' })
export class MaskPipe implements PipeTransform {
  transform(text: string | Absent, keepFirst = 2, keepLast = 1): string {
    if (!text) return '';
    const hidden = text.length - keepFirst - keepLast;
    if (hidden < 0) return '*'.repeat(text.length);
    return text.slice(0, keepFirst) + '*'.repeat(hidden) + text.slice(keepFirst + hidden);
  }
}

/** No page uses it yet. */
@Pipe({ name: 'join' })
export class JoinPipe implements PipeTransform {
  transform(
    list: readonly unknown[] | Absent,
    attribute?: string | Absent,
    separator = ',',
    fallbackAttribute?: string,
  ): string {
    if (!attribute) return list?.join(separator) ?? '';
    return (list ?? [])
      .map((item) => {
        const fields = item as Record<string, unknown>;
        const value = fields[attribute] ?? '';
        return value === '' && fallbackAttribute ? fields[fallbackAttribute] : value;
      })
      .join(separator);
  }
}

@Pipe({ name: 'directiveLinkedPreviewTextPipe' })
export class DirectiveLinkedPreviewTextPipe implements PipeTransform {
  /** A form may hold a number there, or a truth value. */
  transform(record: { displayTxt?: unknown } | Absent): string {
    return String(record?.displayTxt ?? '').replaceAll(',', ', ');
  }
}

/** Cleaned markup, so that the screen needn't clean it again. */
@Pipe({ name: 'safeHtml' })
export class SafeHtmlPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(html: string | Absent): SafeHtml {
    return this.sanitizer.bypassSecurityTrustHtml(this.sanitizer.sanitize(SecurityContext.HTML, html ?? '') ?? '');
  }
}

const SHORT_DESCRIPTION = 74;

/** Writes each service's description for its card into `desc`: whole for the open card, else its beginning. */
@Pipe({ name: 'homeCareServiceList' })
export class HomeCareServiceListPipe implements PipeTransform {
  private readonly language = inject(LanguageService);

  transform<T extends { description?: LocalizedText; desc?: string }>(
    services: T[] | Absent,
    openIndex?: number | Absent,
  ): T[] {
    services?.forEach((service, index) => {
      const text = entryFor(service.description, this.language.getCurrentLanguage())?.name ?? '';
      service.desc = index === openIndex ? text : text.slice(0, SHORT_DESCRIPTION);
    });
    return services ?? [];
  }
}
