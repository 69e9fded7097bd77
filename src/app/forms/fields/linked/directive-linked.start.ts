import { inject } from '@angular/core';

import { ClinicalFormService } from '../../data/clinical-form.service';
import { ConsultationNoteService } from '../../data/consultation-note.service';
import type { FormPatient, FormSection, LinkedConceptValue, LinkedFilledForm } from '../../model/form.types';
import { save } from '../../rules/save';
import type { FieldContext } from '../../state/form-context.types';

/** Completes what the field knows of its directives, and fills the forms that were copied from an earlier note. */
export function startDirectiveLinked(section: FormSection, { patient }: FieldContext): void {
  const notes = inject(ConsultationNoteService);
  const directives = section.domainControls?.directives;
  if (directives?.length) {
    const codes = directives.map(({ directiveCode }) => directiveCode);
    inject(ClinicalFormService)
      .directiveLinkedControls(codes, '', true)
      .subscribe(({ directiveControls }) => {
        for (const directive of directives)
          directive.directiveControls = directiveControls?.[directive.directiveCode] ?? directive.directiveControls;
      });
  }
  const { selectedValues } = section;
  if (!selectedValues?.some(({ _copied }) => _copied)) return;
  const filled = Array.isArray(section._filledConcepts) ? section._filledConcepts : (section._filledConcepts = []);
  selectedValues.forEach((copy, index) => {
    const form = copy._copied && fillCopy(copy, notes, patient);
    if (form) filled[index] = form;
  });
}

/** Nothing when the person's catalogue lacks the form. */
function fillCopy(
  copy: LinkedConceptValue,
  notes: ConsultationNoteService,
  patient: FormPatient | undefined,
): LinkedFilledForm | undefined {
  const known = notes.getConceptFromLocal(copy.directiveCode, copy.id);
  if (!known) return undefined;
  // The catalogue's own form stays empty for the next note.
  const form = structuredClone(known);
  if (copy.values?.length)
    notes.findAndFillForm(form, Object.fromEntries(copy.values.map(({ code, values }) => [code, values])));
  const result = save(form.noteContent?.topics ?? [], form.noteCode, patient);
  form.noteContent = { ...form.noteContent, topics: result.topics };
  const { id, label, directiveCode = copy.directiveCode } = form;
  return { ...result, id, label, directiveCode, _copied: true, copiedToForm: copy.copiedToForm, form };
}
