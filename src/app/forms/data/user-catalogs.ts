import { Injectable } from '@angular/core';

import type { ClinicalForm, DirectiveControls, DirectiveFlags } from '../model/form.types';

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

/** What the directives of a field have in common; on wish with the controls of each. */
export function flagsOf(entries: readonly DirectiveCatalogueEntry[], withControls = false): DirectiveFlags {
  const flags: DirectiveFlags = {
    isReferral: false,
    isPrescription: false,
    isVital: false,
    isCrossReferral: false,
    isOrder: false,
    getPreviousNotes: false,
    isDiagnosis: false,
    checkStockForFav: false,
    ...(withControls && { directiveControls: {} }),
  };
  for (const { directiveCode, directiveControls: controls } of entries) {
    if (flags.directiveControls) flags.directiveControls[directiveCode] = controls;
    if (!controls) continue;
    if (controls['referralRelated'] === 'Y') {
      flags.isReferral = true;
      flags.isCrossReferral = controls['referralTarget'] === 'X';
      flags.referralDirective = controls;
    }
    if (controls['isPrescription'] === 'Y') {
      flags.isPrescription = true;
      if (controls['checkStockForFav'] === 'Y') flags.checkStockForFav = true;
    }
    if (controls['relatedToVitals'] === 'Y') flags.isVital = true;
    if (controls['integrateHisType'] === 'O') flags.isOrder = true;
    if (controls['integrateHisType'] === 'D') flags.isDiagnosis = true;
  }
  return flags;
}
