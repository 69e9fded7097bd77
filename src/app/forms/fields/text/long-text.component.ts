import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDown } from 'ionicons/icons';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { listenToInput } from '../shared-starts';
import { FieldLabelComponent } from '../parts/field-label.component';
import { MandatoryMessageComponent } from '../parts/mandatory-message.component';
import { Type } from '../type';

/** A text of several lines, which grows as it is written, and may begin with a template. */
@Component({
  selector: 'app-longtext',
  imports: [FieldLabelComponent, IonIcon, MandatoryMessageComponent, TranslatePipe],
  template: `
    <app-field-label [section]="section()" [field]="id" />
    <div class="in-field in-area" [class.in-wrong]="isWrong()">
      <div class="grows" [attr.data-text]="text()">
        <textarea
          #area
          class="in-text"
          rows="1"
          [id]="id"
          [placeholder]="section().type === 'addendum' ? ('Enter Addendum notes' | translate) : ''"
          [value]="text()"
          [attr.aria-required]="isRequired() || null"
          [attr.aria-invalid]="isWrong() || null"
          [attr.aria-describedby]="isWrong() ? id + '-notice' : null"
          (input)="changeInText(area.value)"
        ></textarea>
      </div>
    </div>
    <app-mandatory [section]="section()" [field]="id" />
    @if (section().templates?.length) {
      <span class="templates">
        <select
          #select
          [attr.aria-label]="'select_a_template' | translate"
          [attr.aria-controls]="id"
          (change)="changeInText(select.value)"
        >
          <option value="" [selected]="!text()">{{ 'select_a_template' | translate }}</option>
          @for (template of section().templates; track template) {
            <option [value]="template.content ?? ''" [selected]="template.content === text()">
              {{ template.title }}
            </option>
          }
        </select>
        <ion-icon name="chevron-down" aria-hidden="true" />
      </span>
    }
  `,
  styleUrl: './long-text.component.css',
})
export class LongTextComponent extends Type {
  constructor() {
    super();
    addIcons({ chevronDown });
  }

  protected readonly text = () => String(this.section().selected ?? '');

  protected changeInText(text: string): void {
    listenToInput(text, this.section());
    this.changed();
  }
}
