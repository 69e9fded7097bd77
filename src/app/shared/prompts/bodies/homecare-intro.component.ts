import { Component, inject, input } from '@angular/core';

import { ProviderSettings } from '../../../core/settings/provider-settings';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import type { PromptInputs } from '../prompt.types';

/** Home care in one picture and one sentence. */
@Component({
  selector: 'app-prompt-homecare-intro',
  imports: [TranslatePipe],
  template: `
    @if (homecareIntroImage) {
      <img [src]="homecareIntroImage" alt="" />
    }
    <p>{{ 'HHC#CONSENT#LABEL#MSG' | translate }}</p>
  `,
  styles: `
    :host(.v-notice) {
      gap: var(--v-space-4);
      margin-top: var(--v-space-3);
    }
    img {
      width: 100%;
      border-radius: var(--v-radius-l);
    }
  `,
  host: { class: 'v-notice' },
})
export class HomecareIntroComponent {
  readonly prompt = input<PromptInputs>();

  protected readonly homecareIntroImage = inject(ProviderSettings).getHomecareIntroImage();
}
