import { Component } from '@angular/core';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { labelOf } from '../field-texts';
import { OwnOrderPipe } from '../../../shared/pipes/own-order';
import { Type } from '../type';

/** Tells the patient something, and takes nothing. */
@Component({
  selector: 'app-caption',
  imports: [OwnOrderPipe, TranslatePipe],
  template: `{{ text() | translate: 'LOCALE' : 'text' | ownOrder }}`,
  styles: `
    :host {
      display: block;
      color: var(--v-text-2);
      white-space: pre-line;
    }
  `,
})
export class CaptionComponent extends Type {
  protected readonly text = () => this.section().question ?? labelOf(this.section());
}
