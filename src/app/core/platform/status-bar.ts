import { inject, Injectable } from '@angular/core';
import { ShellPort } from './shell';

/** The strip with clock and battery; a browser has none. `capacitor.config.ts` says whether pages lie beneath it. */
@Injectable({ providedIn: 'root' })
export class StatusBarPort {
  private readonly shell = inject(ShellPort);

  /** `darkContent`: dark signs on a light ground. */
  async set(look: { colour?: string; darkContent?: boolean }): Promise<void> {
    if (!this.shell.isShell()) return;
    try {
      const { StatusBar, Style } = await import('@capacitor/status-bar');
      if (look.darkContent) await StatusBar.setStyle({ style: Style.Light });
      if (look.colour) await StatusBar.setBackgroundColor({ color: look.colour });
    } catch {
      // The newest systems draw the bar themselves.
    }
  }
}
