import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/** What is wrong with an entry, one line for each text. */
@Component({
  selector: 'app-field-messages',
  imports: [IonIcon],
  template: `
    <ion-icon src="./assets/icon/error_circle.svg" aria-hidden="true" />
    <div>
      @for (message of messages(); track $index) {
        <p>{{ message }}</p>
      }
    </div>
  `,
  host: { role: 'alert', class: 'in-error' },
})
export class FieldMessagesComponent {
  readonly messages = input.required<readonly string[]>();
}
