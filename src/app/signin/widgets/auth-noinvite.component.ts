import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '../../core/translate/translate.pipe';

/** An account needs an invitation, and the mobile number has none. */
@Component({
  selector: 'app-auth-noinvite',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [TranslatePipe],
  template: `
    <h1>{{ 'AUTHNOINVITE#MOBILE#LABEL#WELCOME' | translate }}</h1>
    <img src="assets/icon/logo/logo.svg" alt="Voran" width="112" height="32" />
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
      align-items: center;
      gap: var(--v-space-6);
      text-align: center;
    }
  `,
})
export class AuthNoInviteComponent {}
