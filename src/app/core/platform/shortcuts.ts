import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BrowserDevice } from './browser-device';
import { NativeEvents } from './native-events';
import { ShellPort } from './shell';

export interface HomeAction {
  type: string;
  title: string;
  [field: string]: unknown;
}
export interface DynamicShortcut {
  id: string;
  shortLabel: string;
  /** Name of a picture among the native project's resources. */
  iconFromResource: string;
  intent: { action: string; flags: number };
}

/** The actions behind a long press on the app's icon. */
@Injectable({ providedIn: 'root' })
export class ShortcutsPort {
  private readonly shell = inject(ShellPort);
  private readonly events = inject(NativeEvents);

  /** Type of every action pressed, the one that started the app included. Browser: `browserDevice.pressQuickAction(…)`. */
  readonly pressed$: Observable<string> = this.shell.isShell()
    ? this.events.listen<string>(async (emit) => {
        const { AppShortcuts } = await import('@capawesome/capacitor-app-shortcuts');
        return AppShortcuts.addListener('click', (press) => emit(press.shortcutId));
      })
    : inject(BrowserDevice).quickActions;

  /** iOS. */
  async setHomeActions(actions: HomeAction[]): Promise<void> {
    await this.set(actions.map(({ type, title }) => ({ id: type, title })));
  }

  /** Android; replaces the earlier ones. */
  async setDynamicShortcuts(shortcuts: DynamicShortcut[]): Promise<void> {
    await this.set(
      shortcuts.map(({ id, shortLabel, iconFromResource }) => ({
        id,
        title: shortLabel,
        androidIcon: iconFromResource,
      })),
    );
  }

  private async set(shortcuts: { id: string; title: string; androidIcon?: string }[]): Promise<void> {
    if (!this.shell.isShell()) return;
    const { AppShortcuts } = await import('@capawesome/capacitor-app-shortcuts');
    await AppShortcuts.set({ shortcuts });
  }
}
