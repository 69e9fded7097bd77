import type { Locator, Page } from '@playwright/test';

import { FACILITY_SERVICES } from '../sandbox/data/practitioners.ts';
import { expect, expectAccessible, test } from './fixtures.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { ClinicChooser } from './pages/clinic-chooser.ts';
import { openHome } from './saved-login.ts';
import { scrollToEnd } from './screen.ts';

const COUNT = 35;

test.use({ permissions: ['geolocation'], geolocation: { latitude: 24.77, longitude: 46.74 } });

async function tabTo(page: Page, row: Locator): Promise<void> {
  await expect(async () => {
    await page.keyboard.press('Tab');
    expect(await row.locator(':focus').count()).toBe(1);
  }).toPass({ intervals: [0] });
}

test('long lists are built in portions; search, keyboard and scrolling reach their end', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/500/);
  const [clinic, ...others] = FACILITY_SERVICES;
  const practitioners = Array.from({ length: COUNT }, (_, index) => ({
    ...clinic.practitioners?.[0],
    resourceId: `L${index}`,
    rank: index,
    resourceName: [{ locale: 'en', name: `Dr. Number ${index + 1}` }],
  }));
  sandbox.changeMasterData({ facilityServices: { facilities: [{ ...clinic, practitioners }, ...others] } });
  const { appointments } = sandbox.state;
  const copies = practitioners.map((_, index) => ({ ...appointments[0], appointmentId: `L${index}` }));
  appointments.splice(0, Infinity, ...copies);

  const home = await openHome(page);
  await home.openAppointments();
  const list = new AppointmentList(page);
  await list.expectLoaded();
  await expect(list.cards).toHaveCount(10);
  await scrollToEnd(list.cards);
  await expect(list.cards).toHaveCount(COUNT);
  const opener = list.cards.last().getByRole('button').first();
  await opener.click();
  // Late enough for the loader, which takes the focus and gives it back; with animations the list comes beneath it.
  await page.evaluate("Ionic.config.set('animated', true)");
  sandbox.fail({ path: 'getupcoming', delay: 500 });
  await new AppointmentDetail(page).back();
  await expect(page.locator('ion-loading')).toBeVisible();
  await list.expectLoaded();
  await expect(opener).toBeFocused();
  await expect(list.cards.last()).toBeInViewport();
  await list.back();

  sandbox.fail({ path: 'getAvailableCountForPractitioner', status: 500 });
  await home.bookClinicVisit();
  const chooser = new ClinicChooser(page);
  await chooser.clinic(clinic.facilityId).click();
  await expect(chooser.text('SLOTS#MOBILE#MESSAGE#NOTLOADED')).toBeVisible();
  await expectAccessible(page);
  await chooser.button('msg_try_again').click();
  await expect(chooser.doctors.first().locator('.day:not(.loading)')).toHaveCount(7);
  await expect(chooser.doctors).toHaveCount(10);

  await chooser.search.fill(`Number ${COUNT}`);
  await expect(chooser.doctors).toHaveCount(1);
  await chooser.search.clear();
  await expect(chooser.doctors).toHaveCount(10);
  await tabTo(page, chooser.doctors.filter({ hasText: `Number ${COUNT}` }));
});
