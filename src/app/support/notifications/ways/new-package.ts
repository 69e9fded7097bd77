import { Injectable, inject } from '@angular/core';
import { type Observable, of } from 'rxjs';

import type { AlertItem } from '../../data/alert.types';
import { OpenHomePackage } from '../../../packages/open-home-package';
import type { AlertWay, AlertOpening } from './alert-way';

/** To a package that the patient may book, or to the notice that it isn't offered any more. */
@Injectable({ providedIn: 'root' })
export class NewPackageWay implements AlertWay {
  private readonly packages = inject(OpenHomePackage);

  find({ notificationContentSrc: source }: AlertItem): Observable<AlertOpening> {
    const packageCode = source?.['packageCode'] as string | undefined;
    return of(() => this.packages.openHealthPackage({ packageCode }));
  }
}
