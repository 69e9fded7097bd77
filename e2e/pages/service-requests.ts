import type { Locator, Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** The list of requests and emergency visits. */
export class MyRequestsPage extends Screen {
  readonly cards = this.root.locator('app-request-card');
  readonly visits = this.root.locator('app-upcoming-appointment-preview');
  readonly headings = this.root.locator('app-load-state h2');
  readonly raise = this.button('MYSERVICES#RAISE#A#REQUEST');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-my-services');
  }

  /** "OPEN" lists the requests, "ERREQUEST" the visits. */
  tab(tab: 'OPEN' | 'ERREQUEST'): Locator {
    const key = tab === 'OPEN' ? 'SERVICEREQ#TAB#LBL#MYREQ' : 'SERVICEREQ#TAB#LBL#ERREQ';
    return this.root.locator('ion-segment-button', { hasText: this.label(key) });
  }

  async show(tab: 'OPEN' | 'ERREQUEST'): Promise<void> {
    await this.tab(tab).click();
  }

  request(type: 'SERVICE' | 'APPT' | 'SOS' | 'ENQ'): Locator {
    return this.cards.filter({ hasText: this.label(`MYSERVICES#SERVICE#TYPE#${type}`) });
  }

  async open(type: Parameters<MyRequestsPage['request']>[0]): Promise<void> {
    await this.request(type).getByRole('button').first().click();
  }

  /** Asks before it deletes the newest of its type. */
  async askToDelete(type: Parameters<MyRequestsPage['request']>[0]): Promise<void> {
    await this.request(type)
      .first()
      .getByRole('button', { name: this.label('UPLDOCS#ACTIONSHEET#ACTION#DELETE') })
      .click();
  }

  async answer(word: 'YES' | 'NO'): Promise<void> {
    await this.page
      .locator('app-question')
      .getByRole('button', { name: this.label(`MYSERVICES#SERVICE#ALERT#DELETE#${word}`), exact: true })
      .click();
  }
}

export class RequestDetailPage extends Screen {
  readonly rows = this.root.locator('app-summary-row');
  readonly map = this.root.getByRole('img', { name: this.label('MYSERVICEDTL#SUB#TITLE#LOCATION') });

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-service-request-detail');
  }
}

export class NewRequestPage extends Screen {
  readonly cards = this.root.getByRole('listitem');
  readonly search = this.root.getByRole('searchbox');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-my-service-request');
  }
}
