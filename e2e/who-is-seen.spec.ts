import type { Page } from '@playwright/test';

import { expect, test } from './fixtures.ts';
import { AppointmentCard } from './pages/appointment-card.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { AskDoctorPage, ConversationPage, MessagePage } from './pages/ask-doctor.ts';
import { BookingResult } from './pages/booking-result.ts';
import { ClinicChooser } from './pages/clinic-chooser.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import type { HomePage } from './pages/home.ts';
import { doctorName } from './pages/names.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { SlotsPage } from './pages/slots.ts';
import { openHome } from './saved-login.ts';
import { expectToast, label } from './screen.ts';

const SONS_VISIT = 'A1001';
/** In the afternoon the doctor sees adults only. */
const ADULTS_TIME = '17:00';

const WAYS: Record<string, (page: Page, home: HomePage) => Promise<void>> = {
  'the list of appointments': async (page, home) => {
    await home.openAppointments();
    await new AppointmentList(page).button('APPTLIST#CONTENT#BOOK#APPT').click();
  },
  'a doctor’s profile': async (page, home) => {
    await home.button('ASKYOURDOC#HEADER#TITLE#ASKYOURDOC').click();
    const list = new AskDoctorPage(page);
    await list.open(doctorName('D1'));
    await new MessagePage(page).send('May I run again?');
    await expect(list.begin).toBeVisible();
    await list.open(doctorName('D1'));
    await new ConversationPage(page).button('FINDDOC#TITLE#LABEL#PROFILE').click();
    await page.getByRole('button', { name: label('FINDDOC#MODAL#LABEL#BOOKAPPOINTMENT') }).click();
  },
};

for (const [name, begin] of Object.entries(WAYS)) {
  test(`a booking from ${name} doesn’t offer the adults’ clinic to the son`, async ({ page, sandbox }) => {
    // The list offers a booking when nothing is to come.
    for (const appointment of sandbox.state.appointments) appointment.status = 'COMPLETED';
    await begin(page, await openHome(page));
    await new ClinicChooser(page).chooseForClinicVisit('10', 'D1');
    await new SlotsPage(page).chooseSlot(ADULTS_TIME);
    const patients = new PatientChooser(page);
    await expect(patients.patient('Yousef')).toBeDisabled();
    await expect(patients.patient('Nora')).toBeEnabled();
  });
}

test('the son’s visit can’t be moved to the adults’ clinic, but to another time', async ({ page, sandbox }) => {
  const home = await openHome(page);
  await home.openAppointments();
  await new AppointmentList(page).expectLoaded();
  await new AppointmentCard(page, SONS_VISIT).open();
  await new AppointmentDetail(page).choose('reschedule');
  const slots = new SlotsPage(page);
  const before = sandbox.appointment(SONS_VISIT).appointmentDateTime;
  await slots.chooseSlot(ADULTS_TIME);
  await expectToast(page, label('SELECT_PAT#MODAL#AGE#RESTRICTED'));
  expect(sandbox.appointment(SONS_VISIT).appointmentDateTime).toBe(before);

  const moved = await slots.chooseSlot('11:00');
  await new ConfirmationPage(page).reschedule.click();
  await expect(new BookingResult(page).rescheduled).toBeVisible();
  expect(sandbox.appointment(SONS_VISIT)).toMatchObject({ appointmentDateTime: moved, clinicCode: 'CL1' });
});
