import { Component } from '@angular/core';

import { SafeHtmlPipe } from '../../../shared/pipes/text';
import type { RichTextTemplate } from '../../model/form.types';
import { FieldLabelComponent } from '../parts/field-label.component';
import { MandatoryMessageComponent } from '../parts/mandatory-message.component';
import { Type } from '../type';

/** A text that follows the other answers. The patient only chooses its language. */
@Component({
  selector: 'app-rich-text-editor',
  imports: [FieldLabelComponent, MandatoryMessageComponent, SafeHtmlPipe],
  template: `
    <div class="bar">
      <app-field-label group [section]="section()" [field]="id" />
      @if (section().template?.length) {
        <div role="group" [attr.aria-labelledby]="id + '-label'">
          @for (template of section().template; track template) {
            <button
              type="button"
              [attr.aria-pressed]="template.templatelanguage === section()._selectedTemplateLanguage"
              (click)="lanSwitch(template)"
            >
              {{ template.templatelanguage }}
            </button>
          }
        </div>
      }
    </div>
    @if (section().selected) {
      <div class="text v-markup" dir="auto" [innerHTML]="$any(section().selected) | safeHtml"></div>
    }
    <app-mandatory [section]="section()" [field]="id" />
  `,
  styleUrl: './rich-text-editor.component.css',
})
export class RichTextEditorComponent extends Type {
  protected lanSwitch({ templatelanguage }: RichTextTemplate): void {
    if (templatelanguage === this.section()._selectedTemplateLanguage) return;
    this.section()._selectedTemplateLanguage = templatelanguage;
    this.changed();
  }
}
