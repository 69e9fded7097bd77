import { ChangeDetectionStrategy, Component } from '@angular/core';

/** Stands in for a card while a list loads. */
@Component({
  selector: 'app-empty-card',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <i class="v-arch"></i>
    <div><i style="width: 70%"></i><i style="width: 45%"></i><i style="width: 90%"></i></div>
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
    i {
      display: block;
      height: 14px;
      margin-block: var(--v-space-3);
      border-radius: 7px;
      background: var(--v-mist-2);
      animation: v-pulse 1.2s ease-in-out infinite alternate;
    }
    .v-arch {
      width: 60px;
      height: auto;
      margin: 0;
      border-radius: var(--v-radius-arch);
    }
  `,
  host: { class: 'v-card', 'aria-hidden': 'true' },
})
export class EmptyCardComponent {}
