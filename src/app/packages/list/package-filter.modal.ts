import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { chevronBack } from 'ionicons/icons';

import type { PackageFilterGroup } from '../../core/constants/rules';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SubjectComponent } from '../../shared/widgets/subject.component';

/** What the sheet closes with; nothing when it is closed from beside it. */
export interface FilterChoice {
  selectedFilter: PackageFilterGroup[];
}

/** The filters of the package list. It filters nothing itself, and changes no record that it gets. */
@Component({
  selector: 'app-package-filter-modal',
  imports: [IonButton, IonIcon, SubjectComponent, TranslatePipe],
  template: `
    @if (openType() === 'MODAL') {
      <div class="frame">
        <div class="v-sheet-head">
          <button
            type="button"
            class="v-sheet-back"
            [attr.aria-label]="'lbl_back' | translate"
            (click)="clearCloseModal()"
          >
            <ion-icon class="flip-rtl" [icon]="backIcon" aria-hidden="true" />
          </button>
          <h2 class="v-title">{{ 'PACKAGEFILTER#MODAL#TITLE' | translate }}</h2>
        </div>
        <div class="columns">
          <ul class="groups">
            @for (group of shown(); track group.type) {
              <li>
                <button
                  type="button"
                  [attr.aria-current]="group === current() || null"
                  (click)="selectedType.set(group.type)"
                >
                  {{ group.label | translate }}
                  @if (hasChoice(group)) {
                    <span class="v-dot"></span>
                    <app-subject [of]="['FILTER#STATE#ON' | translate]" />
                  }
                </button>
              </li>
            }
          </ul>
          @if (current(); as group) {
            <fieldset>
              <legend class="v-hidden">{{ group.label | translate }}</legend>
              <button type="button" class="v-link" (click)="selectDeselectAll(group)">
                {{ 'PACKAGEFILTER#MODAL#OPTION#SELECT#DESELECT' | translate }}
              </button>
              @for (option of group.options; track $index) {
                <label class="in-option">
                  <input type="checkbox" [checked]="option.selected" (change)="toggle(group, $index)" />
                  <span>{{ option.label | translate }}</span>
                </label>
              }
            </fieldset>
          }
        </div>
        <div class="v-foot">
          <ion-button fill="outline" (click)="clear()">
            {{ 'PACKAGEFILTER#MODAL#OPTION#CLEARFILTER' | translate }}
          </ion-button>
          <ion-button (click)="closeModal()">{{ 'PACKAGEFILTER#MODAL#OPTION#APPLYFILTER' | translate }}</ion-button>
        </div>
      </div>
    }
  `,
  styles: `
    .frame {
      display: flex;
      flex-direction: column;
      height: 100%;
    }
    .v-sheet-head {
      padding-inline: var(--v-margin);
    }
    /* One above the other once the text is too large for two. */
    .columns {
      flex: 1;
      display: flex;
      flex-wrap: wrap;
      align-content: flex-start;
      gap: var(--v-space-2) var(--v-space-4);
      margin-top: var(--v-space-3);
      padding: 0 var(--v-margin) var(--v-space-4);
      overflow-y: auto;
    }
    .groups {
      flex: 1 1 6rem;
      margin: 0;
      padding: 0;
      list-style: none;
    }
    .groups button {
      position: relative;
      width: 100%;
      min-height: 48px;
      padding: var(--v-space-2) var(--v-space-3);
      border: 0;
      border-radius: var(--v-radius-s);
      background: none;
      font: var(--v-type-small-strong);
      overflow-wrap: anywhere;
      text-align: start;
    }
    .groups [aria-current] {
      background: var(--v-mist);
      color: var(--ion-color-primary);
    }
    .v-dot {
      top: 8px;
      inset-inline-end: 8px;
    }
    fieldset {
      flex: 2 1 10rem;
      min-width: 0;
      margin: 0;
      padding: 0;
      border: 0;
    }
    .v-link {
      position: sticky;
      z-index: 1;
      top: 0;
      width: 100%;
      min-height: 48px;
      background: var(--ion-background-color);
      text-align: start;
    }
    .in-option > span {
      min-width: 0;
      overflow-wrap: anywhere;
    }
  `,
})
export class PackageFilterModalComponent {
  static readonly dialogLabel = 'PACKAGEFILTER#MODAL#TITLE';

  private readonly sheet = inject(IonModalToken, { optional: true });

  readonly filter = input<PackageFilterGroup[]>([]);
  /** "MODAL"; any other shows nothing. */
  readonly openType = input<string>();

  private readonly groups = linkedSignal(() => this.filter());
  protected readonly shown = computed(() => this.groups().filter(({ hideInModal }) => !hideInModal));
  protected readonly selectedType = signal<string | undefined>(undefined);
  protected readonly current = computed(
    () => this.shown().find(({ type }) => type === this.selectedType()) ?? this.shown().at(0),
  );
  protected readonly backIcon = chevronBack;

  protected hasChoice({ options }: PackageFilterGroup): boolean {
    return options.some(({ selected }) => selected);
  }

  protected toggle(group: PackageFilterGroup, index: number): void {
    this.select([group], (selected, position) => (position === index ? !selected : selected));
  }

  protected selectDeselectAll(group: PackageFilterGroup): void {
    const all = !this.hasChoice(group);
    this.select([group], () => all);
  }

  protected clear(): void {
    this.select(this.shown(), () => false);
  }

  protected closeModal(): void {
    this.close(this.groups());
  }

  /** Closes with the filters as they were. */
  protected clearCloseModal(): void {
    this.close(this.filter());
  }

  private select(changed: PackageFilterGroup[], choose: (selected: boolean, index: number) => boolean): void {
    this.groups.update((groups) =>
      groups.map((group) =>
        changed.includes(group)
          ? {
              ...group,
              options: group.options.map((option, index) => ({ ...option, selected: choose(option.selected, index) })),
            }
          : group,
      ),
    );
  }

  private close(selectedFilter: PackageFilterGroup[]): void {
    void this.sheet?.dismiss({ selectedFilter } satisfies FilterChoice);
  }
}
