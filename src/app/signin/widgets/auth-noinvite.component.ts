import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '../../core/translate/translate.pipe';

/** An account needs an invitation, and the mobile number has none. The logo stands in the page's header. */
@Component({
  selector: 'app-auth-noinvite',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [TranslatePipe],
  template: `
    <h1>{{ 'AUTHNOINVITE#MOBILE#LABEL#WELCOME' | translate }}</h1>
    <section class="v-notice">
      <img src="assets/icon/service/noinvite.svg" alt="" width="200" height="160" />
      <h2>{{ 'SIGNIN#MOBILE#NOINVITE#TITLE' | translate }}</h2>
      <p>{{ 'SIGNIN#MOBILE#NOINVITE#DESC' | translate }}</p>
    </section>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
    }
    h1 {
      padding-block: var(--v-space-2) var(--v-space-6);
    }
    section {
      margin-block: auto;
      padding-bottom: var(--v-space-10);
    }
  `,
})
export class AuthNoInviteComponent {}
