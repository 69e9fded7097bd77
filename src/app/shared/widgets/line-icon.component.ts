import { ChangeDetectionStrategy, Component, input } from '@angular/core';

const DRAWINGS = {
  back: 'M15.400 5.250 8.600 12l6.800 6.750',
  down: 'M5.250 8.600 12 15.400l6.750-6.800',
  forward: 'M12.500 5.250 19.300 12l-6.800 6.750M18.400 12H4.700',
  cross: 'm6 6 12 12M18 6 6 18',
  globe: 'M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18c-5 5-5 13 0 18 5-5 5-13 0-18M3 12h18',
} as const;

/** The icons of the first pages, which can't wait for the icon library. As large as the text around it. */
@Component({
  selector: 'app-line-icon',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `<svg viewBox="0 0 24 24"><path [attr.d]="drawings[name()]" /></svg>`,
  host: { 'aria-hidden': 'true', '[class.flip-rtl]': 'name() === "back" || name() === "forward"' },
  styles: `
    :host {
      display: inline-flex;
      flex: none;
    }
    svg {
      width: 1em;
      height: 1em;
      fill: none;
      stroke: currentColor;
      stroke-width: var(--stroke-width, 2.25);
      stroke-linecap: round;
      stroke-linejoin: round;
    }
  `,
})
export class LineIconComponent {
  readonly name = input.required<keyof typeof DRAWINGS>();

  protected readonly drawings = DRAWINGS;
}
