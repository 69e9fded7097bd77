import { inject, Injectable } from '@angular/core';
import { ShellPort } from './shell';

/** The platform's splash picture, and the animated one that `index.html` paints over the page. */
@Injectable({ providedIn: 'root' })
export class SplashPort {
  private readonly shell = inject(ShellPort);

  async hide(): Promise<void> {
    if (!this.shell.isShell()) return;
    const { SplashScreen } = await import('@capacitor/splash-screen');
    await SplashScreen.hide();
  }

  hideLottieAnimation(): void {
    document.getElementById('app-splash')?.remove();
  }
}
