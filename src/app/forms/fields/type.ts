import { Directive, computed, inject, input } from '@angular/core';

import type { FormSection } from '../model/form.types';
import { isMandatory } from '../model/values';
import { FormState } from '../state/form-state';
import { noticesOf } from './field-texts';

let fieldCount = 0;

/**
 * A field of a form. It reads its settings from `section`, writes its answer there, and calls `changed` after each.
 * What has to be written before it can be drawn is its start step, a row of `starts.ts`.
 */
@Directive()
export abstract class Type {
  readonly section = input.required<FormSection>();

  protected readonly form = inject(FormState);
  /** The fields beside it, the patient, and what else its form knows. */
  protected readonly field = computed(() => this.form.contextOf(this.section()));
  /** The id of the control; label and notices have ids made from it. */
  protected readonly id = `field-${++fieldCount}`;

  /** Only in answer to something that the patient has done. */
  protected write(value: unknown): void {
    this.section().selected = value;
    this.changed();
  }

  protected changed(): void {
    this.form.changed(this.section());
  }

  protected isRequired(): boolean {
    return isMandatory(this.section());
  }

  protected isWrong(): boolean {
    return noticesOf(this.section()).length > 0;
  }
}
