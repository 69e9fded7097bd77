import { Injectable } from '@angular/core';

import type { ClinicalForm, DirectiveControls } from '../model/form.types';

/** A directive that the signed-in person may record, with its forms. */
export interface DirectiveCatalogueEntry {
  facilityId?: string;
  directiveCode: string;
  directiveControls?: DirectiveControls;
  selectedConcepts?: ClinicalForm[];
}

/** A patient records no directives, so the list is empty. */
@Injectable({ providedIn: 'root' })
export class UserCatalogs {
  getUserCatalogs(): readonly DirectiveCatalogueEntry[] {
    return [];
  }
}
