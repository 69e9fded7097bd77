import type { Page } from '@playwright/test';

import type { SandboxControl } from '../sandbox/control.ts';
import { expect, test } from './fixtures.ts';
import { AppointmentCard } from './pages/appointment-card.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { BookingResult } from './pages/booking-result.ts';
import { ClinicChooser } from './pages/clinic-chooser.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { DocumentsPage } from './pages/documents.ts';
import { TabBar } from './pages/home.ts';
import { NotificationCenter } from './pages/notification-center.ts';
import { PackageDetail } from './pages/packages.ts';
import { PrescriptionPage } from './pages/prescriptions.ts';
import { SlotsPage } from './pages/slots.ts';
import { openHome } from './saved-login.ts';
import { expectStill, label } from './screen.ts';

/** Yousef's visit in three days. */
const VISIT = 'A1001';
/** Yousef's of today. */
const VIDEO = 'A1007';

const notify = async (page: Page, notification: object) => {
  await expectStill(page);
  await page.evaluate(`browserDevice.notify(${JSON.stringify(notification)})`);
};
const press = (page: Page, action: string) =>
  page.evaluate(`browserDevice.pressQuickAction('com.corvantis.voranDev.${action}')`);

/** On the visit's page: up to the confirmation of the new time, which stays open. */
async function beginMove(page: Page, time: string): Promise<string> {
  await new AppointmentDetail(page).choose('reschedule');
  const slot = await new SlotsPage(page).chooseSlot(time);
  await expect(new ConfirmationPage(page).reschedule).toBeVisible();
  return slot;
}

/** Back from there to what lay beneath the visit's page. */
async function leaveMove(page: Page): Promise<void> {
  for (const screen of [new ConfirmationPage(page), new SlotsPage(page), new AppointmentDetail(page)]) {
    await screen.back();
  }
}

async function openPopup(page: Page): Promise<NotificationCenter> {
  await notify(page, { title: 'News', message: 'For you.', additionalData: { foreground: true } });
  await page.getByRole('button', { name: label('NOTIFICATION#PAGE#NO#VIEW#DETAILS') }).click();
  const center = new NotificationCenter(page);
  await expect(center.alerts.first()).toBeVisible();
  return center;
}

test.describe('a visit is moved to the time that was confirmed, though the patient looks meanwhile at', () => {
  const times = ({ state }: SandboxControl) =>
    Object.fromEntries(state.appointments.map((visit) => [visit.appointmentId, visit.appointmentDateTime]));

  const between: Record<string, (page: Page) => Promise<void>> = {
    'another time for it, by a tapped notification': async (page) => {
      await notify(page, { additionalData: { notificationType: 'APPOINTMENT', appointmentId: VISIT } });
      await beginMove(page, '10:30');
      await leaveMove(page);
    },
    'a package, by the pop-up': async (page) => {
      const center = await openPopup(page);
      await center.openAlert('Vitamin test');
      const offer = new PackageDetail(page);
      await expect(offer.root).toContainText('Vitamin test');
      await offer.back();
      await center.back();
    },
  };

  for (const [what, look] of Object.entries(between)) {
    test(what, async ({ page, sandbox }) => {
      const before = times(sandbox);
      const home = await openHome(page);
      // From then on home listens to notifications.
      await expect.poll(() => sandbox.bodies('/content/getAlerts').length).toBeGreaterThan(0);
      await home.openAppointments();
      await new AppointmentList(page).expectLoaded();
      await new AppointmentCard(page, VISIT).open();
      const slot = await beginMove(page, '11:30');
      await look(page);

      const confirmation = new ConfirmationPage(page);
      await expect(confirmation.root).toContainText(/11:30\sAM/);
      await confirmation.reschedule.click();
      await expect(new BookingResult(page).rescheduled).toBeVisible();
      expect(times(sandbox)).toEqual({ ...before, [VISIT]: slot });
    });
  }
});

test('what a notification opens lies above all pages, also where its own is open further down', async ({ page }) => {
  const home = await openHome(page);
  const center = new NotificationCenter(page);
  await center.open();
  await center.openAlert('new prescription');
  const prescription = new PrescriptionPage(page);
  await expect(prescription.patient).toBeVisible();
  await (await openPopup(page)).back();
  await expect(prescription.patient).toBeVisible();
  await prescription.back();
  await center.back();

  await home.openAppointments();
  await new AppointmentList(page).expectLoaded();
  await new AppointmentCard(page, VIDEO).open();
  const detail = new AppointmentDetail(page);
  await detail.choose('upload');
  const documents = new DocumentsPage(page);
  await expect(documents.upload).toBeVisible();
  await notify(page, { additionalData: { notificationType: 'APPOINTMENT', appointmentId: VIDEO } });
  await expect(documents.upload).toHaveCount(0);
  await detail.back();
  await expect(documents.upload).toBeVisible();
});

test('an action of the app’s icon leads home at once, says what it waits for, and gives way to the next', async ({
  page,
}) => {
  const home = await openHome(page);
  await page.evaluate('void (navigator.geolocation.getCurrentPosition = () => {})');
  await home.openAppointments();
  await new AppointmentList(page).expectLoaded();
  await new AppointmentCard(page, VISIT).open();
  await new AppointmentDetail(page).openActions();
  await press(page, 'inclinic');
  await expect(page.getByText(label('HOME#BOOKING#LABEL#WAITING'))).toBeVisible();
  await new TabBar(page).expectCurrent('home');
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await press(page, 'healthpackage');
  await expect(page).toHaveURL(/health-package$/);
  await page.evaluate('browserDevice.pressBack()');
  await expect(home.root).toBeVisible();
  await expect(page.getByText(label('HOME#BOOKING#LABEL#WAITING'))).toHaveCount(0);
  await expect(new ClinicChooser(page).root).toHaveCount(0);
});
