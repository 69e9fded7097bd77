import { Component } from '@angular/core';
import { TranslatePipe } from '../../core/translate/translate.pipe';

/** Says of a notification that it is unread. */
@Component({
  selector: 'app-new-mark',
  imports: [TranslatePipe],
  template: `{{ 'APPTCARD#ALERT#UNREAD' | translate }}`,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 6px;
      color: var(--ion-color-primary);
      font: var(--v-type-caption);
    }
    :host::before {
      content: '';
      width: 8px;
      height: 8px;
      border-radius: 50%;
      background: currentColor;
    }
  `,
})
export class NewMarkComponent {}
