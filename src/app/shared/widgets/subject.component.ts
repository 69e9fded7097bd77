import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';

/** Ends the name of a button that the eye tells from others by its place: "Pay now", and the visit that is paid. */
@Component({
  selector: 'app-subject',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `{{ text() }}`,
  host: { class: 'v-hidden' },
})
export class SubjectComponent {
  readonly of = input.required<readonly (string | null | undefined)[]>();

  private readonly comma = inject(LanguageService).getComma();
  protected readonly text = computed(() => ['', ...this.of().filter(Boolean)].join(this.comma));
}
