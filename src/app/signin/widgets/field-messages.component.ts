import { Component, input } from '@angular/core';

/** What is wrong with an entry, one line for each text. */
@Component({
  selector: 'app-field-messages',
  template: `
    <img src="assets/icon/error_circle.svg" alt="" />
    <div>
      @for (message of messages(); track $index) {
        <p>{{ message }}</p>
      }
    </div>
  `,
  // Not an icon control, whose library the first page can do without.
  styles: `
    img {
      flex: none;
      width: 1.25rem;
      height: 1.25rem;
    }
  `,
  host: { role: 'alert', class: 'in-error' },
})
export class FieldMessagesComponent {
  readonly messages = input.required<readonly string[]>();
}
