import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronDown, chevronForward, chevronUp } from 'ionicons/icons';
import { TranslatePipe } from '../../core/translate/translate.pipe';

export interface MenuEntry {
  /** Label key. */
  label: string;
  /** Follows the label. */
  detail?: () => string | undefined;
  /** The language of `detail`, where it isn't the screen's. */
  detailLang?: () => string | undefined;
  /** Without one the row stands indented, as part of the row above. */
  icon?: string;
  /** Always, when left out. */
  isShown?: () => boolean;
  /** Makes the row a switch. */
  isOn?: () => boolean;
  /** Makes the row the head of a group. */
  isOpen?: () => boolean;
  /** Something waits behind the row. */
  hasDot?: () => boolean;
  action: () => unknown;
}

/** A card of rows, each of them one target. Without a row to show there is no card. */
@Component({
  selector: 'app-menu-card',
  imports: [IonIcon, TranslatePipe],
  template: `
    @for (entry of shown(); track entry.label) {
      <button
        type="button"
        class="v-row"
        [attr.role]="entry.isOn ? 'switch' : null"
        [attr.aria-checked]="entry.isOn?.()"
        [attr.aria-expanded]="entry.isOpen?.()"
        [attr.aria-description]="entry.hasDot?.() ? ('ACCOUNT#CARD#HINT#WAITING' | translate) : null"
        (click)="entry.action()"
      >
        <span class="v-icon-square" [class.bare]="!entry.icon">
          @if (entry.icon) {
            <ion-icon [icon]="entry.icon" aria-hidden="true" />
          }
          @if (entry.hasDot?.()) {
            <span class="v-dot"></span>
          }
        </span>
        <span class="v-grow" [class.v-strong]="entry.icon"
          >{{ entry.label | translate }} <span [attr.lang]="entry.detailLang?.()">{{ entry.detail?.() }}</span></span
        >
        @if (entry.isOn) {
          <span class="switch"></span>
        } @else {
          <ion-icon class="v-quiet" [icon]="chevronOf(entry)" [flipRtl]="!entry.isOpen" aria-hidden="true" />
        }
      </button>
    }
  `,
  styles: `
    :host(.v-card:empty) {
      display: none;
    }
    .v-icon-square {
      position: relative;
    }
    .v-icon-square.bare {
      background: none;
    }
    .v-dot {
      inset-block-start: -2px;
      inset-inline-start: -2px;
    }
    .v-row > span.v-grow {
      flex-basis: 0;
      /* Large text sends the row's end to the next line before it breaks a word. */
      min-width: auto;
      max-width: 100%;
      overflow-wrap: break-word;
    }
    .v-row > :is(ion-icon, .switch) {
      flex: none;
      margin-inline-start: auto;
      font-size: 20px;
    }
    /* Only drawn: the row is the control, and Ionic's would be a second one inside it. */
    .switch {
      width: 51px;
      padding: 2px;
      border-radius: var(--v-radius-full);
      background: var(--v-control);
      transition:
        background var(--v-base),
        padding var(--v-base) var(--v-ease);
    }
    .switch::before {
      content: '';
      display: block;
      width: 27px;
      height: 27px;
      border-radius: 50%;
      background: var(--ion-background-color);
      box-shadow: var(--v-shadow-1);
    }
    [aria-checked='true'] > .switch {
      padding-inline-start: 22px;
      background: var(--ion-color-primary);
    }
  `,
  host: { class: 'v-card v-rows' },
})
export class MenuCardComponent {
  readonly entries = input.required<MenuEntry[]>();

  protected shown(): MenuEntry[] {
    return this.entries().filter((entry) => entry.isShown?.() ?? true);
  }

  protected chevronOf({ isOpen }: MenuEntry): string {
    if (!isOpen) return chevronForward;
    return isOpen() ? chevronUp : chevronDown;
  }
}
