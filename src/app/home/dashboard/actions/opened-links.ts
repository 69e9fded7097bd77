import { DestroyRef, Injectable, Injector, inject } from '@angular/core';
import { Subscription } from 'rxjs';
import { Facilities } from '../../../core/master/facilities';
import { Practitioners } from '../../../core/master/practitioners';
import { SamePage } from '../../../core/navigation/same-page';
import { SessionEvents } from '../../../core/session/session-events';
import type { DeepLinkPayload } from '../../../core/session/session.types';
import { Dispatcher } from './dispatcher';

/** Performs the links that open the app, each once. */
@Injectable()
export class OpenedLinks {
  private readonly events = inject(SessionEvents);
  private readonly dispatcher = inject(Dispatcher);
  private readonly facilities = inject(Facilities);
  private readonly practitioners = inject(Practitioners);
  private readonly injector = inject(Injector);
  private readonly samePage = inject(SamePage);

  private subscription = Subscription.EMPTY;
  /** A link has come while another page was in front. */
  isWaiting = false;
  /** By the link's action; any other only opens the home page. */
  private readonly actions = new Map<string, (payload: DeepLinkPayload) => void>([
    ['bookappointment', (payload) => this.handleDeeplinkBkAppt(payload)],
    ['reports', (payload) => this.dispatcher.navigate('REPORTDEEPLINK', payload)],
    ['healthrecords', (payload) => this.dispatcher.navigate('REPORT', payload)],
    ['healthpackage', (data) => this.dispatcher.navigate('OPENHEALTHPACKAGE', { action: { data } })],
    ['social', ({ videoId }) => void this.openVideo(videoId)],
  ]);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.subscription.unsubscribe());
  }

  /** Follows the link that has opened the app, and each one to come. `load` runs when there is none, or none left. */
  handleDeeplink(isInFront: () => boolean, load: () => void): void {
    this.subscription.unsubscribe();
    this.subscription = this.events.getDeeplinkPayload().subscribe((payload) => {
      // For a moment the page that gives way to this one is still there.
      this.isWaiting = !!payload.action && !isInFront();
      if (this.isWaiting) return;
      if (!payload.action) return load();
      this.actions.get(payload.action)?.(payload as DeepLinkPayload);
      this.events.setDeeplinkPayload({});
    });
  }

  private async openVideo(videoId: string | undefined): Promise<void> {
    const isHere = this.samePage.fromNow();
    const { PromotionalVideos } = await import('../../videos/promotional-videos');
    if (isHere()) await this.injector.get(PromotionalVideos).setDeeplinkForSocial(videoId);
  }

  private handleDeeplinkBkAppt({ appointmentType, options }: DeepLinkPayload): void {
    const code = appointmentType?.toUpperCase();
    const isBooking = code === 'CLINIC' || code === 'VIDEO';
    const deeplink = isBooking && options ? this.convertDeeplinkParams(options) : undefined;
    this.dispatcher.navigate(code, deeplink ? { ...options, deeplink } : options);
  }

  /** What the link has chosen already; null for what it doesn't name or nobody knows. */
  private convertDeeplinkParams({ fid, sid, pid }: Record<string, string | undefined>) {
    return {
      facility: this.facilities.getFacilityByFacilityId(fid) ?? null,
      speciality: this.practitioners.getSpecialityBySpecId(sid) ?? null,
      practitioner: (pid && this.practitioners.getPractByPractId(pid)) || null,
    };
  }
}
