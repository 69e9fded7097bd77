import { Pipe, type PipeTransform, inject } from '@angular/core';

import { LOCATION_HOME, LOCATION_OTHER } from '../../core/constants/codes';
import { TranslatePipe } from '../../core/translate/translate.pipe';

const LABELS: Partial<Record<string, string>> = {
  [LOCATION_HOME]: 'HOMECARE_LOC#SERVICE#ADDRESS#HOME',
  [LOCATION_OTHER]: 'HOMECARE_LOC#SERVICE#ADDRESS#OTHER',
};

/** What a saved address is called: the patient's own name for it, or a word in the place of a code. */
@Pipe({ name: 'addressName' })
export class AddressNamePipe implements PipeTransform {
  private readonly translate = inject(TranslatePipe);

  transform(title: string | undefined): string {
    const label = LABELS[title ?? ''];
    return label ? this.translate.transform(label) : (title ?? '');
  }
}
