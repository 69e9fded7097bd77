import { Component, inject, input } from '@angular/core';

import { LanguageService } from '../../../core/language/language.service';
import { MasterDataState } from '../../../core/master/master-data.state';
import type { LocalizedText } from '../../../core/master/master.types';
import { textOrFirst } from '../../../core/translate/localized-text';
import { markupDirection } from '../../../core/util/markup-direction';
import type { PromptInputs } from '../prompt.types';

/** The terms of a video consultation. They are the server's HTML, which Angular cleans as it binds it. */
@Component({
  selector: 'app-prompt-video-terms',
  template: `<div class="v-markup" [attr.dir]="direction" [innerHTML]="tandc"></div>`,
  styles: `
    div {
      margin-top: var(--v-space-3);
      overflow-wrap: anywhere;
    }
    div ::ng-deep p + p {
      margin-top: var(--v-space-3);
    }
  `,
})
export class VideoTermsComponent {
  readonly prompt = input<PromptInputs>();

  private readonly directive = inject(MasterDataState)
    .getDirectiveByDirectiveGroup('VIDCONSTC')
    ?.find(({ code }) => code === 'VIDCONSTC');
  private readonly detail = this.directive?.concepts?.[0]?.['detail'] as LocalizedText | undefined;

  protected readonly tandc =
    textOrFirst(this.detail, inject(LanguageService).getCurrentLanguage(), 'packageContent') ?? '';
  protected readonly direction = markupDirection(this.tandc);
}
