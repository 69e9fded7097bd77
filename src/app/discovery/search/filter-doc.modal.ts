import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';
import {
  type DoctorFilterCategory,
  type DoctorFilterOption,
  type DoctorSort,
  type DoctorSortOption,
  SORT_OPTIONS,
} from './doctor-filter';

/**
 * Filters or sorts the found doctors. "FILTER" closes with the categories and their ticks, "SORT" with the order;
 * both with nothing after a swipe.
 */
@Component({
  selector: 'app-filter-doc-modal',
  imports: [IonButton, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="'FILTERDOC#MODAL#TITLE#' + option()" (closed)="continue()" />
    @if (option() === 'SORT') {
      <div role="group" [attr.aria-label]="'FILTERDOC#MODAL#TITLE#SORT' | translate">
        @for (one of sortCategories(); track one.value) {
          <button type="button" class="v-row" [attr.aria-pressed]="one.value === selectedSort()" (click)="sortBy(one)">
            <span class="v-grow v-strong">{{ one.label | translate }}</span>
            <span class="v-radio" [class.v-on]="one.value === selectedSort()"></span>
          </button>
        }
      </div>
    } @else {
      <div class="columns">
        <div class="categories" role="group" [attr.aria-label]="'FILTERDOC#MODAL#TITLE#FILTER' | translate">
          @for (category of categories(); track category.filterType) {
            <button
              type="button"
              class="v-small-strong"
              [attr.aria-pressed]="category.selected"
              (click)="selectCategory(category)"
            >
              {{ category.label | translate }}
            </button>
          }
        </div>
        @let shown = shownCategory();
        <fieldset class="in-options">
          <legend class="v-hidden">{{ shown?.label | translate }}</legend>
          @for (one of shown?.filters; track one) {
            <label class="in-option" [class.in-chosen]="one.selected">
              <input type="checkbox" [checked]="one.selected" (change)="one.selected = !one.selected" />
              <span class="name">{{ nameOf(one) }}</span>
              <span class="v-badge v-number">{{ one.count | translate: 'NUMBERS' }}</span>
            </label>
          }
        </fieldset>
      </div>
      <div class="v-sheet-actions">
        <ion-button (click)="continue()">{{ 'FILTERDOC#ACTION#BUTTON#CONTINUE' | translate }}</ion-button>
      </div>
    }
  `,
  styles: `
    .columns {
      display: flex;
      flex-wrap: wrap;
      gap: var(--v-space-4);
      margin-top: var(--v-space-3);
    }
    .categories {
      display: grid;
      flex: 1 1 6.5rem;
      align-content: start;
      gap: var(--v-space-1);
    }
    .categories button {
      min-height: var(--v-target);
      padding: var(--v-space-2) var(--v-space-3);
      border: 0;
      border-radius: var(--v-radius-s);
      background: none;
      color: var(--v-text-2);
      text-align: start;
      overflow-wrap: anywhere;
    }
    .categories [aria-pressed='true'] {
      background: var(--v-mist);
      color: var(--ion-color-primary);
    }
    fieldset {
      flex: 2 1 12rem;
      align-content: start;
      min-width: 0;
      min-height: 30vh;
      margin: 0;
      padding: 0;
      border: 0;
    }
    .name {
      flex: 1;
      min-width: 0;
      overflow-wrap: anywhere;
    }
  `,
})
export class FilterDocModalComponent {
  private readonly sheet = inject(IonModalToken);
  private readonly translate = inject(TranslatePipe);

  readonly option = input.required<'FILTER' | 'SORT'>();
  readonly filterCategories = input<DoctorFilterCategory[]>([]);
  readonly sortCategories = input<readonly DoctorSortOption[]>(SORT_OPTIONS);
  readonly selectedSort = input<DoctorSort>();

  /** Copies: a tick counts only when the sheet closes with an answer. */
  protected readonly categories = linkedSignal(() =>
    structuredClone(this.filterCategories()).map((category, index) => ({ ...category, selected: !index })),
  );

  protected shownCategory(): DoctorFilterCategory | undefined {
    return this.categories().find(({ selected }) => selected);
  }

  protected selectCategory(chosen: DoctorFilterCategory): void {
    for (const category of this.categories()) category.selected = category === chosen;
  }

  protected nameOf(one: DoctorFilterOption): string {
    const names = this.shownCategory()?.locale === 'skillName' ? one.skillName : one.specialityName;
    return this.translate.transform(names, 'LANGARRAY', 'name', null, one.name || one.id);
  }

  protected continue(): void {
    void this.sheet.dismiss(this.option() === 'FILTER' ? this.categories() : this.selectedSort());
  }

  protected sortBy({ value }: DoctorSortOption): void {
    void this.sheet.dismiss(value);
  }
}
