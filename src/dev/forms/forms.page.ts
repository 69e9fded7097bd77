import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';

import { PageComponent } from '../../app/shared/widgets/page.component';
import { FORMS } from './entries';

@Component({
  selector: 'app-forms-page',
  imports: [PageComponent, RouterLink],
  template: `
    <app-page heading="Forms">
      @for (form of forms; track form[0]) {
        <a class="v-row" [routerLink]="'/forms/' + form[0]">{{ form[1].title }}</a>
      }
    </app-page>
  `,
})
export class FormsPage {
  protected readonly forms = Object.entries(FORMS);
}
