import { Pipe, type PipeTransform } from '@angular/core';

import type { FormSection } from '../../model/form.types';
import { hasValue } from '../../model/values';

/** The sum of the fields that a formula names, in whole numbers. No page uses it yet. */
@Pipe({ name: 'formula', pure: false })
export class FormulaSumPipe implements PipeTransform {
  transform(sections: readonly FormSection[], { formulaVariables = [] }: FormSection): number {
    return formulaVariables
      .map((code) => sections.find(({ domainCode }) => domainCode === code)?.selected)
      .filter(hasValue)
      .reduce<number>((sum, value) => sum + (parseInt(String(value), 10) || 0), 0);
  }
}

/** The name in "code#name". No page uses it yet. */
@Pipe({ name: 'codeName' })
export class CodeNameTextPipe implements PipeTransform {
  transform(text: string): string {
    return text.includes('#') ? text.split('#')[1] : text;
  }
}
