import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { SessionStore } from '../session/session.store';

/** Keeps the sign-in page's place: who is signed in goes on to the home page. */
@Component({
  selector: 'app-logo-page',
  imports: [IonContent],
  template: `
    <ion-content>
      <main>
        <img src="assets/art/logo.svg" alt="Voran" width="84" height="96" />
      </main>
    </ion-content>
  `,
  styles: `
    main {
      min-height: 100%;
      display: grid;
      place-content: center;
    }
  `,
})
export class LogoPage {
  private readonly session = inject(SessionStore);
  private readonly navigation = inject(NavController);

  ionViewWillEnter(): void {
    if (this.session.getIsLoggedIn()) void this.navigation.navigateRoot('/app');
  }
}
