import { Component, input } from '@angular/core';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { OwnOrderPipe } from '../../pipes/own-order';
import type { PromptInputs } from '../prompt.types';
import { PackageServiceComponent } from './package-service.component';

/** The services of one group of a package, and what the package asks of the patient. */
@Component({
  selector: 'app-prompt-included-services',
  imports: [OwnOrderPipe, PackageServiceComponent, TranslatePipe],
  template: `
    @if (prompt().selectedPackage?.instructions | translate: 'LANGARRAY' : 'instruction'; as instruction) {
      <section class="v-card warning">
        <h3 class="v-strong">{{ 'HEALTH_PKG#LABEL#INSTRUCTION' | translate }}</h3>
        <p>{{ instruction | ownOrder }}</p>
      </section>
    }
    <section class="v-card">
      <h3 class="v-strong">{{ 'HEALTH_PKG#LABEL#TESTINCLUDED' | translate }}</h3>
      @for (service of prompt().groupedServices?.includedServices; track $index) {
        <app-package-service [service]="service" />
      }
    </section>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--v-space-3);
      margin-top: var(--v-space-4);
    }
    .warning {
      border-color: transparent;
      background: var(--v-warning-bg);
    }
    .warning h3 {
      color: var(--ion-color-warning);
    }
  `,
})
export class IncludedServicesComponent {
  readonly prompt = input.required<PromptInputs>();
}
