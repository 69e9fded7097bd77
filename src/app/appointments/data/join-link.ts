import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { WebPages } from '../../core/device/web-pages';
import type { Appointment } from '../../core/flows/appointment.types';
import { LanguageService } from '../../core/language/language.service';
import { AppWindowPort } from '../../core/platform/app-window';
import { OverlaysPort } from '../../core/platform/overlays';
import { ShellPort } from '../../core/platform/shell';
import { TranslatePipe } from '../../shared/translate/translate.pipe';

/** Opens a video consultation in the system's browser. */
@Injectable({ providedIn: 'root' })
export class JoinLink {
  private readonly pages = inject(WebPages);
  private readonly language = inject(LanguageService);
  private readonly shell = inject(ShellPort);
  private readonly overlays = inject(OverlaysPort);
  private readonly app = inject(AppWindowPort);
  private readonly translate = inject(TranslatePipe);

  /** Call it in the tap: a browser blocks a tab that opens later. */
  open({ joinUrl }: Appointment): void {
    if (joinUrl)
      this.pages.openInAppBrowser(`${joinUrl}&source=zu&lan=${this.language.getCurrentLanguage()}`, '_system');
  }

  /** The tap is long past by now, so a browser asks for another. False: the patient put it off. */
  async openAfterPayment(appointment: Appointment): Promise<boolean> {
    if (this.shell.isShell()) {
      this.open(appointment);
      return true;
    }
    const question = await this.overlays.alert({
      header: this.translate.transform('pay_success'),
      message: this.translate.transform('APPTPREVIEW#ACTIONS#MESSAGE#CHECKINVC'),
      buttons: [
        {
          text: this.translate.transform('APPTPREVIEW#ACTIONS#BUTTON#CHECKINVC'),
          role: 'join',
          handler: () => this.open(appointment),
        },
        { text: this.translate.transform('HEALTHPKG#SUCCESS#BUTTON#CLOSE'), role: 'cancel' },
      ],
    });
    await question.present();
    return (await question.onDidDismiss()).role === 'join';
  }

  /** The patient is back from the consultation. */
  whenClosed(): Promise<void> {
    return firstValueFrom(this.app.resumed$);
  }
}
