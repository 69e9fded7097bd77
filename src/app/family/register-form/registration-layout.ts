import type { UntypedFormGroup } from '@angular/forms';

import type {
  AltIdMaster,
  AltIdType,
  CityDetail,
  MasterRow,
  PayerGroup,
} from '../../core/requests/registration-masters.types';
import type { FormLayout } from '../../shared/forms/form-definition';
import type { Citizen } from './identity-rules';

/** What the servers have told before a layout is built. A list whose request failed is empty. */
export interface RegistrationLists {
  cityList: CityDetail[];
  payGroupList: PayerGroup[];
  altIdMaster: AltIdMaster;
  occupationList: MasterRow[];
  maritalList: MasterRow[];
  religionList: MasterRow[];
  /** The server's definition of the minimal form. */
  registerDetails: FormLayout;
}

export interface LayoutStart extends RegistrationLists {
  facilityId: string;
  /** Today, and the same day in a hundred years: "YYYY-MM-DD". */
  curDate: string;
  maxDate: string;
}

/**
 * One of the two shapes of the registration form, with the rules between its controls. It is made from a
 * `LayoutStart` where `inject` works, after the country list has been asked for, and lives as long as the form.
 * The request is read from its controls by their names.
 */
export interface RegistrationLayout {
  readonly register: FormLayout;
  readonly registerForm: UntypedFormGroup;
  readonly citizen: Citizen | undefined;
  readonly altIdTypes: AltIdType[];
}
