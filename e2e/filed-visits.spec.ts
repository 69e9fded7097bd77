import { expect, test } from './fixtures.ts';
import { AppointmentCard } from './pages/appointment-card.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { BookingResult } from './pages/booking-result.ts';
import { ClinicServicesPage } from './pages/clinic-services.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { HostedPaymentPage } from './pages/hosted-payment.ts';
import { clinicName } from './pages/names.ts';
import { PackageResult, reachPackageBooking } from './pages/package-booking.ts';
import { FacilitySheet, VisitType } from './pages/packages.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { SlotsPage, comingDay } from './pages/slots.ts';
import { openHome } from './saved-login.ts';
import { label } from './screen.ts';

/** Nora's number at the clinic that files each visit under it, whatever number the order came with. */
const NUMBER_THERE = 'DS-118203';
const THERE = clinicName('20');

test('a lost order is known under her other number, and so is the visit afterwards', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/502/);
  const home = await openHome(page);
  const services = new ClinicServicesPage(page);
  const detail = new AppointmentDetail(page);
  await home.root.getByRole('button', { name: 'Laboratory', exact: true }).click();
  await services.root.getByRole('button', { name: 'Laboratory tests', exact: true }).click();
  await new VisitType(page, 'en').button('CLINICSERVICE#MODEOFSERVICE#BUTTON#CONTINUE').click();
  await new FacilitySheet(page).choose(THERE);
  await new PatientChooser(page).choose('Nora');
  await services.catalogue.take('Blood count');
  await services.catalogue.continue.click();

  const free = { status: 'SUCCESS', data: { patientPayableAmount: 0 } };
  sandbox.fail({ path: 'getchargeforequip', status: 200, body: free });
  await services.chooseSlot('10:00');
  sandbox.fail({ path: 'updateAlternatePayments', status: 502, page: true, lost: true });
  await services.confirm.click();
  await expect(services.problem).toHaveText(label('FINDDOC#CONFIRM#ERROR#NOTBOOKED'));
  await services.confirm.click();
  await new PackageResult(page).details.click();
  await expect(detail.root).toContainText('Blood count');
  await expect(detail.root).toContainText('Nora');
  expect(sandbox.state.appointments.at(-1)?.patient.uhid).toBe(NUMBER_THERE);
  await page.screenshot({ path: '/tmp/h2-a.png' });
  await detail.cancel();
});

test('a visit moved', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/502/);
  const home = await openHome(page);
  await home.openAppointments();
  await new AppointmentList(page).expectLoaded();
  await new AppointmentCard(page, 'A1002').open();
  const detail = new AppointmentDetail(page);
  await detail.choose('reschedule');
  const slots = new SlotsPage(page);
  const friday = comingDay([5], 1);
  await slots.chooseDay(friday);
  const options = await slots.openOptions();
  await page.screenshot({ path: '/tmp/h2-b.png' });
  await options.choose(THERE);
  await page.waitForTimeout(1000);
  await page.screenshot({ path: '/tmp/h2-c.png' });
  await slots.chooseSlot('11:00', friday);
  const confirmation = new ConfirmationPage(page);
  sandbox.fail({ path: 'appointments/change', status: 502, page: true, lost: true });
  await confirmation.reschedule.click();
  await expect(confirmation.problem).toBeVisible();
  await page.screenshot({ path: '/tmp/h2-d.png' });
  await confirmation.reschedule.click();
  const result = new BookingResult(page);
  await expect(result.rescheduled).toBeVisible();
  await result.viewAppointment.click();
  await expect(detail.root).toContainText('Nora');
  await page.screenshot({ path: '/tmp/h2-e.png' });
  await detail.choose('pay');
  await new HostedPaymentPage(page).pay();
  await page.waitForTimeout(2000);
  await page.screenshot({ path: '/tmp/h2-f.png' });
  expect(sandbox.appointment('A1002').paid).toBeTruthy();
  expect(sandbox.appointment('A1002').patient.uhid).toBe(NUMBER_THERE);
});
