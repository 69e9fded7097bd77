import { Injectable, Pipe, type PipeTransform, inject } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';
import { isLatinAlone } from '../../core/util/markup-direction';

/**
 * What the provider or a doctor has written in Latin letters alone keeps its order in the Arabic app: "2 tablets a day"
 * would read "tablets a day 2". A new line ends what was begun before it, but not where it is drawn as a space: so each
 * line begins anew, and all end together.
 */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'ownOrder' })
export class OwnOrderPipe implements PipeTransform {
  private readonly language = inject(LanguageService);

  transform(text: string | null | undefined): string {
    if (!isLatinAlone(text ?? '') || this.language.getAppDirection() !== 'rtl') return text ?? '';
    const lines = String(text).split('\n');
    return lines.map((line) => `\u2066${line}`).join('\n') + '\u2069'.repeat(lines.length);
  }
}
