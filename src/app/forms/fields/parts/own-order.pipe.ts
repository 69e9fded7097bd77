import { Injectable, Pipe, type PipeTransform, inject } from '@angular/core';

import { LanguageService } from '../../../core/language/language.service';

/**
 * What the provider or a doctor has written in Latin letters alone keeps its order in an Arabic form: "2 tablets a day"
 * would read "tablets a day 2". Each line of a text is on its own.
 */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'ownOrder' })
export class OwnOrderPipe implements PipeTransform {
  private readonly language = inject(LanguageService);

  transform(text: string | null | undefined): string {
    const isApart = /\p{Script=Latin}/u.test(text ?? '') && !/\p{Script=Arabic}/u.test(text ?? '');
    const isMoved = isApart && this.language.getAppDirection() === 'rtl';
    return isMoved ? text!.replace(/.+/g, '\u2066$&\u2069') : (text ?? '');
  }
}
