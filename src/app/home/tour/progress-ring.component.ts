import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { LineIconComponent } from '../../shared/widgets/line-icon.component';

/** The picture of a button that leads on: an arrow within a ring that fills from step to step. */
@Component({
  selector: 'app-progress-ring',
  imports: [LineIconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <svg viewBox="0 0 80 80">
      <circle cx="40" cy="40" r="35" />
      <circle
        class="arc"
        cx="40"
        cy="40"
        r="35"
        transform="rotate(-90 40 40)"
        pathLength="1"
        stroke-dasharray="1"
        [style.stroke-dashoffset]="1 - share()"
        [style.opacity]="share() ? 1 : 0"
      />
    </svg>
    <app-line-icon name="forward" />
  `,
  host: { 'aria-hidden': 'true' },
  styles: `
    :host {
      --ring: 80px;
      display: grid;
      place-items: center;
      width: var(--ring);
      height: var(--ring);
    }
    :host > * {
      grid-area: 1 / 1;
    }
    svg {
      width: 100%;
    }
    circle {
      fill: none;
      stroke: var(--v-mist-2);
      stroke-width: 3;
    }
    .arc {
      stroke: var(--ion-color-primary);
      stroke-linecap: round;
      transition:
        stroke-dashoffset var(--v-slow) var(--v-ease),
        opacity 1s;
    }
    app-line-icon {
      padding: calc(0.175 * var(--ring));
      border-radius: 50%;
      background: var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
      font-size: calc(0.35 * var(--ring));
    }
  `,
})
export class ProgressRingComponent {
  /** From 0 to 1. */
  readonly share = input.required<number>();
}
