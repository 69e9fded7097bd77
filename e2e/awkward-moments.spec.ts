import { expect, test } from './fixtures.ts';
import { AppointmentCard } from './pages/appointment-card.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { BookingResult } from './pages/booking-result.ts';
import { ClinicChooser } from './pages/clinic-chooser.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { SlotsPage, comingDay } from './pages/slots.ts';
import { openHome } from './saved-login.ts';

const DAY_MS = 86_400_000;

const MOMENTS = {
  'ten minutes before midnight': '2027-05-11T20:50:00Z',
  'when the clinic has the next day already, and the phone has not': '2027-05-11T21:30:00Z',
  'on a Friday, before a working Sunday': '2027-05-14T07:00:00Z',
  'on 31 January': '2027-01-31T07:00:00Z',
  'on 29 February': '2028-02-29T07:00:00Z',
};

for (const [moment, now] of Object.entries(MOMENTS)) {
  test.describe(moment, () => {
    test.use({ now });

    test('the next working day’s visit is booked, listed and moved on its own date', async ({ page, sandbox }) => {
      const home = await openHome(page);
      await home.bookClinicVisit();
      await new ClinicChooser(page).chooseForClinicVisit('10', 'D1');
      const day = comingDay(undefined, 1);
      const slot = await new SlotsPage(page).chooseSlot('11:00', day);
      await new PatientChooser(page).choose('Nora');
      await new ConfirmationPage(page).payLater.click();
      const result = new BookingResult(page);
      await expect(result.booked).toBeVisible();
      expect(slot).toBe(`${day} 11:00`);
      expect(sandbox.state.appointments.at(-1)).toMatchObject({ resourceId: 'D1', appointmentDateTime: slot });
      await result.home.click();

      await home.openAppointments();
      const list = new AppointmentList(page);
      await list.expectLoaded();
      const date = new Intl.DateTimeFormat('en-GB', { dateStyle: 'long', timeZone: 'UTC' }).format(Date.parse(day));
      const isTomorrow = Date.parse(day) - Date.now() < DAY_MS;
      await expect(list.headers.filter({ hasText: isTomorrow ? 'Tomorrow' : date })).toHaveCount(1);

      const { appointmentId } = sandbox.state.appointments.at(-1)!;
      await new AppointmentCard(page, appointmentId).open();
      await new AppointmentDetail(page).choose('reschedule');
      const moved = await new SlotsPage(page).chooseSlot('11:30', day);
      await new ConfirmationPage(page).reschedule.click();
      await expect(result.rescheduled).toBeVisible();
      expect(sandbox.state.appointments.at(-1)).toMatchObject({ appointmentDateTime: moved });
    });
  });
}
