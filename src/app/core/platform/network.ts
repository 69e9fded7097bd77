import { inject, Injectable } from '@angular/core';
import { distinctUntilChanged, fromEvent, map, merge, type Observable, skip, startWith } from 'rxjs';
import { NativeEvents } from './native-events';
import { ShellPort } from './shell';

@Injectable({ providedIn: 'root' })
export class NetworkPort {
  private readonly events = inject(NativeEvents);

  private readonly told$: Observable<boolean> = inject(ShellPort).isShell()
    ? this.events.listen<boolean>(async (emit) => {
        const { Network } = await import('@capacitor/network');
        return Network.addListener('networkStatusChange', (status) => emit(status.connected));
      })
    : merge(fromEvent(window, 'online').pipe(map(() => true)), fromEvent(window, 'offline').pipe(map(() => false)));

  /** True on every connection, false on every disconnection; Android also tells of every change of its strength. */
  readonly connected$ = this.told$.pipe(startWith(navigator.onLine), distinctUntilChanged(), skip(1));
}
