import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { addIcons } from 'ionicons';
import { calendarOutline, checkmarkCircle, chevronForward } from 'ionicons/icons';

import { Sheets } from '../app/core/ui/sheets';
import { PageComponent } from '../app/shared/widgets/page.component';

/** What the theme gives to every page: header, cards, rows, badges, skeleton, empty state. */
@Component({
  selector: 'app-patterns-page',
  imports: [IonButton, IonIcon, IonLabel, IonSegment, IonSegmentButton, IonSkeletonText, IonToggle, PageComponent],
  template: `
    <app-page heading="Appointments">
      <div class="v-stack">
        <ion-segment value="next">
          <ion-segment-button value="next"><ion-label>Upcoming</ion-label></ion-segment-button>
          <ion-segment-button value="past"><ion-label>Past</ion-label></ion-segment-button>
        </ion-segment>
        <div style="display: flex; flex-wrap: wrap; gap: 8px">
          <button type="button" class="v-chip" aria-pressed="true">All</button>
          <button type="button" class="v-chip" aria-pressed="false">Clinic</button>
          <span class="v-badge v-success"><ion-icon name="checkmark-circle" aria-hidden="true" />Paid</span>
          <span class="v-badge v-warning">Pending</span>
          <span class="v-badge v-danger">Declined</span>
          <span class="v-badge">Checked in</span>
        </div>
        <button type="button" class="v-card v-mist" (click)="ask()">
          <span class="v-strong">Cancel the appointment</span><br />
          <span class="v-small v-quiet">Opens an alert</span>
        </button>
        <div>
          @for (name of ['Nora Al-Harbi', 'Modhi Al-Harbi']; track name) {
            <button type="button" class="v-row">
              <span class="v-icon-round"><ion-icon name="calendar-outline" aria-hidden="true" /></span>
              <span class="v-grow">
                <span class="v-small v-quiet">For</span><br />
                <span class="v-strong">{{ name }}</span>
              </span>
              <ion-icon name="chevron-forward" aria-hidden="true" />
            </button>
          }
        </div>
        <ion-toggle [checked]="true">Remind me</ion-toggle>
        <div class="v-card" style="display: flex; gap: 14px">
          <ion-skeleton-text animated class="v-arch" />
          <div style="flex: 1">
            <ion-skeleton-text animated style="width: 70%" />
            <ion-skeleton-text animated style="width: 45%" />
            <ion-skeleton-text animated style="width: 90%" />
          </div>
        </div>
        <div class="v-empty">
          <span class="v-empty-arch"><ion-icon name="calendar-outline" aria-hidden="true" /></span>
          <p class="v-strong">No appointments yet</p>
          <p class="v-small v-quiet">Visits you book show here.</p>
          <ion-button class="v-soft" style="margin-top: 12px">Book a visit</ion-button>
        </div>
      </div>
    </app-page>
  `,
})
export class PatternsPage {
  private readonly sheets = inject(Sheets);

  constructor() {
    addIcons({ calendarOutline, checkmarkCircle, chevronForward });
  }

  protected async ask(): Promise<void> {
    await this.sheets.ask({
      title: 'Cancel this appointment?',
      text: 'The amount is paid back to your card.',
      yes: 'Cancel it',
      no: 'Keep it',
      warns: 'DANGER',
    });
  }
}
