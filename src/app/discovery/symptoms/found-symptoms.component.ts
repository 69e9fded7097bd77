import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForward, pulseOutline, searchOutline } from 'ionicons/icons';

import type { Speciality } from '../../core/master/master.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import type { SymptomSearch } from './symptom-search';

/**
 * The symptoms that a search has found. Beside names that match, it stays quiet until there are any; `alone`, it tells
 * whether it is still looking, has failed, or found nothing.
 */
@Component({
  selector: 'app-found-symptoms',
  imports: [EmptyStateComponent, IonIcon, LoadStateComponent, TranslatePipe],
  template: `
    @let found = of().symptoms();
    @if (found?.length) {
      <h2>{{ heading() | translate }}</h2>
      <ul class="lined">
        @for (symptom of found; track $index) {
          <li>
            <button type="button" class="v-row" (click)="of().choose(symptom, among())">
              <span class="v-icon-square"><ion-icon name="pulse-outline" aria-hidden="true" /></span>
              <span class="text v-strong">{{ symptom.names | translate: 'LANGARRAY' : 'name' }}</span>
              <ion-icon name="chevron-forward" aria-hidden="true" />
            </button>
          </li>
        }
      </ul>
    } @else if (alone()) {
      <app-load-state [of]="of()">
        <div loading>
          <h2>{{ heading() | translate }}</h2>
          <div class="v-row loading"><i class="v-icon-square"></i><i></i></div>
        </div>
        <app-empty-state empty [icon]="searchOutline" [text]="emptyText()" />
      </app-load-state>
    }
  `,
  styleUrl: '../widgets/lists.css',
  styles: `
    h2 {
      margin-block: var(--v-space-5) var(--v-space-1);
    }
    .v-row > ion-icon {
      flex: none;
      color: var(--v-text-3);
      font-size: 20px;
    }
    .loading i {
      width: 45%;
      height: 14px;
      border-radius: 7px;
      background: var(--v-mist-2);
      animation: v-pulse 1.2s ease-in-out infinite alternate;
    }
    .loading i.v-icon-square {
      width: var(--v-target);
      height: var(--v-target);
      border-radius: var(--v-radius-m);
    }
  `,
})
export class FoundSymptomsComponent {
  readonly of = input.required<SymptomSearch>();
  /** Label key. */
  readonly heading = input('FINDDOCSPEC#TITLE#LABEL#SYMPTOM#CLINIC');
  /** The specialities to choose from; else those of the search. */
  readonly among = input<Speciality[]>();
  /** Nothing else has been found. */
  readonly alone = input(false);
  /** Label key. */
  readonly emptyText = input('FINDDOCSPEC#MSG#SEARCH#NODATA');

  protected readonly searchOutline = searchOutline;

  constructor() {
    addIcons({ chevronForward, pulseOutline });
  }
}
