import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  ElementRef,
  TemplateRef,
  booleanAttribute,
  contentChild,
  inject,
  input,
  output,
} from '@angular/core';
import { type AbstractControl, type FormControl, ReactiveFormsModule, type UntypedFormGroup } from '@angular/forms';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { goOnAtEnd } from '../inputs/end-of-number';
import { FormInputErrorComponent } from '../inputs/form-input-error.component';
import { CustomInputGroupComponent } from '../inputs/input-group.component';
import { RelationFilterPipe } from '../pipes/lists/relation-filter';
import { findControl, isRequiredField } from './form-builder.service';
import type { ControlSpec, FormDefinition, GroupSpec } from './form-definition';

/** What the host's template gets for each entry. */
export interface GeneratedFieldContext {
  $implicit: ControlSpec;
  control: AbstractControl;
}

const SHARED_KINDS: Record<string, string> = { relation: 'select', alphanumeric: 'code' };

/**
 * Draws a form from its definition. The host adds lines of its own under an entry, also under a hidden one, with
 * `<ng-template let-entry let-control="control">` as content.
 */
@Component({
  selector: 'app-generated-form',
  imports: [
    CustomInputGroupComponent,
    FormInputErrorComponent,
    NgTemplateOutlet,
    ReactiveFormsModule,
    RelationFilterPipe,
    TranslatePipe,
  ],
  templateUrl: './generated-form.component.html',
  styleUrl: './generated-form.component.css',
})
export class GeneratedFormComponent {
  readonly form = input.required<UntypedFormGroup>();
  readonly definition = input.required<FormDefinition>();
  readonly readonly = input(false, { transform: booleanAttribute });
  /** Which controls get the error look, where that isn't all with a message. */
  readonly hasError = input<(control: AbstractControl) => boolean>();
  /** A chooser's element id is this and the control's name in capitals. */
  readonly idPrefix = input<string>();
  readonly disableDefaultDate = input(false, { transform: booleanAttribute });
  /** For the kind "relation", which also follows the control "gender". */
  readonly hideSelfRelation = input(false, { transform: booleanAttribute });

  /** The name of a text, number or name field that has lost the focus. */
  readonly left = output<string>();

  protected readonly extraLines = contentChild<TemplateRef<GeneratedFieldContext>>(TemplateRef);
  protected readonly isRequiredField = isRequiredField;

  constructor() {
    goOnAtEnd(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
  }

  protected controlOf(group: GroupSpec, name: string | undefined): FormControl | null {
    return name ? (this.form().get([group.name, name]) as FormControl | null) : null;
  }

  /** The title of a form's only group would repeat the page's. */
  protected titleOf(group: GroupSpec): string | undefined {
    return this.definition().length > 1 && group.child.some(({ hide }) => !hide) ? group.title : undefined;
  }

  protected kindOf({ input }: ControlSpec): string {
    return input ? (SHARED_KINDS[input] ?? input) : 'text';
  }

  protected idOf({ input, name }: ControlSpec): string | undefined {
    const prefix = this.idPrefix();
    return prefix && (input === 'search_select' || input === 'country_select_img')
      ? prefix + name.toUpperCase()
      : undefined;
  }

  protected isHalf = ({ colSize }: ControlSpec) => Number(colSize) === 6;
  protected relations = ({ selectList }: ControlSpec) => selectList as { code: string }[] | undefined;
  protected gender = () => findControl(this.form(), 'gender')?.value as string | undefined;
}
