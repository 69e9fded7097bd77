import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { NETWORK_CHANGE_MS } from '../core/constants/timings';
import { ErrorNotice } from '../core/notices/error-notice';
import { StartUpErrors } from '../core/notices/start-up-errors';
import { NetworkPort } from '../core/platform/network';
import { closeSheets } from '../core/platform/overlays';
import { PageStack } from '../core/navigation/page-stack';
import { Toasts } from '../core/ui/toasts';

/** Tells when the network is gone, and stops telling when it is back. */
@Injectable({ providedIn: 'root' })
export class NetworkNotice {
  private readonly network = inject(NetworkPort);
  private readonly errors = inject(StartUpErrors);
  private readonly notice = inject(ErrorNotice);
  private readonly navigation = inject(NavController);
  private readonly pages = inject(PageStack);
  private readonly toasts = inject(Toasts);

  private showingNwModal = false;
  private connected = true;
  private isLasting?: ReturnType<typeof setTimeout>;
  private close?: () => void;

  checkOffLine(): void {
    this.pages.settled$.subscribe(() => void this.notice.keepAtHand().catch(() => undefined));
    this.network.connected$.subscribe((connected) => {
      this.connected = connected;
      this.errors.setNwStatus(connected);
      clearTimeout(this.isLasting);
      if (connected) this.close?.();
      else this.isLasting = setTimeout(() => void this.showNoNetworkPop(), NETWORK_CHANGE_MS);
    });
  }

  private async showNoNetworkPop(): Promise<void> {
    if (this.showingNwModal) return;
    this.showingNwModal = true;
    const tellAgain = this.toasts.giveWay('INTERCEPT#ERROR#NORES');
    try {
      const { closed, close } = await this.notice.present('NONETWORK');
      this.close = close;
      // The network may have come back before the notice could be seen.
      if (this.connected) close();
      if ((await closed) !== 'HOME') return;
      await closeSheets();
      await this.navigation.navigateRoot('/');
    } finally {
      tellAgain();
      this.close = undefined;
      this.showingNwModal = false;
    }
  }
}
