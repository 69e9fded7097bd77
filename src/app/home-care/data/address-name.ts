import { Pipe, type PipeTransform, inject } from '@angular/core';

import { LOCATION_HOME, LOCATION_OTHER } from '../../core/constants/codes';
import { TranslatePipe } from '../../core/translate/translate.pipe';

/** What an address is called: the two names that the app gives are labels, any other is the patient's own text. */
@Pipe({ name: 'addressName' })
export class AddressNamePipe implements PipeTransform {
  private readonly translate = inject(TranslatePipe);

  transform(title = ''): string {
    if (title === LOCATION_HOME) return this.translate.transform('HOMECARE_LOC#SERVICE#ADDRESS#HOME');
    return title === LOCATION_OTHER ? this.translate.transform('HOMECARE_LOC#SERVICE#ADDRESS#OTHER') : title;
  }
}
