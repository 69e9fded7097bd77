import { Component, computed, effect, inject, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';
import { WebPages } from '../../core/device/web-pages';
import { httpClientWithoutInterceptor } from '../../core/http/plain-http';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { PageComponent } from '../../shared/widgets/page.component';

const VIEWS = [
  {
    type: 'TC',
    title: 'MANAGE#DATA#PRIVACY#HEADER#TITLE#TERMS#CONDITION',
    heading: 'Terms and conditions',
    path: 'static/tos/',
  },
  {
    type: 'PN',
    title: 'MANAGE#DATA#PRIVACY#HEADER#TITLE#PRIVACY#NOTICE',
    heading: 'Privacy notice',
    path: 'static/pp/',
  },
];

/** The provider's terms or its privacy notice, inside the app. No page opens it yet. */
@Component({
  selector: 'app-terms-condition',
  imports: [LoadStateComponent, PageComponent, TranslatePipe],
  template: `
    @let shown = view();
    <app-page [heading]="shown ? (shown.title | translate) : ''">
      @if (shown) {
        <h2 lang="en">{{ shown.heading }}</h2>
        <app-load-state [of]="content"
          ><article class="text v-markup" tabindex="0" [innerHTML]="content.value()"></article
        ></app-load-state>
      }
    </app-page>
  `,
  styles: `
    h2 {
      margin-block: var(--v-space-2);
    }
    .text ::ng-deep :is(h2, h3) {
      margin-top: var(--v-space-5);
      font: var(--v-type-strong);
    }
    .text ::ng-deep p {
      margin-top: var(--v-space-1);
      color: var(--v-text-2);
    }
  `,
})
export class TermsConditionPage {
  private readonly http = httpClientWithoutInterceptor();
  private readonly webPages = inject(WebPages);
  /** The outlet hands it over only once the page is made. */
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap);

  protected readonly view = computed(() => VIEWS.find(({ type }) => type === this.query()?.get('type')));
  protected readonly content = new Load(
    () => this.http.get(this.webPages.addressOf(this.view()?.path ?? ''), { responseType: 'text' }).pipe(map(bodyOf)),
    (markup) => !markup,
  );

  constructor() {
    effect(() => this.view() && untracked(() => this.content.load()));
  }
}

/** Without the page's own title and landmark. The template's binding sanitises it. */
function bodyOf(page: string): string {
  const { body } = new DOMParser().parseFromString(page, 'text/html');
  body.querySelector('h1')?.remove();
  body.querySelectorAll('main').forEach((main) => main.replaceWith(...main.childNodes));
  return body.innerHTML.trim();
}
