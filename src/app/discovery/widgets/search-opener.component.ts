import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { searchOutline } from 'ionicons/icons';

/** Looks like a search field, and leads to the page where the patient types. */
@Component({
  selector: 'app-search-opener',
  imports: [IonIcon],
  template: `
    <button type="button" (click)="opened.emit()">
      <ion-icon [icon]="icon" class="flip-rtl" aria-hidden="true" />
      @if (text()) {
        <span class="v-hidden">{{ placeholder() }}</span>
      }
      <span class="text" [class.typed]="text()">{{ text() || placeholder() }}</span>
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
      padding: var(--v-space-1) 14px;
      border: 0;
      border-radius: var(--v-radius-m);
      background: none;
      box-shadow: inset 0 0 0 1px var(--v-control);
      color: var(--v-text-3);
      text-align: start;
    }
    ion-icon {
      flex: none;
      font-size: 22px;
    }
    .text {
      min-width: 0;
      overflow-wrap: anywhere;
    }
    .typed {
      color: var(--ion-text-color);
    }
  `,
})
export class SearchOpenerComponent {
  readonly placeholder = input.required<string>();
  /** What was searched for. */
  readonly text = input<string>();
  readonly opened = output();

  protected readonly icon = searchOutline;
}
