import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';

/** Stands in for a card while a list loads. */
@Component({
  selector: 'app-empty-card',
  imports: [IonSkeletonText],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <ion-skeleton-text animated class="v-arch" />
    <div>
      @for (width of [70, 45, 90]; track width) {
        <ion-skeleton-text animated [style.width.%]="width" />
      }
    </div>
  `,
  styles: `
    :host(.v-card) {
      display: flex;
      align-items: center;
      gap: 14px;
    }
    div {
      flex: 1;
      margin-block: calc(-1 * var(--v-space-3));
    }
    .v-arch {
      width: 60px;
    }
  `,
  host: { class: 'v-card', 'aria-hidden': 'true' },
})
export class EmptyCardComponent {}
