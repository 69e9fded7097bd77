import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { dataOrNothing } from '../http/empty-error';
import { PlatformApi } from '../http/platform-api';
import { MasterDataState } from '../master/master-data.state';
import { LinkedPatients } from '../session/linked-patients';
import { SessionStore } from '../session/session.store';
import { ProviderSettings } from '../settings/provider-settings';

/** Forms that the server defines, such as the feedback on a visit. Both operations yield nothing on failure. */
@Injectable({ providedIn: 'root' })
export class TemplatesService {
  private readonly api = inject(PlatformApi);
  private readonly session = inject(SessionStore);
  private readonly linkedPatients = inject(LinkedPatients);
  private readonly settings = inject(ProviderSettings);
  private readonly state = inject(MasterDataState);

  getTemplate<T>(
    templateType: string,
    patientId?: string | null,
    encounterId?: string | null,
    patientClass?: string | null,
  ): Observable<T> {
    return this.post('/content/getTemplate', {
      encounterId: encounterId ?? '',
      patientId: patientId ?? '',
      templateType,
      patientClass: patientClass ?? '',
    });
  }

  recordTemplate<T>(body: object): Observable<T> {
    return this.post('/content/recordTemplate', {
      ...body,
      personId: this.session.getPersonId(),
      facilityId: this.getFacilityId(),
    });
  }

  private getFacilityId(): string {
    const configured = this.linkedPatients.isPatientsFromPerson() && this.settings.getDefaultFacilityForRegistration();
    return configured || this.state.resourceMaster[0]?.facilityId || '';
  }

  private post<T>(path: string, body: object): Observable<T> {
    return this.api.post<T>(path, body).pipe(dataOrNothing());
  }
}
