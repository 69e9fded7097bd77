import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { type Observable, map, of, switchMap } from 'rxjs';

import { WaitedStep } from '../../core/http/steps';
import { SamePage } from '../../core/navigation/same-page';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Toasts } from '../../core/ui/toasts';
import { ClinicServiceApiService } from './clinic-service-api.service';
import type { CareElement, RecommendedService, UnbilledEncounter } from './clinic-service.types';
import { noteDurations } from './durations';
import { amountDue } from './recommended-amounts';
import { RecommendedFlowStore } from './recommended-flow.store';

/** Opens the services that a doctor has recommended at a visit, wherever they are offered. */
@Injectable({ providedIn: 'root' })
export class RecommendedStart {
  private readonly api = inject(ClinicServiceApiService);
  private readonly flow = inject(RecommendedFlowStore);
  private readonly navigation = inject(NavController);
  private readonly step = inject(WaitedStep);
  private readonly samePage = inject(SamePage);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslatePipe);

  /** The visit that was tapped last, until its services are shown or the patient has left the page. */
  private latest?: { encounter: UnbilledEncounter; isHere: () => boolean };

  /** A failure has been told by then, and a booking under way stays as it was. */
  async initBookDrrecommendedService(encounter: UnbilledEncounter): Promise<void> {
    if (encounter === this.latest?.encounter && this.latest.isHere()) return;
    const tap = (this.latest = { encounter, isHere: this.samePage.fromNow() });
    const found = await this.step.runHere(this.getServices(encounter));
    if (tap !== this.latest) return;
    this.latest = undefined;
    if (!found) return;
    const services = found.reply;
    if (!services.length) {
      return void this.toasts.presentToast(this.translate.transform('LABEL#NO_DIRECTIVES_SELECTED'));
    }
    this.flow.setUnbilledService(services);
    this.flow.updatedoctorRecommendedServices('selectedEncounter', encounter);
    this.flow.updatedoctorRecommendedServices('allServiceDuration', noteDurations(services));
    await this.navigation.navigateForward('/doctor-service-list');
  }

  private getServices(encounter: UnbilledEncounter): Observable<RecommendedService[]> {
    return this.api.getUnbilledServices(encounter).pipe(
      switchMap((services) => {
        if (!services.length) return of(services);
        const all = (codes: (string | undefined)[]) => [...new Set(codes)].join();
        return this.api
          .getAllClinicCareElements({
            careService: all(services.map(({ orderCategory }) => orderCategory)),
            conceptCodes: all(services.map(({ catalogueCode }) => catalogueCode)),
            facilityId: encounter.facilityId,
          })
          .pipe(map((elements) => services.map((service) => withElement(service, elements))));
      }),
    );
  }
}

function withElement(service: RecommendedService, elements: CareElement[]): RecommendedService {
  const { orderCategory, catalogueCode } = service;
  const careElement = elements.find(
    ({ directiveCode, code }) => directiveCode === orderCategory && code === catalogueCode,
  );
  return {
    ...service,
    ...(careElement && { careElement }),
    totalAmount: amountDue(service),
  };
}
