import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { CountryNamePipe } from '../../shared/inputs/country-name';
import { FlagComponent } from '../../shared/inputs/flag.component';
import type { CountryRow } from '../../shared/inputs/input.types';
import { LineIconComponent } from '../../shared/widgets/line-icon.component';

/** Flag and dial code in front of a mobile number. */
@Component({
  selector: 'app-country-chip',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [CountryNamePipe, FlagComponent, LineIconComponent],
  template: `
    <button
      type="button"
      class="in-country"
      aria-haspopup="dialog"
      [attr.aria-label]="(country() | countryName) + ' +' + country()?.[2]"
      [disabled]="disabled()"
      (click)="tapped.emit()"
    >
      <app-flag [code]="country()?.[1]" />
      <span>+{{ country()?.[2] }}</span>
      <app-line-icon name="down" />
    </button>
  `,
  styles: `
    app-line-icon {
      font-size: 18px;
    }
  `,
})
export class CountryChipComponent {
  readonly country = input<CountryRow>();
  readonly disabled = input(false);
  readonly tapped = output();
}
