import { Component, type OnDestroy, inject, signal, viewChild } from '@angular/core';
import type { ViewDidEnter, ViewWillLeave } from '@ionic/angular';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { qrCodeOutline } from 'ionicons/icons';
import { firstValueFrom } from 'rxjs';
import { GENERAL_MESSAGE } from '../../core/constants/codes';
import { FailureNotices } from '../../core/http/failure-notices';
import { AccessDenied } from '../../core/platform/access-denied';
import { BarcodeScannerPort } from '../../core/platform/barcode-scanner';
import type { ScannerTexts } from '../../core/platform/barcode-scanner.types';
import { SessionStore } from '../../core/session/session.store';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Toasts } from '../../core/ui/toasts';
import { PageComponent } from '../../shared/widgets/page.component';
import { AccountChangesService } from '../../signin/auth/account-changes.service';

/** Signs the patient in at a clinic's kiosk, by the QR code on its screen. */
@Component({
  selector: 'app-qr-page',
  imports: [IonButton, IonIcon, PageComponent, TranslatePipe],
  template: `
    <app-page [heading]="'SCANKIOSK#HEADER#TITLE#SIGN' | translate">
      <div class="v-notice">
        <span class="v-empty-arch"><ion-icon [icon]="qrCodeOutline" aria-hidden="true" /></span>
        <p>{{ 'SCANKIOSK#LABEL#SIGN#VORANAPP#LOGIN' | translate }}</p>
        <ion-button [attr.aria-busy]="!!running() || null" (click)="doScan()">
          {{ 'SCANKIOSK#BUTTON#SIGN#QR' | translate }}
        </ion-button>
      </div>
    </app-page>
  `,
  styles: `
    .v-notice {
      padding-top: var(--v-space-10);
    }
    ion-button {
      margin-top: var(--v-space-6);
    }
    span.v-empty-arch {
      width: 160px;
      height: 192px;
      font-size: 80px;
    }
  `,
})
export class QrPagePage implements ViewDidEnter, ViewWillLeave, OnDestroy {
  private readonly scanner = inject(BarcodeScannerPort);
  private readonly account = inject(AccountChangesService);
  private readonly session = inject(SessionStore);
  private readonly failures = inject(FailureNotices);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslatePipe);

  protected readonly qrCodeOutline = qrCodeOutline;
  /** The scan under way, with its request. */
  protected readonly running = signal<AbortController | undefined>(undefined);
  private readonly frame = viewChild.required(PageComponent);

  ionViewDidEnter(): void {
    void this.doScan();
  }

  ionViewWillLeave(): void {
    this.running()?.abort();
  }

  ngOnDestroy(): void {
    this.running()?.abort();
  }

  protected async doScan(): Promise<void> {
    if (this.running()) return;
    const scan = new AbortController();
    this.running.set(scan);
    const tell = this.failures.unlessTold();
    try {
      const key = await this.scanner.scan(this.scannerTexts(), scan.signal);
      if (!key || scan.signal.aborted) return;
      await this.signInAtKiosk(key);
      // The page closes without a word, and an earlier try may have failed.
      this.toasts.failuresUntilNow()();
      if (!scan.signal.aborted) this.frame().leave();
    } catch (failure) {
      if (!scan.signal.aborted) tell(failure instanceof AccessDenied ? failure.message : GENERAL_MESSAGE, failure);
    } finally {
      this.running.set(undefined);
    }
  }

  private signInAtKiosk(key: string): Promise<unknown> {
    const [mobile = '', countryCode = ''] = [this.session.getPersonMobile(), this.session.getPersonCountryCode()];
    return firstValueFrom(this.account.scanQrToLogin({ key, mobile, countryCode }));
  }

  private scannerTexts(): ScannerTexts {
    return {
      title: this.translate.transform('SCANKIOSK#BUTTON#SIGN#QR'),
      hint: this.translate.transform('SCANKIOSK#LABEL#HOLD#CODE'),
      close: this.translate.transform('HEALTHPKG#SUCCESS#BUTTON#CLOSE'),
      lightOn: this.translate.transform('SCANKIOSK#BUTTON#LIGHT#ON'),
      lightOff: this.translate.transform('SCANKIOSK#BUTTON#LIGHT#OFF'),
    };
  }
}
