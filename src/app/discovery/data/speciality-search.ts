import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { type Observable, map } from 'rxjs';

import { DiscoveryApiService } from '../../booking/data/discovery-api.service';
import type { DiscoveredSpeciality } from '../../booking/data/discovery.types';
import { SideValues } from '../../booking/data/side-values';
import { BookingFlowStore } from '../../core/flows/booking-flow.store';
import type { LocalizedText, Speciality } from '../../core/master/master.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';

/** The specialities of a booking that chooses no clinic first: the server lists them, and each leads to a search. */
@Injectable({ providedIn: 'root' })
export class SpecialitySearch {
  private readonly api = inject(DiscoveryApiService);
  private readonly flow = inject(BookingFlowStore);
  private readonly values = inject(SideValues);
  private readonly translate = inject(TranslatePipe);
  private readonly navigation = inject(NavController);

  /** "HOME": only those that are asked for most. */
  getSpecialities(source: 'HOME' | 'SPECIALITY'): Observable<Speciality[]> {
    return this.api.getSpecialities(source).pipe(map((list) => list.map(withName)));
  }

  /** The search page finds the doctors of the speciality at once. */
  open({ specialityName }: Speciality): void {
    this.values.setPreSearchParams({
      value: specialityName,
      appointmentType: this.flow.getFlowResources().appointmentType,
      group: 'speciality',
      name: this.translate.transform(specialityName, 'LANGARRAY', 'name'),
      t: 'pract',
    });
    void this.navigation.navigateForward('/book-appointment/common-search');
  }
}

function withName(speciality: DiscoveredSpeciality): Speciality {
  const described = [{ name: speciality['long_desc'] }] as LocalizedText;
  return { ...speciality, specialityName: speciality.specialityName ?? described } as Speciality;
}
