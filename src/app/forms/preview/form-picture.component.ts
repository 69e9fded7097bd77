import { Component, computed, effect, inject, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { refreshOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PictureAddresses } from './picture-addresses';

/** A picture of a form, small until it is tapped. */
@Component({
  selector: 'app-form-picture',
  imports: [IonIcon, TranslatePipe],
  template: `
    @if (address(); as url) {
      <button type="button" [class.zoomed]="isZoomed()" [attr.aria-pressed]="isZoomed()" (click)="toggle()">
        <img loading="lazy" [src]="url" [alt]="name()" (error)="findAnew()" />
      </button>
    } @else if (address() === null) {
      <button type="button" class="lost" (click)="addresses.askAgain(picture())">
        <ion-icon [icon]="icon" aria-hidden="true" />{{ 'msg_try_again' | translate }}
      </button>
    } @else {
      <span class="coming" role="status" [attr.aria-label]="'LOADSTATE#LOADING' | translate"></span>
    }
  `,
  styles: `
    :host {
      display: inline-block;
      max-width: 100%;
      padding-top: var(--v-space-1);
      vertical-align: top;
    }
    :host:has(.zoomed) {
      display: block;
      width: 100%;
    }
    button,
    .coming {
      display: block;
      max-width: 100%;
      padding: 0;
      border: 0;
      border-radius: var(--v-radius-s);
      background: var(--v-mist);
      overflow: hidden;
    }
    img {
      display: block;
      width: 72px;
      height: 72px;
      background: var(--ion-background-color);
      object-fit: contain;
    }
    button:not(.lost) {
      border: 1px solid var(--ion-border-color);
    }
    .zoomed,
    .zoomed img {
      width: 100%;
      height: auto;
    }
    .lost {
      display: inline-flex;
      align-items: center;
      gap: var(--v-space-2);
      min-height: var(--v-target);
      padding: 0 var(--v-space-4);
      color: var(--ion-color-primary);
      font: var(--v-type-small-strong);
    }
    .coming {
      width: 72px;
      height: 72px;
      background: var(--v-mist-2);
      animation: v-pulse 1.2s ease-in-out infinite alternate;
    }
  `,
})
export class FormPictureComponent {
  /** Its content, an address, or its path on the server. */
  readonly picture = input.required<string>();
  /** What it shows. */
  readonly name = input('');

  protected readonly addresses = inject(PictureAddresses);
  protected readonly address = computed(() => this.addresses.addressOf(this.picture()));
  protected readonly isZoomed = signal(false);
  protected readonly icon = refreshOutline;
  private isAskedAgain = false;

  constructor() {
    effect(() => this.addresses.ask(this.picture()));
  }

  /** The address may be from yesterday. A new one that leads nowhere either is the patient's to ask for. */
  protected findAnew(): void {
    if (this.isAskedAgain) return this.addresses.markLost(this.picture());
    this.isAskedAgain = true;
    this.addresses.askAgain(this.picture());
  }

  protected toggle(): void {
    this.isZoomed.update((isZoomed) => !isZoomed);
  }
}
