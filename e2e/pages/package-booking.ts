import type { Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';
import { HomePage } from './home.ts';
import { PackageDetail, PackageList } from './packages.ts';
import { PatientChooser } from './patient-chooser.ts';
import { SlotsPage } from './slots.ts';

/** The last page of a package: its times, then what it costs. */
export class PackageBooking extends SlotsPage {
  override readonly title = this.root.getByRole('heading', {
    name: this.label('HEALTH_PKG_CRM#HEADER#TITLE#CONFIRM_PKG_REQ'),
    level: 1,
  });
  override readonly times = this.root.locator('app-slot-tiles, app-unit-tiles').getByRole('button');
  readonly result: PackageResult;
  readonly pay = this.button('HEALTH_PKG_CRM#ACTIONBUTTON#PAY');
  readonly request = this.button('HEALTH_PKG_CRM#ACTIONBUTTON#REQUEST');
  readonly bookService = this.button('HEALTHPKG#ACTIONBUTTON#BOOKSUBSERVICE');
  readonly move = this.button('HEALTH_PKG_CRM#ACTIONBUTTON#RESCHEDULE');
  readonly changePatient = this.button('FINDDOC#CONFIRM#BUTTON#CHANGEPATIENT');
  readonly changeTime = this.button('HEALTHPKG#CONFIRM#BUTTON#CHANGETIME');
  readonly selectCoupon = this.button('COUPON#LABEL#SELECT#COUPONCODE');
  readonly total = this.priceOf('HEALTH_PKG_CRM#LABEL#PAYMENT#PAYABLE');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-health-package-slot');
    this.result = new PackageResult(page, language);
  }
}

/** How the booking has ended. */
export class PackageResult extends Screen {
  readonly booked = this.text('HEALTHPKG#SUCCESS#HEADER#SUCCESS_MSG');
  readonly notPaid = this.text('DEPOSIT#SUCCESS#HEADER#FAILURE_MSG');
  readonly details = this.button('HEALTHPKG#SUCCESS#BUTTON#VIEW#DETAILS');
  readonly retry = this.button('FINDDOC#SUCCESS#BUTTON#RETRY');
  readonly close = this.button('HEALTHPKG#SUCCESS#BUTTON#CLOSE');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-service-confirmation');
  }
}

/** From home to the times of a package at a clinic, for the account holder. */
export async function reachPackageBooking(page: Page, name: string, language: Language = 'en') {
  await new HomePage(page, language).button('HOME#SECTION#TITLE#PACKAGES').click();
  await new PackageList(page, language).open(name);
  const detail = new PackageDetail(page, language);
  await detail.buy.click();
  await new PatientChooser(page, language).choose();
  await detail.visitType.choose('CLINIC');
  await detail.facilities.button('SELECT_FACILITY#OPTION#BUTTON#CONTINUE').click();
  return new PackageBooking(page, language);
}
