import { Component, inject } from '@angular/core';
import { Router, RouterLink } from '@angular/router';

import { PageComponent } from '../../app/shared/widgets/page.component';
import { FORMS } from './entries';

/** Sections of their own that show what belongs to forms. */
const SECTIONS = ['conversations', 'drop-downs', 'filled-forms', 'form-pieces'];

@Component({
  selector: 'app-forms-page',
  imports: [PageComponent, RouterLink],
  template: `
    <app-page heading="Forms">
      @for (entry of entries; track entry.path) {
        <a class="v-row" [routerLink]="'/' + entry.path">{{ entry.title }}</a>
      }
    </app-page>
  `,
})
export class FormsPage {
  protected readonly entries = [
    ...Object.entries(FORMS).map(([name, { title }]) => ({ path: `forms/${name}`, title })),
    ...inject(Router).config.filter(({ path = '' }) => SECTIONS.includes(path)),
  ];
}
