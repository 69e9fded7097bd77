import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { WebPages } from '../../../core/device/web-pages';
import { SessionStore } from '../../../core/session/session.store';
import type { HomeSlide } from '../../../core/settings/configuration.types';
import { Dispatcher } from '../actions/dispatcher';
import type { DashboardElement } from '../../../core/settings/config.types';

export interface ElementTap {
  item: DashboardElement;
  event: Event;
}

/** What a tap on the home page does. */
@Injectable()
export class Taps {
  private readonly dispatcher = inject(Dispatcher);
  private readonly session = inject(SessionStore);
  private readonly webPages = inject(WebPages);
  private readonly navigation = inject(NavController);

  /** The innermost element with an action takes the tap. */
  handleClickEvent({ event, item }: ElementTap): void {
    if (!item.click || item.disabled) return;
    event.stopPropagation();
    if (item.signinIfUnsigned && !this.session.getIsLoggedIn()) this.dispatcher.signinNavigation(item.click);
    else this.dispatcher.navigate(item.click, item.options);
  }

  openHyperlink({ hyperlink, appDeeplink }: HomeSlide): void {
    if (hyperlink) this.webPages.openInAppBrowser(hyperlink, '_system');
    else if (appDeeplink) this.dispatcher.navigate(appDeeplink.path, appDeeplink.options);
  }

  openNotifications(event: Event): void {
    event.stopPropagation();
    void this.navigation.navigateForward('/notifications');
  }
}
