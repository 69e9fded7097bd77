import { Component, booleanAttribute, input } from '@angular/core';

import { MasterTranslatePipe } from '../../core/translate/master-translate.pipe';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { ShownPipe } from '../../shared/pipes/moment';
import type { PackageSubscription } from '../data/packages.types';
import { modeText } from './my-package';

/** For whom a package was bought, how long it can be used, and where. Its children are rows above. */
@Component({
  selector: 'app-package-facts',
  imports: [MasterTranslatePipe, ShownPipe, TranslatePipe],
  template: `
    @let bought = subscription();
    <dl class="v-price">
      <ng-content />
      @if (bought.orderedBy) {
        <div>
          <dt>{{ 'MYPKGPREVIEW#LABEL#PURCHASED_FOR' | translate }}</dt>
          <dd>
            <bdi>{{ bought.orderedBy }}</bdi>
          </dd>
        </div>
      }
      @for (date of dates(bought); track date.label) {
        <div>
          <dt>{{ date.label | translate }}</dt>
          <dd>{{ date.value | shown: 'DAY' }}</dd>
        </div>
      }
      <div>
        <dt>{{ 'MYPKGPREVIEW#LABEL#FAC' | translate }}</dt>
        <dd>{{ bought.facilityId | masterTranslate: 'FACNAME' }}</dd>
      </div>
      @if (showMode() && bought.modeOfService) {
        <div>
          <dt>{{ 'MYPKGPREVIEW#LABEL#MODEOFSERVICE' | translate }}</dt>
          <dd>{{ modeText(bought) | translate }}</dd>
        </div>
      }
    </dl>
  `,
})
export class PackageFactsComponent {
  readonly subscription = input.required<PackageSubscription>();
  readonly showMode = input(false, { transform: booleanAttribute });

  protected readonly modeText = modeText;

  protected dates({ cancelledDateTm, validFrom, validTo }: PackageSubscription) {
    if (cancelledDateTm) return [{ label: 'MYPKGPREVIEW#LABEL#CANCELLED', value: cancelledDateTm }];
    return [
      { label: 'MYPKGPREVIEW#LABEL#VALID_FROM', value: validFrom },
      { label: 'MYPKGPREVIEW#LABEL#VALID_TILL', value: validTo },
    ].filter(({ value }) => value);
  }
}
