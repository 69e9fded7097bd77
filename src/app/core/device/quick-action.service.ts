import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, filter, take, tap } from 'rxjs';
import type { QuickActionConfig } from '../master/master.types';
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

  private readonly startAction = new BehaviorSubject(false);
  private readonly actionTriggered = new BehaviorSubject<string | null>(null);

  /** The pages have started. */
  readonly startAction$ = this.startAction.asObservable();
  /** Code of a pressed action, once; a code that nobody has taken yet waits for the first who listens. */
  readonly actionTriggered$ = this.actionTriggered.pipe(
    tap((code) => {
      if (code) queueMicrotask(() => this.finish(code));
    }),
  );

  constructor() {
    this.shortcuts.pressed$.subscribe((type) => this.setStartAction(type));
  }

  /** Offers what the configuration lists. */
  setQuickActionOptions(): void {
    const config = this.dashboard.getQuickActionOptions();
    if (config?.enable !== true) return;
    const offered = this.shell.isIOS()
      ? this.shortcuts.setHomeActions(config.actions)
      : this.shortcuts.setDynamicShortcuts(config.actions.map(asShortcut));
    offered.catch((failure: unknown) => console.debug('Quick actions', failure));
  }

  initAction(): void {
    this.startAction.next(true);
  }

  private finish(code: string): void {
    if (this.actionTriggered.value === code) this.actionTriggered.next(null);
  }

  /** Waits for the pages. */
  private setStartAction(type: string): void {
    this.startAction.pipe(filter(Boolean), take(1)).subscribe(() => {
      const code = ACTION_CODES.get(type);
      if (code) this.actionTriggered.next(code);
    });
  }
}

function asShortcut({ type, title }: QuickActionConfig['actions'][number]) {
  return {
    id: type,
    shortLabel: title,
    iconFromResource: SHORTCUT_ICONS[type.split('.').at(-1) ?? ''] ?? SHORTCUT_ICONS.other,
    intent: { action: type, flags: FLAG_ACTIVITY_CLEAR_TOP },
  };
}
