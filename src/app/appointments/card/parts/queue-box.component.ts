import { ChangeDetectionStrategy, Component, input } from '@angular/core';

import { TranslatePipe } from '../../../core/translate/translate.pipe';

@Component({
  selector: 'app-queue-box',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <span class="v-caption">{{ 'APPTPREVIEW#QUEUE#TITLE#QUEUENO' | translate }}</span>
    &ngsp;
    <bdi class="v-title">{{ number() | translate: 'NUMBERS' }}</bdi>
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
      flex-direction: column;
      align-items: center;
      padding: 6px var(--v-space-3);
      border-radius: var(--v-radius-m);
      background: var(--v-mist);
      color: var(--ion-color-primary);
    }
  `,
})
export class QueueBoxComponent {
  readonly number = input.required<string | number>();
}
