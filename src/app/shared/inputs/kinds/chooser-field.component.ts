import { Component, computed, inject, linkedSignal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDown, refreshOutline } from 'ionicons/icons';

import { SessionEvents } from '../../../core/session/session-events';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { Choosers } from '../choosers';
import { fieldOf, findEntry, textOf } from '../entries';
import { InputGroup, type ShownValue } from '../input-group';
import { DialogFieldDirective } from './dialog-field.directive';

/** A field, or a full-width button, that opens the searchable chooser. */
@Component({
  selector: 'app-chooser-field',
  imports: [DialogFieldDirective, IonIcon, TranslatePipe],
  template: `
    @if (group.type() === 'button_select') {
      <button
        type="button"
        class="in-button"
        aria-haspopup="dialog"
        [id]="group.fieldId()"
        [disabled]="group.disabled()"
        (click)="presentModal()"
      >
        {{ group.buttonText() ?? group.label() ?? '' | translate }}
      </button>
    } @else {
      <div class="in-line">
        <button #field="dialogField" appDialogField (click)="presentModal()">
          <span class="in-text" [id]="field.shownId">
            @if (shownText()) {
              {{ shownText() }}
            } @else {
              <span class="in-faint">{{ group.placeholderText() }}</span>
            }
          </span>
          <ion-icon name="chevron-down" aria-hidden="true" />
        </button>
        @if (group.enableRefresh()) {
          <button
            type="button"
            class="v-icon-round"
            [attr.aria-label]="'DRSRVLIST#INS#BUTTON#REFRESH' | translate"
            (click)="refreshPayer()"
          >
            <ion-icon name="refresh-outline" aria-hidden="true" />
          </button>
        }
      </div>
    }
  `,
})
export class ChooserFieldComponent {
  protected readonly group = inject(InputGroup);
  private readonly choosers = inject(Choosers);
  private readonly events = inject(SessionEvents);
  private readonly translate = inject(TranslatePipe);

  /** The form's value, or the page's copy of it when that one is newer. */
  private readonly shownValue = linkedSignal<{ written: ShownValue | null; selected: unknown }, unknown>({
    source: () => ({ written: this.group.shown(), selected: this.group.selectedValue() }),
    computation: ({ written, selected }, previous) => {
      const isSelectedNewer = !written || (!!previous && previous.source.selected !== selected);
      return isSelectedNewer ? selected : written.value;
    },
  });

  /** Found once: lists are long. */
  private readonly shownEntry = computed(() => this.find(this.shownValue()));

  constructor() {
    addIcons({ chevronDown, refreshOutline });
  }

  protected shownText(): string {
    const { name, translate } = this.group.selectOptions() ?? {};
    // A page may fill its list in place, after the value was written.
    const entry = this.shownEntry() ?? this.find(this.shownValue());
    const text = textOf(fieldOf(entry, name));
    return translate && text ? this.translate.transform(text) : text;
  }

  protected presentModal(): Promise<void> {
    return this.group.withDialog(async () => {
      const { label, selectList, selectOptions, conditionalFieldValue, hideSearch, value } = this.group;
      const chosen = await this.choosers.chooseEntry({
        title: label(),
        list: selectList(),
        options: selectOptions(),
        conditionalFieldValue: conditionalFieldValue(),
        conditionalFieldKey: selectOptions()?.filterkey,
        hideSearch: hideSearch(),
        selectedSearchSelect: value,
      });
      if (chosen) this.choose(chosen);
    });
  }

  /** Reports the choice again, so that the page repeats what depends on it. */
  protected refreshPayer(): void {
    const { lastChoice } = this.group;
    // Null is left by the entry that clears the field.
    const entry = lastChoice === null ? {} : this.find(lastChoice);
    if (entry) this.choose(entry);
  }

  private choose(entry: object): void {
    this.events.setPayerGrpSubject();
    this.group.pickAndLeave(fieldOf(entry, this.group.selectOptions()?.value) ?? null);
  }

  private find(value: unknown): object | undefined {
    return findEntry(this.group.selectList(), this.group.selectOptions()?.value, value);
  }
}
