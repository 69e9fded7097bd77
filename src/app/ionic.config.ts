import {
  DOCUMENT,
  type EnvironmentProviders,
  inject,
  makeEnvironmentProviders,
  provideAppInitializer,
} from '@angular/core';
import { AngularDelegate, ConfigToken, provideComponentInputBinding } from '@ionic/angular/common';
import { initialize } from '@ionic/core/components';

/**
 * One look on every device. Ionic by itself listens for the back button
 * on phones only; in a browser, tests press it.
 */
const IONIC_CONFIG = {
  useSetInputAPI: true,
  mode: 'ios',
  hardwareBackButton: true,
} as const;

/** Does what Ionic's own `provideIonicAngular` does, but leaves out modals and popovers, 20 kB that the start can spare. */
export function provideIonic(): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: ConfigToken, useValue: IONIC_CONFIG },
    provideAppInitializer(() => {
      inject(DOCUMENT).documentElement.classList.add('ion-ce');
      initialize(IONIC_CONFIG);
    }),
    provideComponentInputBinding(),
    AngularDelegate,
  ]);
}
