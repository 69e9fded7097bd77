import { Injectable } from '@angular/core';
import { type AbstractControl, FormControl, FormGroup, type UntypedFormGroup } from '@angular/forms';

import type { ControlSpec, FormDefinition, GroupSpec } from './form-definition';

/** Makes live forms of definitions, and keeps the two in step afterwards. */
@Injectable({ providedIn: 'root' })
export class FormBuilderService {
  /** One group for each group entry, one control for each control entry. `reset()` brings back the start values. */
  generateForm(definition: FormDefinition): UntypedFormGroup {
    return new FormGroup(Object.fromEntries(definition.map((group) => [group.name, groupOf(group)])));
  }

  /** Adds a control with its entry, at `index` or last. One of the same name gives way to it. */
  addControl(form: UntypedFormGroup, group: GroupSpec, entry: ControlSpec, index = Infinity): AbstractControl {
    const control = controlOf(entry);
    group.child = group.child.filter(({ name }) => name !== entry.name);
    group.child.splice(index, 0, entry);
    controlsOf(form, group).setControl(entry.name, control);
    return control;
  }

  /** Removes controls with their entries; a name that the group lacks is passed over. */
  removeControl(form: UntypedFormGroup, group: GroupSpec, ...names: string[]): void {
    group.child = group.child.filter(({ name }) => !names.includes(name));
    const controls = controlsOf(form, group);
    for (const name of names) if (controls.get([name])) controls.removeControl(name);
  }
}

/** The entry of that name, in whichever group. */
export function findSpec(definition: FormDefinition, name: string): ControlSpec | undefined {
  return definition.flatMap(({ child }) => child).find((entry) => entry.name === name);
}

/** The control of that name, in whichever group. */
export function findControl(form: UntypedFormGroup, name: string): AbstractControl | undefined {
  return Object.values(form.controls)
    .map((group) => group.get([name]))
    .find((control) => control !== null);
}

/** An entry without `order` stays behind the one before it. */
export function sortByOrder(group: GroupSpec): void {
  let last = -1;
  group.child = group.child
    .map((entry) => ({ entry, order: (last = entry.order ?? last) }))
    .sort((one, other) => one.order - other.order)
    .map(({ entry }) => entry);
}

const BLANK = new FormControl();

/** Whether the control's checks, as they are now, ask for a value. */
export function isRequiredField(control: AbstractControl): boolean {
  return !!control.validator?.(BLANK)?.['required'];
}

function groupOf({ child, validators }: GroupSpec): UntypedFormGroup {
  return new FormGroup(Object.fromEntries(child.map((entry) => [entry.name, controlOf(entry)])), validators);
}

function controlOf({ value, validators }: ControlSpec): FormControl {
  // Lists and records are copied, so that no use of a form changes what the next one starts with.
  const start = () => structuredClone(value ?? '');
  return Object.defineProperty(new FormControl(start(), validators), 'defaultValue', { get: start });
}

function controlsOf(form: UntypedFormGroup, { name }: GroupSpec): UntypedFormGroup {
  return form.controls[name] as UntypedFormGroup;
}
