import { Component, type Provider, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import type { FormSection, FormTopic } from '../app/forms/model/form.types';
import { SectionHostComponent } from '../app/forms/section/section.component';
import { FieldEventsService } from '../app/forms/state/field-events.service';
import type { FormContext } from '../app/forms/state/form-context.types';
import { FormState } from '../app/forms/state/form-state';
import { provideMemoryStore } from './memory-store';
import { provideServer } from './server';

/** The open fields of a form, without what the renderer puts around them. */
@Component({
  selector: 'app-form-fields',
  imports: [SectionHostComponent],
  providers: [FieldEventsService, FormState],
  template: `
    @for (topic of form.visibleTopics; track topic) {
      @for (section of form.fieldsOf(topic); track section) {
        <app-section [section]="section" [attr.data-code]="section.domainCode" />
      }
    }
  `,
})
class FormFieldsComponent {
  readonly form = inject(FormState);
}

/** A codified field, as most rules want it. */
export function field(type: string, domainCode: string, more: Partial<FormSection> = {}): FormSection {
  return { type, domainCode, codify: 'Y', domainName: domainCode, domainControls: {}, ...more };
}

export const answers = (...texts: string[]) =>
  texts.map((text) => ({ code: text, localName: [{ locale: 'en', text }] }));

/** Draws fields as a form does, all in one open topic. */
export function drawFields(sections: FormSection[], context: Partial<FormContext> = {}, providers: Provider[] = []) {
  TestBed.configureTestingModule({ providers: [provideMemoryStore(), provideServer(), providers] });
  const topic: FormTopic = { id: 'T', topic: 'Topic', displayOption: 'E', _isOpen: true, sections };
  const fixture = TestBed.createComponent(FormFieldsComponent);
  const { form } = fixture.componentInstance;
  const page = fixture.nativeElement as HTMLElement;
  form.begin({ topics: [topic], ...context });
  fixture.detectChanges();
  const host = (code: string) => page.querySelector<HTMLElement>(`[data-code="${code}"]`);
  const find = <T extends HTMLElement>(code: string, selector: string) => host(code)!.querySelector<T>(selector)!;
  return {
    fixture,
    form,
    topic,
    page,
    /** The element around a field; nothing while the field is hidden. */
    host,
    find,
    /** As a keyboard, a paste or a dictation does. */
    type(code: string, text: string) {
      const control = find<HTMLInputElement>(code, 'input, textarea');
      control.value = text;
      control.dispatchEvent(new Event('input', { bubbles: true }));
      fixture.detectChanges();
    },
    /** The control, or the option with that text. */
    tap(code: string, text: string) {
      const target = [...host(code)!.querySelectorAll<HTMLElement>('label, button')].find(
        ({ textContent }) => textContent?.trim() === text,
      );
      if (!target) throw new Error(`There is no "${text}" in ${code}.`);
      (target.querySelector('input') ?? target).click();
      fixture.detectChanges();
    },
    notices: (code: string) => host(code)!.querySelector('app-mandatory')?.textContent?.trim() ?? '',
  };
}
