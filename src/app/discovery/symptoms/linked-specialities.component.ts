import { Component, ElementRef, afterNextRender, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronBack, pulseOutline, searchOutline } from 'ionicons/icons';

import type { Speciality } from '../../core/master/master.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SearchPipe } from '../../shared/pipes/lists/search';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { SpecialityRowComponent } from '../widgets/speciality-row.component';
import type { SymptomSearch } from './symptom-search';

/** The chosen symptom, in the place of the search field, and the specialities that treat it. */
@Component({
  selector: 'app-linked-specialities',
  imports: [EmptyStateComponent, IonIcon, SearchPipe, SpecialityRowComponent, TranslatePipe],
  template: `
    <p class="v-note">
      <ion-icon name="pulse-outline" aria-hidden="true" />
      <span class="v-strong">{{ of().selected()?.names | translate: 'LANGARRAY' : 'name' }}</span>
    </p>
    <div class="head">
      <button type="button" [attr.aria-label]="'lbl_back' | translate" (click)="back.emit()">
        <ion-icon name="chevron-back" aria-hidden="true" />
      </button>
      <h2 tabindex="-1">{{ heading() | translate }}</h2>
    </div>
    @let shown = of().linkedSpecialities() | search: narrowedBy() : 'specialityName' : 'LANGARRAY' : 'name';
    <ul class="lined">
      @for (speciality of shown; track speciality.specialityId) {
        <li><app-speciality-row [speciality]="speciality" (chosen)="chosen.emit(speciality)" /></li>
      } @empty {
        <li><app-empty-state [icon]="searchOutline" text="CHOOSESPEC#NO#SEACRCH#FOUND" /></li>
      }
    </ul>
  `,
  styleUrl: '../widgets/lists.css',
  styles: `
    .v-note {
      min-height: 48px;
    }
    .head {
      display: flex;
      align-items: center;
      margin-block: var(--v-space-3) var(--v-space-1);
    }
    .head button {
      display: grid;
      flex: none;
      place-items: center;
      width: var(--v-target);
      height: var(--v-target);
      margin-inline-start: -12px;
      padding: 0;
      border: 0;
      background: none;
      font-size: 24px;
    }
  `,
})
export class LinkedSpecialitiesComponent {
  readonly of = input.required<SymptomSearch>();
  /** Label key. */
  readonly heading = input('FINDDOCSPEC#TITLE#LABEL#LINKEDSPEC#SYMPTOM#CLINIC');
  /** Typed by the patient: only specialities with this in their name show. */
  readonly narrowedBy = input('');
  readonly chosen = output<Speciality>();
  readonly back = output();

  protected readonly searchOutline = searchOutline;

  constructor() {
    addIcons({ chevronBack, pulseOutline });
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The symptom that led here has gone, and the focus with it.
    afterNextRender(() => host.querySelector('h2')?.focus({ preventScroll: true }));
  }
}
