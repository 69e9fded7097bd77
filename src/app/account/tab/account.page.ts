import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { trashOutline } from 'ionicons/icons';
import { environment } from '../../core/environment';
import { SessionStore } from '../../core/session/session.store';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { ActionDirective } from '../../shared/directives/action.directive';
import { PageComponent } from '../../shared/widgets/page.component';
import { MenuCardComponent } from '../widgets/menu-card.component';
import { AccountDeletion } from './account-deletion';
import { accountMenu } from './account-menu';

/** Who is signed in, and what can be done with the account. */
@Component({
  selector: 'app-account',
  imports: [ActionDirective, IonButton, IonIcon, MenuCardComponent, PageComponent, TranslatePipe],
  template: `
    <app-page noBack [heading]="'ACCOUNT#HEADER#TITLE#ACCOUNT' | translate">
      <div class="v-stack">
        <section class="v-card v-mist person">
          <img class="flip-rtl" src="./assets/icon/hometabs/user_prim.svg" alt="" width="64" height="64" />
          <div>
            <h2 class="v-title">{{ session.getPersonName() }}</h2>
            <button type="button" class="v-link" (click)="menu.editAccountInfo()">
              {{ 'ACCOUNT#CARD#ITEMLABEL#EDIT_ACCOUNT' | translate }}
            </button>
          </div>
        </section>
        @for (card of menu.cards; track card) {
          <app-menu-card [entries]="card" />
        }
        @if (deletion.isOffered()) {
          <ion-button fill="outline" color="danger" [appAction]="deleteAccount">
            <ion-icon slot="start" [icon]="trashOutline" aria-hidden="true" />
            {{ 'deleteAccount_but' | translate }}
          </ion-button>
        }
        <div class="v-small v-quiet v-centred versions">
          <p>
            {{ 'ACCOUNT#CARD#ITEMLABEL#VERSION' | translate }} <bdi>v{{ version }}</bdi>
          </p>
          <p>
            {{ 'ACCOUNT#CARD#ITEMLABEL#PRODUCTVERSION' | translate }} <bdi>{{ productVersion }}</bdi>
          </p>
        </div>
      </div>
    </app-page>
  `,
  styles: `
    .v-stack {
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
    .person div {
      flex: 1 1 8rem;
      overflow-wrap: anywhere;
    }
    .person .v-link {
      display: flex;
      margin-block: -10px;
      text-align: start;
    }
    .versions {
      margin-top: var(--v-space-2);
    }
  `,
})
export class AccountPage {
  protected readonly session = inject(SessionStore);
  protected readonly deletion = inject(AccountDeletion);

  protected readonly menu = accountMenu();
  protected readonly version = environment.VERSION;
  protected readonly productVersion = environment.PRODUCTVERSION;
  protected readonly trashOutline = trashOutline;

  protected readonly deleteAccount = () => this.deletion.deleteAccount();
}
