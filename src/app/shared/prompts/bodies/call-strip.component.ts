import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { callOutline } from 'ionicons/icons';

import { takeClickAction } from '../../../core/translate/terms-links';
import { TranslatePipe } from '../../../core/translate/translate.pipe';

/** A line that offers to call the contact centre. */
@Component({
  selector: 'app-call-strip',
  imports: [IonIcon, TranslatePipe],
  template: `
    <ion-icon [src]="icon" aria-hidden="true" />
    @if (marked()) {
      <p [innerHTML]="text() | translate: 'TERMSPRIVACY'"></p>
    } @else {
      <p>{{ text() | translate }}</p>
      <button type="button" class="v-link" (click)="dial.emit()">
        {{ 'REGISTER#INS#FETCH#MSG#CALL' | translate }}
      </button>
    }
  `,
  styles: `
    :host(.v-note) {
      flex-wrap: wrap;
      row-gap: 0;
    }
    p {
      flex: 1 1 6rem;
    }
    button {
      margin-block: -10px;
    }
  `,
  host: { class: 'v-note', '(click)': 'onClick($event)', '(keydown.enter)': 'onClick($event)' },
})
export class CallStripComponent {
  /** Label key. */
  readonly text = input.required<string>();
  /** The text holds the link itself, between two "%call%" marks. */
  readonly marked = input(false);
  readonly dial = output();

  protected readonly icon = callOutline;

  protected onClick(event: Event): void {
    if (takeClickAction(event) === 'LINKPAT') this.dial.emit();
  }
}
