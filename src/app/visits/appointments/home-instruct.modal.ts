import { Component, computed, inject, input } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { markupDirection } from '../../core/util/markup-direction';
import { preparationOf } from '../../core/util/preparation';
import { OwnOrderPipe } from '../../shared/pipes/own-order';
import { type HomeCareOffering, descriptionOf, samplesOf } from './offering';

const TITLE = 'SERVICE#LIST#MODAL#LABEL#INSTRUCTIONS';

/** How to prepare for one service. It has no buttons: a tap beside it closes it. */
@Component({
  selector: 'app-home-instruct-modal',
  imports: [OwnOrderPipe, TranslatePipe],
  template: `
    @let item = service();
    <h2 class="v-title">{{ item.value | translate: 'LANGARRAY' : 'name' : null : item.name | ownOrder }}</h2>
    <div class="v-stack" tabindex="0">
      @if (samplesOf(item, comma); as samples) {
        <p>
          {{ 'Sample_required:' | translate }} <b>{{ samples | ownOrder }}</b>
        </p>
      }
      @if (description(); as html) {
        <div class="v-markup" [attr.dir]="direction()" [innerHTML]="html"></div>
      }
      @if (notice(); as notice) {
        <div class="v-note">
          <div>
            @if (notice.heading) {
              <b class="v-small-strong">{{ notice.heading | ownOrder }}</b>
            }
            <p>{{ notice.description | ownOrder }}</p>
          </div>
        </div>
      }
    </div>
  `,
  styles: `
    .v-stack {
      margin-top: var(--v-space-4);
      overflow-wrap: anywhere;
    }
  `,
})
export class HomeInstructModalComponent {
  static readonly dialogLabel = TITLE;

  readonly service = input.required<HomeCareOffering>();

  protected readonly description = computed(() => descriptionOf(this.service()));
  protected readonly direction = computed(() => markupDirection(this.description()));
  protected readonly samplesOf = samplesOf;
  protected readonly comma = inject(LanguageService).getComma();
  protected readonly notice = computed(() => preparationOf(this.service().hcInstructions));
}
