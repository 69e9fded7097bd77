import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** One dot for each step; the current one is longer. */
@Component({
  selector: 'app-progress-dots',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (step of steps(); track $index) {
      <i [class.current]="$index === current()"></i>
    }
  `,
  host: { 'aria-hidden': 'true' },
  styles: `
    :host {
      display: flex;
      justify-content: center;
      gap: var(--v-space-2);
    }
    i {
      width: 8px;
      height: 8px;
      border-radius: var(--v-radius-full);
      background: var(--v-control);
      transition: width var(--v-base) var(--v-ease);
    }
    .current {
      width: 22px;
      background: var(--ion-color-primary);
    }
  `,
})
export class ProgressDotsComponent {
  readonly steps = input.required<readonly unknown[]>();
  readonly current = input.required<number>();
}
