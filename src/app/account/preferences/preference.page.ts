import { Component, Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { ViewDidLeave } from '@ionic/angular';
import { chatbubbleOutline, mailOutline } from 'ionicons/icons';
import { firstValueFrom, tap, timer } from 'rxjs';
import { BIOMETRIC_AUTH_KEY, GENERAL_MESSAGE } from '../../core/constants/codes';
import { Biometric, isBiometricRegistered } from '../../core/device/biometric';
import { isRefused } from '../../core/http/failure';
import { FailureNotices } from '../../core/http/failure-notices';
import { Steps } from '../../core/http/steps';
import { PermissionService } from '../../core/permissions/permission.service';
import { AppWindowPort } from '../../core/platform/app-window';
import { PreferencesService } from '../../core/requests/preferences.service';
import { SessionStore } from '../../core/session/session.store';
import { AppStorageService } from '../../core/storage/app-storage.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { MenuCardComponent, type MenuEntry } from '../widgets/menu-card.component';

/** The device's prompt has gone by then, and the switch is seen to move. */
const BIOMETRIC_READ_MS = 500;

const BIOMETRIC_LABELS: Record<string, string | undefined> = {
  face: 'PREFERENCE#HEADER#TYPE#LOGIN#FACE',
  biometric: 'PREFERENCE#HEADER#TYPE#LOGIN#BIOMETRIC',
};

/** What was changed and has not reached the server for certain: it goes out the next time that the page is left. */
@Injectable({ providedIn: 'root' })
class UnsentAlerts {
  isThere = false;

  constructor() {
    inject(SessionStore).sessionCleared$.subscribe(() => (this.isThere = false));
  }
}

/** Alerts by e-mail and SMS, which are saved on leaving, and the sign-in by fingerprint or face. */
@Component({
  selector: 'app-preference',
  imports: [LoadStateComponent, MenuCardComponent, PageComponent, TranslatePipe],
  providers: [Steps],
  template: `
    <app-page [heading]="'PREFERENCE#HEADER#TITLE' | translate">
      <h2 class="v-section">{{ 'PREFERENCE#HEADER#SUBHEADER#ALERT' | translate }}</h2>
      <div class="v-stack">
        @if (preferences.state() !== 'content') {
          <app-load-state compact [of]="preferences" />
        }
        @if (preferences.state() !== 'loading') {
          <app-menu-card [entries]="alerts" />
        }
      </div>
      @if (signInWays(); as entries) {
        <h2 class="v-section">{{ 'PREFERENCE#HEADER#TITLE#LOGIN#BIOMETRIC' | translate }}</h2>
        <app-menu-card [entries]="entries" />
      }
    </app-page>
  `,
  styles: `
    .v-stack {
      margin-bottom: var(--v-space-4);
    }
  `,
})
export class PreferencePage implements ViewDidLeave {
  private readonly service = inject(PreferencesService);
  private readonly session = inject(SessionStore);
  private readonly permission = inject(PermissionService);
  private readonly biometric = inject(Biometric);
  private readonly storage = inject(AppStorageService);
  private readonly failures = inject(FailureNotices);

  private readonly personId = this.session.getPersonId();
  private readonly choices = signal({ email: false, sms: false });
  private readonly biometricStatus = signal(false);
  private readonly unsent = inject(UnsentAlerts);
  private readonly steps = inject(Steps);

  protected readonly preferences = new Load(() =>
    this.service
      .heldOrAsked()
      .pipe(tap(({ notifications }) => this.choices.set({ email: !!notifications?.email, sms: !!notifications?.sms }))),
  );
  protected readonly alerts = [
    this.alertSwitch('email', 'PREFERENCE#HEADER#TYPE#ALERT#EMAIL', mailOutline),
    this.alertSwitch('sms', 'PREFERENCE#HEADER#TYPE#ALERT#SMS', chatbubbleOutline),
  ];
  protected readonly signInWays = signal<MenuEntry[] | undefined>(undefined);

  constructor() {
    this.preferences.load();
    void this.handleBiometric();
    // The system may end the app there, and a browser the tab.
    inject(AppWindowPort)
      .paused$.pipe(takeUntilDestroyed())
      .subscribe(() => this.savePreferences());
  }

  ionViewDidLeave(): void {
    this.savePreferences();
  }

  private savePreferences(): void {
    if (!this.session.getIsLoggedIn() || this.session.getPersonId() !== this.personId) return;
    // What nobody has changed here may have been changed on another device since it was read.
    if (!this.unsent.isThere) return;
    this.unsent.isThere = false;
    const tell = this.failures.unlessTold({ evenMuted: true });
    this.service.saveAlerts(this.choices()).subscribe({
      error: (failure: unknown) => {
        if (!isRefused(failure)) this.unsent.isThere = true;
        tell(GENERAL_MESSAGE, failure);
      },
    });
  }

  private alertSwitch(way: 'email' | 'sms', label: string, icon: string): MenuEntry {
    const action = () => {
      this.unsent.isThere = true;
      this.choices.update((choices) => ({ ...choices, [way]: !choices[way] }));
    };
    return { label, icon, isOn: () => this.choices()[way], action };
  }

  private async handleBiometric(): Promise<void> {
    if (!this.permission.canViewOption('CANVERIFYTHROUBHBIOMETRIC')) return;
    const sensor = await this.biometric.checkIfPhoneHasBiometric();
    await this.readBiometricStatus();
    // Also without a sensor it can be turned off.
    if (!sensor && !this.biometricStatus()) return;
    const authType = sensor || 'biometric';
    this.signInWays.set([
      {
        label: BIOMETRIC_LABELS[authType] ?? 'PREFERENCE#HEADER#TYPE#LOGIN#TOUCH',
        icon: authType === 'face' ? './assets/icon/faceid.svg' : './assets/icon/touchid.svg',
        isOn: this.biometricStatus,
        action: () => this.toggleBiometric(),
      },
    ]);
  }

  private toggleBiometric(): Promise<void> {
    return this.steps.alone(async () => {
      if (!(await this.biometric.toggleBiometricStatus())) return;
      await firstValueFrom(timer(BIOMETRIC_READ_MS));
      await this.readBiometricStatus();
    });
  }

  private async readBiometricStatus(): Promise<void> {
    const stored = await firstValueFrom(this.storage.getFromAppStorage(BIOMETRIC_AUTH_KEY));
    this.biometricStatus.set(isBiometricRegistered(stored));
  }
}
