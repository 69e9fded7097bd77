import { expect, type Locator, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';
import { clinicName } from './names.ts';

const TABS = { home: 'TABS#HOME', records: 'TABS#HEALTH_RECORDS', account: 'TABS#ACCOUNT' };

/** When home is opened anew, the old one stands beside it for a moment. */
const NEWEST_TABS = 'app-tabs:last-of-type';

export class TabBar extends Screen {
  constructor(page: Page, language: Language = 'en') {
    super(page, language, `${NEWEST_TABS} nav`);
  }

  tab(name: keyof typeof TABS): Locator {
    return this.button(TABS[name]);
  }

  async open(name: keyof typeof TABS): Promise<void> {
    await this.tab(name).click();
  }

  async expectCurrent(name: keyof typeof TABS): Promise<void> {
    await expect(this.tab(name)).toHaveAttribute('aria-current', 'page');
  }
}

export class HomePage extends Screen {
  readonly tabs: TabBar;
  /** The upcoming appointments, also those on slides out of view. */
  readonly cards: Locator;
  /** The hospital patients that are offered for linking. */
  readonly toLink = this.root.locator('app-link-card').getByRole('listitem');
  /** The doctors seen before. */
  readonly seen = this.root.locator('app-home-card-consult-again > button');
  /** The next service of a package. */
  readonly nextService = this.root.locator('app-home-card-consult-again > :has(> .book)');
  readonly signUpBanner = this.root.locator('app-sign-up-banner');
  /** A request was updated. */
  readonly updateBanner = this.root.locator('app-service-update-banner');
  /** The loyalty points; they lead to the coupons. */
  readonly points = this.root.locator('app-dureviz-card').getByRole('button');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, `${NEWEST_TABS} app-dashboard`);
    this.tabs = new TabBar(page, language);
    this.cards = this.root.locator('app-upcoming-appointment-preview');
  }

  /** Without a name: the guest's. */
  greeting(name = this.label('DEFAULT#MOBILE#USER#USERNAME')): Locator {
    return this.root.getByRole('heading', { name });
  }

  /** The appointments of whoever is signed in have arrived, or there are none. */
  async expectLoaded(): Promise<void> {
    await expect(this.root.getByRole('heading', { name: this.label('HOME#SECTION#TITLE#UPCOMING') })).toBeVisible();
  }

  /** It says when something is unread. */
  bell(hasUnread: boolean): Locator {
    return this.button(hasUnread ? 'HOME#NOTIFY#UNREAD' : 'NOTIFICATION#PAGE#HEADER#TITLE');
  }

  async bookClinicVisit(): Promise<void> {
    await this.button('HOME#TILE#TITLE#CLINIC').click();
  }

  async bookVideoVisit(): Promise<void> {
    await this.button('HOME#TILE#TITLE#VIDEO').click();
  }

  /** Shows what lies below a row. */
  async expand(key: string): Promise<void> {
    const row = this.button(key);
    if ((await row.getAttribute('aria-expanded')) === 'false') await row.click();
  }

  /** The tile of a speciality of packages, below "Browse by category". */
  packageSubject(key: string): Locator {
    return this.root
      .locator('app-on-demand-card')
      .getByRole('button', { name: this.label(key), exact: true })
      .first();
  }

  async openAppointments(): Promise<void> {
    await this.button('HOME#CARD#TITLE#APPOINTMENTS').click();
  }

  /** Books what that patient's doctor has recommended. */
  recommendedTo(patient: string): Locator {
    return this.root.locator('app-home-card-consult-again').filter({ hasText: patient }).locator('ion-button');
  }

  /** All that waits to be booked. */
  openAwaiting(): Promise<void> {
    return this.viewAll('APPTLIST#HEADER#TITLE#AWAITINGLIST');
  }

  /** All doctors seen before. */
  openSeen(): Promise<void> {
    return this.viewAll('RECENT#CONS#BTN#CONSULTAGAIN');
  }

  /** The tiles below "Our clinics". */
  async openClinic(facilityId: string): Promise<void> {
    await (await this.clinicTile(clinicName(facilityId, this.language))).click();
  }

  async openAllClinics(): Promise<void> {
    await (await this.clinicTile(this.label('HEALTHPACK#MORE#LABEL#SEEALL'))).click();
  }

  private async clinicTile(name: string): Promise<Locator> {
    await this.expand('HOME#CLINICS#TITLE');
    return this.root.locator('app-facilities-card').getByRole('button', { name });
  }

  private async viewAll(section: string): Promise<void> {
    const heading = this.root.locator('.item', { hasText: this.label(section) });
    await heading.getByText(this.label('HOME#COMMON#CARD#VIEWALL')).click();
  }

  async openFamily(): Promise<void> {
    await this.button('HOME#CARD#TITLE#FAMILY').click();
  }

  /** Opens the relationship sheet for one of `toLink`. */
  async link(name: string): Promise<void> {
    await this.toLink.filter({ hasText: name }).getByRole('button').click();
  }

  async signIn(): Promise<void> {
    await this.button('AUTHLAND#MOBILE#LABEL#SIGNIN').click();
  }
}
