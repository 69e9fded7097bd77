import { Component, computed, inject, input } from '@angular/core';

import { LanguageService } from '../../../core/language/language.service';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { markupDirection } from '../../../core/util/markup-direction';
import { preparationOf } from '../../../core/util/preparation';
import { OwnOrderPipe } from '../../pipes/own-order';
import { DisplayCurrencyComponent } from '../../widgets/display-currency.component';
import type { PromptCareElement, PromptInputs } from '../prompt.types';

/** What a service costs, asks of the patient and includes. The server's HTML is cleaned as it is bound. */
@Component({
  selector: 'app-prompt-service-details',
  imports: [DisplayCurrencyComponent, OwnOrderPipe, TranslatePipe],
  templateUrl: './service-details.component.html',
  styleUrl: './service-details.component.css',
})
export class ServiceDetailsComponent {
  readonly prompt = input.required<PromptInputs>();

  private readonly comma = inject(LanguageService).getComma();

  protected readonly service = computed(() => {
    const { doctorService, careElement } = this.prompt();
    return doctorService
      ? { name: doctorService.serviceDesc, cost: doctorService.totalAmount, about: doctorService.careElement }
      : { name: careElement?.name, cost: careElement?.serviceCost, about: careElement };
  });
  protected readonly samples = computed(() =>
    (this.service().about?.samples ?? []).flatMap(({ desc }) => desc || []).join(this.comma),
  );

  /** The patient may have to fast: some hospitals write it here only. */
  protected readonly preparation = computed(() => preparationOf(this.service().about?.hcInstructions));

  protected readonly direction = computed(() => markupDirection(this.service().about?.conceptDesc));

  /** A server's empty page is none. */
  protected hasParameters({ conceptDesc }: PromptCareElement): boolean {
    return !!conceptDesc && conceptDesc !== '<html></html>';
  }

  protected showPrerequisite(about: PromptCareElement): void {
    about.isPrerequisiteAppl = true;
  }
}
