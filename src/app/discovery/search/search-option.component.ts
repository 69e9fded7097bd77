import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronForward } from 'ionicons/icons';

import type { SearchTermOption } from '../data/discovery.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';

/** One speciality, clinic, skill or doctor that a search means. */
@Component({
  selector: 'app-search-option',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button type="button" class="v-row" (click)="chosen.emit()">
      @if (option().imageURL; as picture) {
        <img [class]="group() === 'practitioner' ? 'v-avatar' : 'picture'" alt="" loading="lazy" [src]="picture" />
      } @else {
        <span class="v-icon-square"><ion-icon [src]="icon()" aria-hidden="true" /></span>
      }
      <span class="v-grow v-strong">{{
        option().localArray | translate: 'LANGARRAY' : 'name' : null : option().name
      }}</span>
      <ion-icon class="onward" [icon]="onward" aria-hidden="true" />
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
    .v-grow {
      overflow-wrap: anywhere;
    }
    .v-avatar {
      background: var(--v-mist);
      object-position: top;
    }
    .picture {
      flex: none;
      width: var(--v-target);
      height: var(--v-target);
      border-radius: var(--v-radius-m);
      object-fit: cover;
    }
    .onward {
      flex: none;
      color: var(--v-text-3);
      font-size: 20px;
    }
  `,
})
export class SearchOptionComponent {
  readonly option = input.required<SearchTermOption>();
  /** The kind of option: doctors have a round picture. */
  readonly group = input.required<string>();
  /** Stands in for a missing picture. */
  readonly icon = input<string>();
  readonly chosen = output();

  protected readonly onward = chevronForward;
}
