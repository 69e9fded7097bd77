import { Component, OnDestroy, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { lockClosedOutline } from 'ionicons/icons';
import { defaultIfEmpty, map } from 'rxjs';

import { Biometric } from '../../core/device/biometric';
import { Steps } from '../../core/http/steps';
import { LanguageService } from '../../core/language/language.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';

export interface BiometricOutcome {
  status: boolean;
  /** The patient rather signs in with the password. */
  action?: 'ACCOUNT';
}

/** The device's own prompt opens by itself once the patient has seen what it is for. */
const PROMPT_DELAY_MS = 500;

const TEXTS = {
  signIn: {
    code: { title: 'login_with_phone_code', message: 'login_with_phone_code_msg' },
    face: { title: 'login_with_face_id', message: 'login_with_face_id_msg' },
    finger: { title: 'login_with_touch_id', message: 'login_with_touch_id_msg' },
  },
  offer: {
    code: { title: 'enable_biometric', message: 'enable_with_touch_id_msg' },
    face: { title: 'enable_biometric', message: 'enable_with_face_id_msg' },
    finger: { title: 'enable_biometric', message: 'enable_with_touch_id_msg' },
  },
};

/** Signs in by face, finger or the phone's code, or offers to switch that on for the next start. */
@Component({
  selector: 'app-biomertic-alert',
  imports: [IonButton, IonIcon, IonSkeletonText, TranslatePipe],
  providers: [Steps],
  template: `
    <section class="v-notice">
      <img class="logo" src="./assets/logohos.png" alt="Voran" />
      <span class="v-empty-arch">
        @if (type() === 'code') {
          <ion-icon [icon]="codeIcon" aria-hidden="true" />
        } @else {
          <ion-icon [src]="'./assets/icon/' + (type() === 'face' ? 'faceid.svg' : 'touchid.svg')" aria-hidden="true" />
        }
      </span>
      <h2>
        @if (ready()) {
          {{ texts().title | translate }}
        } @else {
          <ion-skeleton-text animated />
        }
      </h2>
      <p>
        @if (ready()) {
          {{ texts().message | translate }}
        } @else {
          <ion-skeleton-text animated />
        }
      </p>
    </section>
    <footer class="v-sheet-actions">
      <ion-button expand="block" (click)="accept()">
        @if (ready()) {
          {{ (sheildAuthEnable() ? texts().title : 'login_with_touch_id_enable') | translate }}
        } @else {
          <ion-skeleton-text animated />
        }
      </ion-button>
      <ion-button expand="block" fill="outline" (click)="decline()">
        @if (ready()) {
          {{ (sheildAuthEnable() ? 'login_with_password' : 'login_with_touch_id_skip') | translate }}
        } @else {
          <ion-skeleton-text animated />
        }
      </ion-button>
    </footer>
  `,
  styles: `
    .logo {
      width: auto;
      height: 48px;
    }
    ion-skeleton-text {
      display: inline-block;
      width: 80px;
      margin: 0;
    }
  `,
})
export class BiometricAlertComponent implements OnDestroy {
  static readonly dialogLabel = 'enable_biometric';

  /** On: the prompt is the way in. Off: it offers to switch biometric sign-in on. */
  readonly sheildAuthEnable = input(false);

  private readonly sheet = inject(IonModalToken);
  private readonly biometric = inject(Biometric);
  private readonly language = inject(LanguageService);

  /** Where no finger and no face is known, the prompt takes the code that unlocks the phone. */
  protected readonly type = toSignal(this.biometric.getBiometricType().pipe(defaultIfEmpty('code')));
  private readonly languageKnown = toSignal(this.language.languageUpdated$.pipe(map(() => true)), {
    initialValue: this.language.hasLanguage(),
  });
  private readonly labelsKnown = toSignal(this.language.labelsUpdated$.pipe(map(() => true)), {
    initialValue: this.language.getLangLables().length > 0,
  });

  /** This can be the first thing on screen, before any text is known. */
  protected readonly ready = computed(() => this.languageKnown() && this.labelsKnown());
  protected readonly texts = computed(() => {
    const { code, face, finger } = TEXTS[this.sheildAuthEnable() ? 'signIn' : 'offer'];
    return { code, face }[this.type() ?? ''] ?? finger;
  });
  protected readonly codeIcon = lockClosedOutline;

  private readonly steps = inject(Steps);
  private timer?: ReturnType<typeof setTimeout>;

  ionViewDidEnter(): void {
    if (this.sheildAuthEnable()) this.timer = setTimeout(() => void this.prompt(), PROMPT_DELAY_MS);
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }

  protected accept(): void {
    if (this.sheildAuthEnable()) void this.prompt();
    else this.close({ status: true });
  }

  protected decline(): void {
    this.close(this.sheildAuthEnable() ? { status: false, action: 'ACCOUNT' } : { status: false });
  }

  private async prompt(): Promise<void> {
    clearTimeout(this.timer);
    const passed = await this.steps.alone(() => this.biometric.getDefaultBiometricAuthAsync());
    if (passed) this.close({ status: true });
  }

  private close(outcome: BiometricOutcome): void {
    void this.sheet.dismiss(outcome);
  }
}
