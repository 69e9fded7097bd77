import { Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { DashboardState } from '../dashboard.state';
import { colourOf } from './element-rules';
import { Taps } from './taps';

/** Opens the notifications, where there are any; a dot says that something is unread. */
@Component({
  selector: 'app-bell',
  imports: [IonIcon, TranslatePipe],
  template: `
    @if (state.isMyAlerts) {
      <button
        type="button"
        class="v-icon-round"
        [style.color]="colour()"
        [attr.aria-label]="
          (state.unreadAlertCount ? 'HOME#NOTIFY#UNREAD' : 'NOTIFICATION#PAGE#HEADER#TITLE') | translate
        "
        (click)="taps.openNotifications($event)"
      >
        <ion-icon src="./assets/icon/notifications_home.svg" aria-hidden="true" />
        @if (state.unreadAlertCount) {
          <span class="v-dot"></span>
        }
      </button>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    button {
      position: relative;
      width: 48px;
      height: 48px;
    }
    .v-dot {
      top: 12px;
      inset-inline-end: 12px;
    }
  `,
})
export class BellComponent {
  /** One of the theme's colour names. */
  readonly color = input<string>();

  protected readonly state = inject(DashboardState);
  protected readonly taps = inject(Taps);
  protected readonly colour = computed(() => colourOf(this.color()));
}
