import { Component, computed } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { fileOf } from '../../../shared/widgets/named-icons';
import { DashboardElementComponent } from './element-base';
import { colourOf } from './element-rules';

const SIZES = ['small', 'default', 'large'] as const;

@Component({
  selector: 'app-dashboard-button',
  imports: [IonButton, IonIcon, TranslatePipe],
  template: `
    @let button = item();
    <ion-button
      [color]="button.color"
      [expand]="button.expand"
      [fill]="button.fill"
      [size]="size()"
      [shape]="button.shape"
      [style]="button.style"
    >
      @if (button.startIcon; as name) {
        <ion-icon slot="start" aria-hidden="true" [name]="name" [src]="fileOf(name)" [color]="button.iconColor" />
      }
      <span [style.color]="textColour()">{{ button.value | translate }}</span>
      @if (button.endIcon; as name) {
        <ion-icon slot="end" aria-hidden="true" [name]="name" [src]="fileOf(name)" [color]="button.iconColor" />
      }
    </ion-button>
  `,
  styles: `
    :host {
      display: block;
      pointer-events: none;
    }
    ion-button {
      pointer-events: auto;
    }
  `,
  host: { '(click)': 'handleClick($event)' },
})
export class DashboardButtonComponent extends DashboardElementComponent {
  protected readonly size = computed(() => SIZES.find((size) => size === this.item().size));
  protected readonly textColour = computed(() => colourOf(this.item().textColor));
  protected readonly fileOf = fileOf;
}
