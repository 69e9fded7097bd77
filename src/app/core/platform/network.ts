import { inject, Injectable } from '@angular/core';
import { fromEvent, map, merge, type Observable } from 'rxjs';
import { NativeEvents } from './native-events';
import { ShellPort } from './shell';

@Injectable({ providedIn: 'root' })
export class NetworkPort {
  private readonly events = inject(NativeEvents);

  /** True on every connection, false on every disconnection. */
  readonly connected$: Observable<boolean> = inject(ShellPort).isShell()
    ? this.events.listen<boolean>(async (emit) => {
        const { Network } = await import('@capacitor/network');
        return Network.addListener('networkStatusChange', (status) => emit(status.connected));
      })
    : merge(fromEvent(window, 'online').pipe(map(() => true)), fromEvent(window, 'offline').pipe(map(() => false)));
}
