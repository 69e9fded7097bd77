import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronForward } from 'ionicons/icons';
import { SessionStore } from '../../core/session/session.store';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';
import { accountMenu } from './account-menu';
import type { MenuEntry } from './account-menu';

/** Who is signed in, and what can be done with the account. */
@Component({
  selector: 'app-account',
  imports: [IonIcon, PageComponent, TranslatePipe],
  template: `
    <app-page noBack [heading]="'ACCOUNT#HEADER#TITLE#ACCOUNT' | translate">
      <div class="v-stack">
        <section class="v-card v-mist person">
          <img class="flip-rtl" src="./assets/icon/hometabs/user_prim.svg" alt="" width="64" height="64" />
          <h2 class="v-title">{{ session.getPersonName() }}</h2>
        </section>
        @for (card of shownCards(); track $index) {
          <div class="v-card v-rows">
            @for (entry of card; track entry.label) {
              <button type="button" class="v-row" (click)="entry.action()">
                <span class="v-icon-square"><ion-icon [icon]="entry.icon" aria-hidden="true" /></span>
                <span class="v-grow v-strong">{{ entry.label | translate }} {{ entry.detail?.() }}</span>
                <ion-icon class="v-quiet" [flipRtl]="true" [icon]="chevron" aria-hidden="true" />
              </button>
            }
          </div>
        }
      </div>
    </app-page>
  `,
  styles: `
    .v-stack {
      grid-template-columns: minmax(0, 1fr);
      margin-top: var(--v-space-2);
    }
    .person {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--v-space-4);
    }
    .person img {
      padding: 14px;
      border-radius: 50%;
      background: var(--ion-background-color);
    }
    h2 {
      flex: 1 1 8rem;
      overflow-wrap: anywhere;
    }
    .v-rows .v-grow {
      flex-basis: 0;
    }
    .v-row > ion-icon {
      font-size: 20px;
    }
    .v-row:focus-visible {
      outline-offset: -3px;
      border-radius: var(--v-radius-l);
    }
  `,
})
export class AccountPage {
  protected readonly session = inject(SessionStore);
  protected readonly chevron = chevronForward;
  private readonly menu = accountMenu();

  protected shownCards(): MenuEntry[][] {
    return this.menu.map((card) => card.filter((entry) => entry.isShown?.() ?? true)).filter((card) => card.length);
  }
}
