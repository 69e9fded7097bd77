import { Pipe, type PipeTransform, inject } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';

interface Place {
  /** The door or building; saved addresses call it `doorNo`. */
  region?: string | null;
  doorNo?: string | null;
  address?: string | null;
}

/** "Villa 12, Palm Gate Road" */
@Pipe({ name: 'wholeAddress' })
export class WholeAddressPipe implements PipeTransform {
  private readonly language = inject(LanguageService);

  transform(place: Place | null | undefined): string {
    return [place?.region || place?.doorNo, place?.address].filter(Boolean).join(this.language.getComma());
  }
}
