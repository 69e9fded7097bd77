import type { Page } from '@playwright/test';

import { holdSlot } from '../sandbox/rules/schedule.ts';
import { expect, expectAccessible, test } from './fixtures.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { BookingResult, SlotUnavailable } from './pages/booking-result.ts';
import { ClinicChooser } from './pages/clinic-chooser.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { HomePage } from './pages/home.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import {
  ConsultationFirstPage,
  ExistingVisitSheet,
  PaymentChooser,
  reachServiceGroups,
} from './pages/service-choice.ts';
import { SlotsPage, comingDay } from './pages/slots.ts';
import { openHome } from './saved-login.ts';
import { expectFitsEnlarged, expectToast, label, type Language } from './screen.ts';

const [RIMAL, RIMAL_AR] = ['Rimal Mutual', 'رمال'];

/** To the services at the family's own address. */
async function openServices(page: Page, language: Language = 'en') {
  await openHome(page, language);
  const groups = await reachServiceGroups(page, language);
  await expect(groups.headings).toHaveCount(4);
  return groups;
}

test('an insured mother sees a doctor by video before the nurse comes', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/409/);
  const groups = await openServices(page);
  const patients = new PatientChooser(page);
  const payment = new PaymentChooser(page);
  const consultation = new ConsultationFirstPage(page);

  await test.step('for her, since the daughter has such a visit; on her policy', async () => {
    await groups.service('Care and therapy').click();
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    await groups.service('Nursing').dblclick();
    await patients.choose(/Nora/);
    const existing = new ExistingVisitSheet(page);
    await expectAccessible(page);
    await existing.otherPatient.click();
    await patients.choose(/Modhi/);
    await expect(payment.selected).toContainText(RIMAL);
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    await payment.continue.click();
    await expect(consultation.root).toBeVisible();
  });

  await test.step('the service in the provider’s words leads to the same doctor', async () => {
    await page.evaluate(`location.hash = '/home-care-service-list-details'`);
    const next = page.getByRole('button', { name: label('HOMECARE_SERV_LIST#DETAIL#TITLE#CONTINUE') });
    await expect(page.getByText('given by a registered nurse')).toBeVisible();
    await expectAccessible(page);
    await next.filter({ visible: true }).click();
  });

  await test.step('the doctor, with no further question for whom; the first time has gone', async () => {
    await expect(consultation.root).toContainText(/Modhi[^]*Nursing[^]*Villa 12/);
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    await consultation.schedule.click();
    await new ClinicChooser(page).back();
    await consultation.schedule.click();
    await new ClinicChooser(page).doctor('D1').first().click();
    const slots = new SlotsPage(page);
    const confirmation = new ConfirmationPage(page);
    const agree = page.getByRole('button', { name: label('VIDEO#CONSULTATION#TC#BTN#AGREE#CONTINUE') });
    const dateTime = await slots.chooseSlot('10:00');
    await expect(confirmation.root).toContainText('Modhi');
    await expect(confirmation.changePatient).toHaveCount(0);
    holdSlot(sandbox.state, { facilityId: '10', resourceId: 'D1', clinicCode: 'CL1', dateTime });
    await confirmation.payLater.click();
    await agree.click();
    await new SlotUnavailable(page).chooseAnother.click();
    await slots.chooseSlot('11:00');
    await confirmation.payLater.click();
    await agree.click();
    await expect(new BookingResult(page).booked).toBeVisible();
  });

  expect(sandbox.bodies('/appointments/confirm').at(-1)).toMatchObject({
    uhid: 'PG-204817',
    visitType: 'VIDEO',
    date: comingDay(),
    time: '11:00',
    homeCareApptDtl: {
      serviceGroup: { value: 'NURSE' },
      location: { address: expect.stringContaining('Villa 12') },
      billingGroup: { name: RIMAL },
      hcInsuranceFinDtls: { policyNumber: 'RM-4471902' },
      ishcInsurance: true,
    },
  });
});

test('an approval of the insurer makes one order, although the first answer is lost', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/net::ERR/);
  const groups = await openServices(page, 'ar');
  const payment = new PaymentChooser(page, 'ar');
  await groups.choose('الرعاية والعلاج', 'التمريض');
  await new PatientChooser(page, 'ar').choose(/سعد/);
  // The father's policy doesn't cover it.
  await expect(payment.category(label('CHOOSE_PAY#LABEL#INSURANCE', 'ar'))).toBeDisabled();
  await expect(payment.selected).toHaveText(label('CHOOSE_PAY#LABEL#CASH', 'ar'));
  await expectAccessible(page);
  await payment.otherPatient.click();
  await new PatientChooser(page, 'ar').choose(/موضي/);
  await payment.choose(RIMAL_AR);

  const consultation = new ConsultationFirstPage(page, 'ar');
  await consultation.hasApproval.check();
  await expect(consultation.request).toBeDisabled();
  await consultation.approvalCode.fill('AP-771');
  await expectAccessible(page);
  await expectFitsEnlarged(page);
  sandbox.fail({ path: 'insuranceApproval', lost: true, noAnswer: true });
  await consultation.request.click();
  await expectToast(page, label('FINDDOC#SLOTS#ERROR#MAYBE', 'ar'));
  await consultation.request.click();
  await expect(consultation.root).toHaveCount(0);
  expect(sandbox.bodies('/insuranceApprovalForPatientApptBooking')).toHaveLength(1);

  await new HomePage(page, 'ar').openAppointments();
  const list = new AppointmentList(page, 'ar');
  await list.choose('INPROCESS');
  await expect(list.root.locator('app-task-card').last()).toContainText(/التمريض[^]*موضي[^]*قيد الموافقة/);
});
