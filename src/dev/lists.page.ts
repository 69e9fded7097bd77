import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { calendarOutline, shareOutline, trashOutline } from 'ionicons/icons';
import { NEVER, type Observable, of, switchMap, throwError, timer } from 'rxjs';

import { builtRows } from '../app/shared/directives/built-rows';
import { ListEndDirective } from '../app/shared/directives/list-end.directive';
import { ActionList, type ListedAction } from '../app/shared/prompts/action-list.modal';
import { EmptyStateComponent } from '../app/shared/widgets/empty-state.component';
import { Load } from '../app/shared/widgets/load-state/load';
import { LoadStateComponent } from '../app/shared/widgets/load-state/load-state.component';
import { TabStripComponent } from '../app/shared/widgets/tab-strip.component';

const TABS: { label: string; answer: Observable<string[]> }[] = [
  { label: '1,000 rows', answer: of(Array.from({ length: 1000 }, (_, index) => `Visit ${index + 1}`)) },
  { label: 'No answer', answer: NEVER },
  { label: 'No rows', answer: of([]) },
  { label: 'A failure', answer: throwError(() => new Error('No connection')) },
];

const ACTIONS: ListedAction[] = [
  { text: 'Add to calendar', icon: calendarOutline, look: 'primary' },
  { text: 'Share the visit', icon: shareOutline },
  { text: 'Cancel the visit', icon: trashOutline, look: 'danger' },
];

/** A list page from the shared pieces: tabs, the four states of a load, rows in portions, and a sheet of actions. */
@Component({
  selector: 'app-lists-page',
  imports: [EmptyStateComponent, IonContent, ListEndDirective, LoadStateComponent, TabStripComponent],
  template: `
    <ion-content>
      <app-tab-strip label="Visits" [tabs]="tabs" [(selected)]="tab" (selectedChange)="visits.load()">
        <app-load-state style="margin-top: 20px" [of]="visits">
          @let shown = built.of(visits.value());
          @for (visit of shown.rows; track visit) {
            <button type="button" class="v-row" (click)="offer(visit)">{{ visit }} {{ chosen[visit] }}</button>
          }
          <div [appListEnd]="shown.end" (reached)="built.more()"></div>
          <app-empty-state empty text="No appointments yet" hint="Visits you book show here." [icon]="icon" />
        </app-load-state>
      </app-tab-strip>
    </ion-content>
  `,
})
export class ListsPage {
  private readonly actions = inject(ActionList);

  protected readonly tabs = TABS;
  protected tab = TABS[0];
  protected readonly visits = new Load(() => timer(600).pipe(switchMap(() => this.tab.answer)));
  protected readonly built = builtRows({ portion: 20, startsAnewWith: () => this.tab });
  protected readonly chosen: Partial<Record<string, string>> = {};
  protected readonly icon = calendarOutline;

  constructor() {
    this.visits.load();
  }

  protected async offer(visit: string): Promise<void> {
    this.chosen[visit] = (await this.actions.choose(visit, ACTIONS))?.text;
  }
}
