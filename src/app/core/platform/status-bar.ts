import { inject, Injectable } from '@angular/core';
import { ShellPort } from './shell';

/** The strip with clock and battery; a browser has none. */
@Injectable({ providedIn: 'root' })
export class StatusBarPort {
  private readonly shell = inject(ShellPort);

  /** `darkContent`: dark signs on a light ground. */
  async set(look: { colour?: string; overlay?: boolean; darkContent?: boolean }): Promise<void> {
    if (!this.shell.isShell()) return;
    try {
      const { StatusBar, Style } = await import('@capacitor/status-bar');
      if (look.overlay !== undefined) await StatusBar.setOverlaysWebView({ overlay: look.overlay });
      if (look.darkContent) await StatusBar.setStyle({ style: Style.Light });
      if (look.colour) await StatusBar.setBackgroundColor({ color: look.colour });
    } catch {
      // The newest systems draw the bar themselves.
    }
  }
}
