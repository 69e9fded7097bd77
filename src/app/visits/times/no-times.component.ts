import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { calendarOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { ShownPipe } from '../../shared/pipes/moment';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import type { CalendarDays } from './month-strip.component';

/** Stands where the day shown has no times, and leads to the next that has. Other ways to care are put inside. */
@Component({
  selector: 'app-no-times',
  imports: [EmptyStateComponent, IonButton, ShownPipe, TranslatePipe],
  template: `
    <app-empty-state [icon]="icon" [text]="text()" [hint]="hint()">
      @if (next(); as date) {
        <ion-button class="v-soft" (click)="go(date)">
          {{ 'SLOTS#MOBILE#LABEL#NEXTDAY' | translate }} {{ date | shown: 'NEAR_DAY' }}
        </ion-button>
      } @else if (of().later(); as date) {
        <ion-button class="v-soft" (click)="go()">
          {{ 'SLOTS#MOBILE#LABEL#DAYSFROM' | translate }} {{ date | shown: 'SHORT_DAY' }}
        </ion-button>
      }
      <ng-content />
    </app-empty-state>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class NoTimesComponent {
  private readonly times = inject(LoadStateComponent, { optional: true });

  readonly of = input.required<CalendarDays>();
  /** Label key. */
  readonly text = input('SLOTS#MOBILE#LABEL#NOSLOTS');
  /** Label key. */
  readonly hint = input<string>();

  protected readonly next = computed(() =>
    this.of()
      .freeDates()
      .find((date) => date > (this.of().selectedDate() ?? '')),
  );
  protected readonly icon = calendarOutline;

  protected go(date?: string): void {
    this.times?.keepFocus();
    if (date) this.of().chooseDate(date);
    else this.of().showLater();
  }
}
