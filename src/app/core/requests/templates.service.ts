import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { PlatformApi } from '../http/platform-api';
import { expects } from '../http/expects';
import { orNothing } from '../http/empty-error';
import { MasterDataState } from '../master/master-data.state';
import { LinkedPatients } from '../session/linked-patients';
import { SessionStore } from '../session/session.store';
import { ProviderSettings } from '../settings/provider-settings';

/** Forms that the server defines, such as the feedback on a visit. */
@Injectable({ providedIn: 'root' })
export class TemplatesService {
  private readonly api = inject(PlatformApi);
  private readonly session = inject(SessionStore);
  private readonly linkedPatients = inject(LinkedPatients);
  private readonly settings = inject(ProviderSettings);
  private readonly state = inject(MasterDataState);

  /** Yields nothing on failure. */
  getTemplate<T extends object>(
    templateType: string,
    patientId?: string | null,
    encounterId?: string | null,
    patientClass?: string | null,
  ): Observable<Partial<T>> {
    const body = {
      encounterId: encounterId ?? '',
      patientId: patientId ?? '',
      templateType,
      patientClass: patientClass ?? '',
    };
    return this.api.ask('/content/getTemplate', body, expects.recordOrNone<T>()).pipe(orNothing());
  }

  recordTemplate<T>(body: object): Observable<T> {
    const form = { ...body, personId: this.session.getPersonId(), facilityId: this.getFacilityId() };
    return this.api.ask('/content/recordTemplate', form, expects.success<T>());
  }

  private getFacilityId(): string {
    const configured = this.linkedPatients.isPatientsFromPerson() && this.settings.getDefaultFacilityForRegistration();
    return configured || this.state.resourceMaster[0]?.facilityId || '';
  }
}
