import { Pipe, type PipeTransform, inject } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';

interface Place {
  /** The door or building; saved addresses call it `doorNo`. */
  region?: string | null;
  doorNo?: string | null;
  address?: string | null;
}

const LATIN_BEFORE_ARABIC = /^\P{L}*\p{Script=Latin}.*\p{Script=Arabic}/su;

/** "Villa 12, Palm Gate Road" */
@Pipe({ name: 'wholeAddress' })
export class WholeAddressPipe implements PipeTransform {
  private readonly language = inject(LanguageService);

  transform(place: Place | null | undefined): string {
    const text = [place?.region || place?.doorNo, place?.address].filter(Boolean).join(this.language.getComma());
    // An Arabic address begins at the right, also where its door is in Latin letters.
    const isMixed = this.language.getAppDirection() === 'rtl' && LATIN_BEFORE_ARABIC.test(text);
    return isMixed ? `\u200f${text}` : text;
  }
}
