import { NgComponentOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';

import type { FormSection } from '../model/form.types';
import { FormState } from '../state/form-state';
import { FIELD_COMPONENTS } from './field-components';
import { SectionPreviewComponent } from './section-preview.component';

/** Draws one field of a form: to fill in, or only to read. */
@Component({
  selector: 'app-section',
  imports: [NgComponentOutlet, SectionPreviewComponent],
  template: `
    @if (form.isReadOnly(section())) {
      <app-section-preview [section]="section()" />
    } @else {
      <ng-container *ngComponentOutlet="component(); inputs: inputs()" />
    }
  `,
  styles: `
    :host,
    :host ::ng-deep > :not([hidden]) {
      display: block;
    }
    /* In large letters a single word can be wider than the page. */
    :host {
      overflow-wrap: anywhere;
    }
  `,
})
export class SectionHostComponent {
  readonly section = input.required<FormSection>();

  protected readonly form = inject(FormState);
  protected readonly inputs = computed(() => ({ section: this.section() }));
  protected readonly component = computed(() => FIELD_COMPONENTS[this.section().type] ?? null);
}
