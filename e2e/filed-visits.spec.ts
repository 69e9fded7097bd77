import { expect, test } from './fixtures.ts';
import { AppointmentCard } from './pages/appointment-card.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { BookingResult } from './pages/booking-result.ts';
import { ClinicServicesPage } from './pages/clinic-services.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { HostedPaymentPage } from './pages/hosted-payment.ts';
import { clinicName } from './pages/names.ts';
import { PackageResult } from './pages/package-booking.ts';
import { FacilitySheet, VisitType } from './pages/packages.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { SlotsPage, comingDay } from './pages/slots.ts';
import { openHome } from './saved-login.ts';
import { label } from './screen.ts';

/** This clinic files each visit under her number there, whatever number the order came with. */
const CLINIC = clinicName('20');
const NUMBER_THERE = 'DS-118203';

test.beforeEach(({ expectedErrors }) => void expectedErrors.push(/502/));

test('a test whose answer was lost is known under her other number, and can be cancelled', async ({
  page,
  sandbox,
}) => {
  const home = await openHome(page);
  const services = new ClinicServicesPage(page);
  await home.root.getByRole('button', { name: 'Laboratory', exact: true }).click();
  await services.root.getByRole('button', { name: 'Laboratory tests', exact: true }).click();
  await new VisitType(page).button('CLINICSERVICE#MODEOFSERVICE#BUTTON#CONTINUE').click();
  await new FacilitySheet(page).choose(CLINIC);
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
  const detail = new AppointmentDetail(page);
  for (const text of ['Nora', NUMBER_THERE, 'Blood count']) await expect(detail.root).toContainText(text);
  expect(sandbox.bodies('updateAlternatePayments')).toHaveLength(1);
  await detail.cancel();
});

test('a visit that moves there under the number that it had is found, and paid under its new one', async ({
  page,
  sandbox,
}) => {
  const id = 'A1002';
  const home = await openHome(page);
  await home.openAppointments();
  await new AppointmentList(page).expectLoaded();
  await new AppointmentCard(page, id).open();
  const detail = new AppointmentDetail(page);
  await detail.choose('reschedule');

  // On Fridays its doctor is there alone.
  const slots = new SlotsPage(page);
  const friday = comingDay([5], 1);
  await slots.chooseDay(friday);
  await (await slots.openOptions()).choose(CLINIC);
  await slots.chooseSlot('11:00', friday);
  const confirmation = new ConfirmationPage(page);
  sandbox.fail({ path: '/appointments/change', status: 502, page: true, lost: true });
  await confirmation.reschedule.click();
  await expect(confirmation.problem).toBeVisible();
  await confirmation.reschedule.click();
  await new BookingResult(page).viewAppointment.click();
  for (const text of ['Nora', NUMBER_THERE, CLINIC]) await expect(detail.root).toContainText(text);
  expect(sandbox.bodies('/appointments/change')).toMatchObject([{ uhid: 'PG-118203' }]);

  await detail.choose('pay');
  await new HostedPaymentPage(page).pay();
  await expect(detail.root).toHaveCount(0);
  await expect(new AppointmentCard(page, id).root).toContainText('Paid');
  expect(sandbox.bodies('startTransaction')).toMatchObject([{ patientId: NUMBER_THERE }]);
});
