import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { searchOutline } from 'ionicons/icons';

/** Looks like a search field, and opens the page that searches. */
@Component({
  selector: 'app-search-button',
  imports: [IonIcon],
  template: `
    <button type="button" (click)="opened.emit()">
      <ion-icon name="search-outline" class="flip-rtl" aria-hidden="true" />
      <span>{{ text() }}</span>
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
    button {
      display: flex;
      align-items: center;
      gap: 10px;
      width: 100%;
      min-height: 48px;
      padding: var(--v-space-2) 14px;
      border: 0;
      border-radius: var(--v-radius-m);
      box-shadow: inset 0 0 0 1px var(--v-control);
      background: none;
      color: var(--v-text-3);
      font: var(--v-type-body);
      text-align: start;
    }
    ion-icon {
      flex: none;
      font-size: 22px;
    }
    span {
      min-width: 0;
      overflow-wrap: anywhere;
    }
  `,
})
export class SearchButtonComponent {
  /** As it is shown. */
  readonly text = input.required<string>();
  readonly opened = output();

  constructor() {
    addIcons({ searchOutline });
  }
}
