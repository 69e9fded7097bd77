import { Injectable, inject } from '@angular/core';
import { filter, map } from 'rxjs';
import type { QuickAction } from '../master/master.types';
import { ShellPort } from '../platform/shell';
import { ShortcutsPort } from '../platform/shortcuts';
import { DashboardConfigService } from '../settings/dashboard-config.service';

/** Android resource names of home-screen shortcuts, by the last segment of the quick-action type. */
const SHORTCUT_ICONS: Readonly<Partial<Record<string, string>>> & { readonly other: string } = {
  homehealthcare: 'home_care',
  videoconsultation: 'video',
  onspot: 'onspot',
  inclinic: 'clinic',
  package: 'package',
  other: 'other',
};

/** What the home dashboard does for each type of quick action. */
const ACTION_CODES = new Map([
  ['com.corvantis.voranDev.onspot', 'ONSPOT'],
  ['com.corvantis.voranDev.videoconsultation', 'VIDEO'],
  ['com.corvantis.voranDev.inclinic', 'CLINIC'],
  ['com.corvantis.voranDev.homehealthcare', 'HOMECAREALNNEW'],
  ['com.corvantis.voranDev.healthpackage', 'HEALTHPACKAGES'],
]);

/** Android's flag that brings the running app to the front in place of a second one. */
const FLAG_ACTIVITY_CLEAR_TOP = 67108864;

/** The actions behind a long press on the app's icon. */
@Injectable({ providedIn: 'root' })
export class QuickActionService {
  private readonly shortcuts = inject(ShortcutsPort);
  private readonly shell = inject(ShellPort);
  private readonly dashboard = inject(DashboardConfigService);

  /** Dashboard code of each action that is pressed, the one that started the app included. */
  readonly actionTriggered$ = this.shortcuts.pressed$.pipe(
    map((type) => ACTION_CODES.get(type)),
    filter((code) => code !== undefined),
  );

  /** Offers what the configuration lists. */
  setQuickActionOptions(): void {
    const config = this.dashboard.getQuickActionOptions();
    if (config?.enable !== true) return;
    const { actions = [] } = config;
    const offered = this.shell.isIOS()
      ? this.shortcuts.setHomeActions(actions)
      : this.shortcuts.setDynamicShortcuts(actions.map(asShortcut));
    offered.catch((failure: unknown) => console.debug('Quick actions', failure));
  }
}

function asShortcut({ type, title }: QuickAction) {
  return {
    id: type,
    shortLabel: title,
    iconFromResource: SHORTCUT_ICONS[type.split('.').at(-1) ?? ''] ?? SHORTCUT_ICONS.other,
    intent: { action: type, flags: FLAG_ACTIVITY_CLEAR_TOP },
  };
}
