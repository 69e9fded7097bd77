import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDown } from 'ionicons/icons';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { DashboardElementComponent } from './element-base';
import { TapTargetDirective } from './tap-target.directive';

/** A row with a title between two pictures; one that expands shows its children below. */
@Component({
  selector: 'app-list-item',
  imports: [IonIcon, NgTemplateOutlet, TapTargetDirective, TranslatePipe],
  template: `
    @if (item().accordian) {
      <button type="button" class="v-row" [attr.aria-expanded]="isOpen()" (click)="toggle()">
        <ng-container *ngTemplateOutlet="row" />
        <ion-icon name="chevron-down" aria-hidden="true" />
      </button>
      @if (isOpen() && hasSubItems()) {
        <div class="v-stack"><ng-content /></div>
      }
    } @else {
      <div class="v-row" [appTapTarget]="item()"><ng-container *ngTemplateOutlet="row" /></div>
    }

    <ng-template #row>
      <ng-container *ngTemplateOutlet="picture; context: { $implicit: item().image?.start, isFramed: true }" />
      <span class="v-grow v-strong">{{ item().title | translate }}</span>
      <ng-container *ngTemplateOutlet="picture; context: { $implicit: item().image?.end }" />
    </ng-template>
    <ng-template #picture let-picture let-isFramed="isFramed">
      @if (picture?.type === 'icon') {
        <span class="icon" [class.framed]="isFramed">
          <ion-icon [src]="picture.url" [flipRtl]="points(picture.url)" aria-hidden="true" />
        </span>
      } @else if (picture?.url) {
        <img alt="" [src]="picture.url" />
      }
    </ng-template>
  `,
  styles: `
    :host {
      display: block;
    }
    :host(.divided) {
      border-bottom: 1px solid var(--ion-border-color);
    }
    .v-row {
      flex-wrap: wrap;
      row-gap: var(--v-space-1);
      overflow-wrap: anywhere;
      outline-offset: -3px;
    }
    /* A chevron that large text moves to a line of its own stays at the end. */
    .v-row > :last-child {
      margin-inline-start: auto;
    }
    .v-stack {
      padding-bottom: var(--v-space-3);
    }
    /* Rows keep their dividers; the last one gives way to that below it. */
    .v-stack:has(> app-element > app-list-item) {
      gap: 0;
      margin-bottom: -1px;
      padding: 0;
    }
    .icon {
      display: grid;
      flex: none;
      place-items: center;
      color: var(--v-text-2);
      font-size: 20px;
    }
    .framed {
      width: var(--v-target);
      height: var(--v-target);
      border-radius: var(--v-radius-m);
      background: var(--v-mist);
      color: var(--ion-color-primary);
      font-size: 24px;
    }
    img {
      flex: none;
      width: 3em;
      height: 3em;
      border-radius: var(--v-radius-s);
      object-fit: cover;
    }
    [aria-expanded='true'] > ion-icon {
      rotate: 180deg;
    }
  `,
  host: {
    '[attr.data-id]': 'item().id',
    '[class.divided]': '(item().lines ?? "none") !== "none"',
    '(click)': 'handleClick($event)',
  },
})
export class DashboardListItemComponent extends DashboardElementComponent {
  private readonly isWanted = signal(false);
  protected readonly isOpen = computed(() => this.isWanted() && (this.isLoggedIn() || !this.item().signinIfUnsigned));

  constructor() {
    super();
    addIcons({ chevronDown });
  }

  protected toggle(): void {
    this.isWanted.set(!this.isOpen());
  }

  /** Arrows follow the direction of reading. */
  protected points(url = ''): boolean {
    return /arrow|chevron/.test(url);
  }
}
