import { Component, inject, input, model } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';
import { entryFor } from '../../core/translate/localized-text';
import type { MasterCode } from '../../core/master/master.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PatientAvatarComponent } from '../../shared/widgets/patient-avatar.component';

/** A patient, and what he may be to the account's holder. */
@Component({
  selector: 'app-relation-list',
  imports: [PatientAvatarComponent, TranslatePipe],
  template: `
    <div class="v-row">
      <app-patient-avatar [image]="image()" [personname]="name()" />
      <div class="v-grow">
        <p class="v-strong">{{ name() }}</p>
        @if (number()) {
          <p class="v-small v-quiet">
            <bdi>{{ number() }}</bdi>
          </p>
        }
      </div>
    </div>
    <div #group role="radiogroup" [attr.aria-label]="'UPDATEREL#MODAL#TITLE#UPDATEREL' | translate">
      @for (relation of relations(); track relation.code) {
        @let isChosen = relation.code === selected()?.code;
        <button
          type="button"
          class="v-row"
          role="radio"
          [attr.aria-checked]="isChosen"
          (click)="selected.set(relation)"
          (keydown)="move($event, group)"
        >
          <span class="v-grow v-strong">{{ nameOf(relation) }}</span>
          <span class="v-radio" [class.v-on]="isChosen"></span>
        </button>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      overflow-wrap: anywhere;
    }
  `,
})
export class RelationListComponent {
  private readonly language = inject(LanguageService).getCurrentLanguage();

  readonly name = input<string>();
  readonly image = input<string>();
  readonly number = input<string>();
  readonly relations = input.required<MasterCode[]>();
  readonly selected = model<MasterCode>();

  /** Arrows choose, as among all radio buttons. */
  protected move(event: KeyboardEvent, group: HTMLElement): void {
    const forward = group.closest('[dir=rtl]') ? -1 : 1;
    const step = { ArrowDown: 1, ArrowUp: -1, ArrowRight: forward, ArrowLeft: -forward }[event.key];
    if (!step) return;
    event.preventDefault();
    const buttons = [...group.querySelectorAll('button')];
    const next = buttons.at((buttons.indexOf(event.target as HTMLButtonElement) + step) % buttons.length);
    next?.focus();
    next?.click();
  }

  protected nameOf({ value }: MasterCode): unknown {
    return entryFor(value, this.language)?.name;
  }
}
