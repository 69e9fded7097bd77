import { Pipe, type PipeTransform } from '@angular/core';

interface DashboardElement {
  hide?: unknown;
  showIfSignedIn?: unknown;
}

/** The elements of the home dashboard that may show. */
@Pipe({ name: 'dashboard' })
export class DashboardPipe implements PipeTransform {
  transform<T extends DashboardElement>(elements: T[] | null | undefined, signedIn: boolean | null | undefined): T[] {
    return (elements ?? []).filter(({ hide, showIfSignedIn }) => !hide && (signedIn || !showIfSignedIn));
  }
}
