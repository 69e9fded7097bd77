import { Injectable, inject } from '@angular/core';
import { TranslatePipe } from '../translate/translate.pipe';
import { OverlaysPort } from '../platform/overlays';
import type { RequestFlags } from './api-response.types';
import { BusyOverlay } from './busy-overlay';
import type { LoaderKey } from './loader-content.service';

/** Requests whose address contains one of these run without the spinner. */
const loader_block = [
  '/updateCheck',
  'discovery/resolveterm',
  '/registerdevice',
  '/getConsultationDiscount',
  '/getTaskInfo',
  '/facilitiesforpatient',
  '/getinsuranceDetails',
  '/getDemographicsFromInsurance',
  'workflow/getTaskStatusForVC',
  '/practitionersforfacility',
  '/visits/observations',
  '/visits/getReportsForPatient',
  '/visits/getReportComponentHistory',
  '/getNextAvailablityForSpeciality',
  '/security/getMyIp',
  '/persons/checkNpsRating',
  '/persons/postNpsRating',
  '/activity/getPatientTasks',
  '/careEvents/createPatientEventTasks',
  '/careEvents/getActiveCarePlanCalenderForPatient',
  '/careEvents/getAllCarePlansForPerson',
  '/careEvents/getDueCareplansForPerson',
  '/persons/getreports',
  '/externalAuth/refreshSession',
  '/patients/getQueueNo',
  '/masters/listCodes',
  '/payments/getDepositByPatientId',
  '/payments/unBlockSlot',
];

/** Lookups so slow that the whole screen tells what they are doing. */
const fullscreen_loader: { path: string; key: LoaderKey }[] = [
  { path: '/getinsuranceDetails', key: 'getinsuranceDetails' },
  { path: '/getDemographicsFromInsurance', key: 'getDemographicsFromInsurance' },
];

@Injectable({ providedIn: 'root' })
export class Loaders {
  private readonly overlays = inject(OverlaysPort);
  private readonly translate = inject(TranslatePipe);

  private readonly spinner = new BusyOverlay(() =>
    this.overlays.loading({
      id: 'interceptor-spinner1',
      spinner: 'dots',
      cssClass: 'default-int-loader',
      htmlAttributes: { 'aria-label': this.translate.transform('FETCHING#API#LOADING') },
    }),
  );
  private readonly fullScreen: Record<LoaderKey, BusyOverlay> = {
    getinsuranceDetails: new BusyOverlay(() => this.createFullScreen('getinsuranceDetails')),
    getDemographicsFromInsurance: new BusyOverlay(() => this.createFullScreen('getDemographicsFromInsurance')),
  };

  /** Starts what the request wants and gives the way to stop it; stopping twice does no harm. */
  start(url: string, flags: RequestFlags): () => void {
    const running: BusyOverlay[] = [];
    if (!flags.isBackgroundProcess && !loader_block.some((path) => url.includes(path))) running.push(this.spinner);
    const entry = fullscreen_loader.find(({ path }) => url.includes(path));
    if (entry) running.push(this.fullScreen[entry.key]);
    for (const overlay of running) overlay.start();
    return () => {
      for (const overlay of running.splice(0)) overlay.stop();
    };
  }

  private async createFullScreen(type: LoaderKey): Promise<HTMLIonModalElement> {
    const { FullScreenLoaderComponent } = await import('./full-screen-loader.component');
    return this.overlays.modal({
      component: FullScreenLoaderComponent,
      componentProps: { type },
      canDismiss: true,
      backdropDismiss: false,
      showBackdrop: true,
      mode: 'ios',
      cssClass: 'modal-class transparent-bg',
      htmlAttributes: { 'aria-label': this.translate.transform('FETCHING#API#LOADING') },
    });
  }
}
