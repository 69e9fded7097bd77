import { Component, inject, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { homeOutline } from 'ionicons/icons';
import { map } from 'rxjs';

import { CrashContext } from '../../core/crash/crash-context';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';
import { VideoHandOff } from '../video-hand-off';
import { SAMPLE_HOURS, SAMPLE_WAIT } from './sample-values';

/** Parts of label keys; `value` stands in bold after the first text. */
const VIEWS: Record<string, { heading: string; picture: string; texts: string[]; value?: string; unit?: string }> = {
  ON_CONSULTATION: { heading: 'OUR_DOC_IN_CONS', picture: 'onconsult', texts: ['OUR_DOC_IN_CONS_MSG'] },
  ON_BUSY: {
    heading: 'OUR_DOC_BUSY',
    picture: 'onbusy',
    texts: ['OUR_DOC_BUSY_MSG', 'BUSY_SCHEDULE_VIDEOCONS_MSG'],
  },
  ON_UNAVAILABLE: {
    heading: 'SER_UNAVAIL',
    picture: 'unavail',
    texts: ['SER_UNAVAIL_MSG', 'SER_UNAVAIL_SCHEDULE_VIDEOCONS_MSG'],
    value: SAMPLE_HOURS,
  },
  ON_QUEUE: { heading: 'QUEUE', picture: 'queue', texts: ['QUEUE_MSG'], value: `${SAMPLE_WAIT}`, unit: 'QUEUE_MINS' },
};

/** A sample of what a patient is told who can't see a doctor at once. No page opens it yet. */
@Component({
  selector: 'app-consult-now-status',
  imports: [IonButton, IonIcon, PageComponent, TranslatePipe],
  template: `
    <app-page [heading]="'CONS_NOW_PAT_SEL#HEADER#TITLE#CONSULT_NOW' | translate">
      @if (views[state()]; as view) {
        <div class="v-empty">
          <h2>{{ label + view.heading | translate }}</h2>
          <img [src]="'./assets/icon/onspot/video-call-' + view.picture + '.svg'" alt="" width="240" height="180" />
          @for (text of view.texts; track text) {
            <p>
              {{ label + text | translate }}
              @if ($first && view.value) {
                <b
                  ><bdi>{{ view.value }}</bdi> {{ view.unit && (label + view.unit | translate) }}</b
                >
              }
            </p>
          }
          @if (state() === 'ON_CONSULTATION') {
            <p>{{ 'CONS_NOW_STATUS#LABEL#JOIN_QUEUE_MSG' | translate }}</p>
            <ion-button expand="block" (click)="joinQueue()">
              {{ 'CONS_NOW_STATUS#ACTIONBUTTON#JOIN_QUEUE' | translate }}
            </ion-button>
            <p>{{ 'CONS_NOW_STATUS#LABEL#SCHEDULE_VIDEOCONS_MSG' | translate }}</p>
            <ion-button expand="block" fill="outline" (click)="bookVideoAppt()">
              {{ 'CONS_NOW_STATUS#ACTIONBUTTON#BOOK_VIDEO_CONS' | translate }}
            </ion-button>
          }
        </div>
      }

      @if (state() === 'ON_QUEUE') {
        <footer foot class="v-foot">
          <ion-button fill="outline" color="danger" (click)="exitQueue()">
            {{ 'CONS_NOW_STATUS#ACTIONBUTTON#EXIT_QUEUE' | translate }}
          </ion-button>
        </footer>
      } @else if (state() === 'ON_BUSY' || state() === 'ON_UNAVAILABLE') {
        <footer foot class="v-foot">
          <ion-button
            class="home"
            fill="outline"
            [attr.aria-label]="'CONS_NOW_STATUS#ACTIONBUTTON#BACKTOHOME' | translate"
            (click)="navigateBack()"
          >
            <ion-icon slot="icon-only" [icon]="icons.homeOutline" aria-hidden="true" />
          </ion-button>
          <ion-button (click)="bookVideoAppt()">
            {{ 'CONS_NOW_STATUS#ACTIONBUTTON#BOOK_VIDEO_CONS' | translate }}
          </ion-button>
        </footer>
      }
    </app-page>
  `,
  styles: `
    .v-empty {
      gap: var(--v-space-4);
    }
    img {
      max-width: 100%;
    }
    ion-button[expand='block'] {
      width: 100%;
    }
    .v-foot > .home {
      flex: none;
    }
  `,
})
export class ConsultNowStatusPage {
  private readonly handOff = inject(VideoHandOff);
  private readonly crashContext = inject(CrashContext);
  private readonly navigation = inject(NavController);
  private readonly asked = toSignal(
    inject(ActivatedRoute).paramMap.pipe(map((parameters) => parameters.get('state') ?? '')),
    { initialValue: '' },
  );

  protected readonly state = linkedSignal(this.asked);
  protected readonly views = VIEWS;
  protected readonly label = 'CONS_NOW_STATUS#LABEL#';
  protected readonly icons = { homeOutline };

  protected joinQueue(): void {
    this.state.set('ON_QUEUE');
  }

  protected exitQueue(): void {
    this.navigateBack();
  }

  protected navigateBack(): void {
    this.crashContext.setPatientId(null);
    void this.navigation.navigateBack('/app');
  }

  protected bookVideoAppt(): void {
    this.handOff.bookFromStatus();
  }
}
