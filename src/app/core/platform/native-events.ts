import { inject, Injectable, NgZone } from '@angular/core';
import { Observable } from 'rxjs';

type Listening = Promise<{ remove(): Promise<void> }>;

/** The native side calls back outside Angular's zone; without the way back in, no page would redraw. */
@Injectable({ providedIn: 'root' })
export class NativeEvents {
  private readonly zone = inject(NgZone);

  listen<T>(start: (emit: (value: T) => void) => Listening): Observable<T> {
    return new Observable((subscriber) => {
      const listening = start((value) => this.zone.run(() => subscriber.next(value)));
      // A facility missing on this device stays silent.
      listening.catch(() => undefined);
      return () => void listening.then((handle) => handle.remove()).catch(() => undefined);
    });
  }
}
