import { Component, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { close } from 'ionicons/icons';
import { LanguageService } from '../../../core/language/language.service';
import { TranslatePipe } from '../../../core/translate/translate.pipe';

/** The frame of home's banners. A band: a card would seem to belong to the heading above it. */
@Component({
  selector: 'app-home-banner',
  imports: [IonIcon, TranslatePipe],
  template: `
    <div class="head">
      <ion-icon [icon]="icon()" aria-hidden="true" />
      <h2 class="v-strong">{{ heading() }}</h2>
      <button
        type="button"
        class="v-icon-round"
        [attr.aria-label]="('HEALTHPKG#SUCCESS#BUTTON#CLOSE' | translate) + comma + heading()"
        (click)="closed.emit()"
      >
        <ion-icon [icon]="cross" aria-hidden="true" />
      </button>
    </div>
    <ng-content />
  `,
  styles: `
    :host {
      display: block;
      max-height: 45vh;
      padding: var(--v-space-2) var(--v-margin);
      border-top: 1px solid var(--ion-border-color);
      background: var(--v-success-bg);
      overflow-y: auto;
    }
    .head {
      display: flex;
      align-items: center;
      gap: var(--v-space-2);
    }
    .head > ion-icon {
      flex: none;
      color: var(--ion-color-success);
      font-size: 24px;
    }
    h2 {
      flex: 1;
      min-width: 0;
      /* The server writes some in its own language. */
      unicode-bidi: plaintext;
    }
    button {
      margin-inline-end: calc(-1 * var(--v-space-2));
      background: none;
      color: var(--v-text-2);
    }
  `,
  host: { 'data-below-toasts': '' },
})
export class HomeBannerComponent {
  readonly heading = input.required<string>();
  /** As imported from `ionicons/icons`. */
  readonly icon = input.required<string>();
  readonly closed = output();

  protected readonly comma = inject(LanguageService).getComma();
  protected readonly cross = close;
}
