import type { Locator, Page } from '@playwright/test';

import type { StoredAppointment } from '../sandbox/data/appointments.ts';
import { reachConfirmation } from './booking-steps.ts';
import { expect, test } from './fixtures.ts';
import { AppointmentCard } from './pages/appointment-card.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { BookingResult } from './pages/booking-result.ts';
import { ClinicChooser } from './pages/clinic-chooser.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { DoctorSearch, DoctorsPlaces } from './pages/doctor-search.ts';
import { HomePage } from './pages/home.ts';
import { HostedPaymentPage } from './pages/hosted-payment.ts';
import { specialityName } from './pages/names.ts';
import { reachPackageBooking } from './pages/package-booking.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { ClinicChoice, DoctorList, QuickView } from './pages/quick-view.ts';
import { SlotsPage, comingDay } from './pages/slots.ts';
import { openHome } from './saved-login.ts';
import { expectStill, expectToast, label } from './screen.ts';

// Next to clinic "20".
test.use({ permissions: ['geolocation'], geolocation: { latitude: 24.77, longitude: 46.74 } });

type Step = (page: Page) => Promise<unknown>;

const YOUSEFS_VISIT = 'A1001';
const NORAS_VISIT = 'A1003';

/** The patient taps a notification of the phone. */
const tapReminder = (page: Page, appointmentId: string) =>
  page.evaluate(
    `browserDevice.notify({ additionalData: { notificationType: 'APPOINTMENT', appointmentId: '${appointmentId}' } })`,
  );

async function lookAtAVisit(page: Page): Promise<void> {
  await tapReminder(page, NORAS_VISIT);
  const detail = new AppointmentDetail(page);
  await expect(detail.root).toContainText('Nora');
  await detail.back();
}

/** Up to its last step, and back. */
async function beginToMoveAVisit(page: Page): Promise<void> {
  await tapReminder(page, YOUSEFS_VISIT);
  const detail = new AppointmentDetail(page);
  await detail.choose('reschedule');
  const slots = new SlotsPage(page);
  await slots.chooseSlot('12:00');
  const confirmation = new ConfirmationPage(page);
  await expect(confirmation.reschedule).toBeVisible();
  for (const screen of [confirmation, slots, detail]) await screen.back();
}

interface Flow {
  name: string;
  settings?: object;
  begin: (home: HomePage) => Promise<void>;
  /** What is tapped, one after the other, up to the doctor's times. */
  choices: ((page: Page) => Locator | Promise<Locator>)[];
  /** Before each of these taps, in turn. */
  between: Step[];
  /** While the patient is asked for, and before the confirmation. */
  atTheEnd: Step;
  booked: Partial<StoredAppointment>;
}

const FLOWS: Flow[] = [
  {
    name: 'by clinic, speciality and doctor',
    begin: (home) => home.bookClinicVisit(),
    choices: [
      (page) => new ClinicChooser(page).clinic('20'),
      async (page) => {
        await new ClinicChooser(page).otherClinic.click();
        return new ClinicChooser(page).clinic('10');
      },
      (page) => new ClinicChooser(page).speciality('FAM'),
      (page) => new ClinicChooser(page).doctor('D5'),
    ],
    between: [lookAtAVisit, beginToMoveAVisit],
    atTheEnd: beginToMoveAVisit,
    booked: { resourceId: 'D5', facilityId: '10', appointmentType: 'HOSPITAL' },
  },
  {
    name: 'from a clinic’s quick view',
    settings: { enableCategoryBasedClinicAppt: null, enableQuickViewForClinic: 'Y' },
    begin: (home) => home.bookClinicVisit(),
    choices: [
      (page) => new ClinicChoice(page).clinic('10'),
      (page) => new QuickView(page).speciality('FAM'),
      (page) => new DoctorList(page).doctor('D5'),
    ],
    between: [lookAtAVisit, beginToMoveAVisit],
    atTheEnd: lookAtAVisit,
    booked: { resourceId: 'D5', facilityId: '10', appointmentType: 'HOSPITAL' },
  },
  {
    name: 'by a search around a place',
    settings: { appointmentWithDiscovery: 'Y' },
    begin: (home) => home.bookClinicVisit(),
    choices: [
      (page) => new QuickView(page).openSearch,
      async (page) => {
        const search = new DoctorSearch(page);
        await search.field.fill('family');
        return search.option(specialityName('FAM'));
      },
      (page) => new DoctorSearch(page).doctor('D1'),
      (page) => new DoctorsPlaces(page).bookAt('20'),
    ],
    between: [lookAtAVisit, beginToMoveAVisit],
    atTheEnd: lookAtAVisit,
    booked: { resourceId: 'D1', facilityId: '20', appointmentType: 'HOSPITAL' },
  },
  {
    name: 'by video',
    begin: (home) => home.bookVideoVisit(),
    choices: [(page) => new ClinicChooser(page).speciality('FAM'), (page) => new ClinicChooser(page).doctor('D5')],
    between: [lookAtAVisit, beginToMoveAVisit],
    atTheEnd: beginToMoveAVisit,
    booked: { resourceId: 'D5', appointmentType: 'VIDEO' },
  },
];

for (const { name, settings, begin, choices, between, atTheEnd, booked } of FLOWS) {
  test(`a visit booked ${name} is what the patient has chosen, whatever comes between`, async ({ page, sandbox }) => {
    test.slow();
    if (settings) sandbox.changeSettings({ ziVidSettings: settings });
    await begin(await openHome(page));
    const before = structuredClone(sandbox.state.appointments);
    for (const [index, choice] of choices.entries()) {
      const control = await choice(page);
      await expect(control).toBeVisible();
      await between[index % between.length](page);
      await control.click();
    }

    const slots = new SlotsPage(page);
    const slot = await slots.chooseSlot('10:00');
    const patients = new PatientChooser(page);
    await expect(patients.root).toBeVisible();
    // The question gives way, and the chosen day stays.
    await atTheEnd(page);
    await slots.time('10:00').first().click();
    await patients.choose('Yousef');
    const confirmation = new ConfirmationPage(page);
    await expect(confirmation.payLater).toBeVisible();
    await atTheEnd(page);
    await confirmation.payLater.click();
    if (booked.appointmentType === 'VIDEO')
      await page.getByRole('button', { name: label('VIDEO#CONSULTATION#TC#BTN#AGREE#CONTINUE') }).click();
    await expect(new BookingResult(page).booked).toBeVisible();

    expect(sandbox.state.appointments.slice(0, before.length)).toEqual(before);
    expect(sandbox.state.appointments.slice(before.length)).toMatchObject([
      { ...booked, appointmentDateTime: slot, patient: { relationshiptype: 'SON' } },
    ]);
  });
}

test('a visit is moved with its calendar event, while the patient looks at another one', async ({ page, sandbox }) => {
  sandbox.state.appointments = [YOUSEFS_VISIT, NORAS_VISIT].map((id) => sandbox.appointment(id));
  await page.addInitScript('globalThis.browserDevice = { calendar: [] }');
  await openHome(page);
  const events = () => page.evaluate<{ title: string; start: number }[]>('browserDevice.calendar');
  const others = async () => (await events()).filter(({ title }) => !title.includes(YOUSEFS_VISIT));
  await expect.poll(events).toHaveLength(2);
  const kept = await others();

  await tapReminder(page, YOUSEFS_VISIT);
  const detail = new AppointmentDetail(page);
  await detail.choose('reschedule');
  await new SlotsPage(page).chooseSlot('11:30');
  sandbox.fail({ path: '/appointments/change', delay: 2000 });
  await new ConfirmationPage(page).reschedule.click();
  await expect.poll(() => sandbox.bodies('/appointments/change')).toHaveLength(1);
  await tapReminder(page, NORAS_VISIT);
  await expectToast(page, label('RESCHEDULE#SUCCESS#HEADER#SUCCESS_MSG'));
  await expect(detail.root).toContainText('Nora');

  await expect
    .poll(async () => (await events()).filter(({ title }) => title.includes(YOUSEFS_VISIT)).map(({ start }) => start))
    .toEqual([Date.parse(`${comingDay()}T08:30:00Z`)]);
  expect(await others()).toEqual(kept);
  await detail.back();
  await new BookingResult(page).viewAppointment.click();
  await expect(detail.root).toContainText(/Yousef[^]*11:30\sAM/);
});

test('a payment that gives way to a notification is told of where it was begun', async ({ page, sandbox }) => {
  await reachConfirmation(page);
  await new ConfirmationPage(page).payNow.click();
  const bank = new HostedPaymentPage(page);
  await bank.ready();
  await tapReminder(page, NORAS_VISIT);
  const detail = new AppointmentDetail(page);
  await expect(detail.root).toContainText('Nora');
  await expectToast(page, label('DEPOSIT#SUCCESS#HEADER#FAILURE_MSG'));
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await detail.back();
  const result = new BookingResult(page);
  await result.retry.click();
  await bank.pay();
  await expect(result.booked).toBeVisible();
  expect(sandbox.bodies('/payments/startTransaction')).toHaveLength(2);
});

test('a visit that was cancelled isn’t shown again on the way back', async ({ page, sandbox }) => {
  const home = await openHome(page);
  await home.openAppointments();
  const list = new AppointmentList(page);
  await list.expectLoaded();
  const card = new AppointmentCard(page, YOUSEFS_VISIT);
  await card.open();
  const detail = new AppointmentDetail(page);
  /** Alone: while pages slide, two can be seen. */
  const expectVisitOf = async (name: string) => {
    await expect(detail.root.filter({ hasText: name })).toHaveCount(1);
    await expect(detail.root).toHaveCount(1);
  };
  await expectVisitOf('Yousef');
  await tapReminder(page, NORAS_VISIT);
  await expectVisitOf('Nora');
  await tapReminder(page, YOUSEFS_VISIT);
  await expectVisitOf('Yousef');
  sandbox.fail({ path: '/appointments/cancel', delay: 2000 });
  await detail.choose('cancel');
  await detail.cancelQuestion.answer('YES');
  await expect.poll(() => sandbox.bodies('/appointments/cancel')).toHaveLength(1);
  await tapReminder(page, NORAS_VISIT);
  await expectToast(page, label('APPTPREVIEW#SUCCESS#MESSAGE#APPTCANCELLED'));
  await expectVisitOf('Nora');
  await expectStill(page);

  await detail.back();
  await expectVisitOf('Nora');
  await expectStill(page);
  await detail.back();
  await list.expectLoaded();
  await expect(detail.root).toHaveCount(0);
  await expect(card.root).toHaveCount(0);
});

test('the doctor of a package is booked for the package, although another visit was begun', async ({
  page,
  sandbox,
}) => {
  await openHome(page);
  const booking = await reachPackageBooking(page, 'Heart check');
  await page.locator('ion-modal').getByText(label('PACKAGE#CONSULT#TYPE#HOSPITAL'), { exact: true }).click();
  const chooser = new ClinicChooser(page);
  await chooser.tab('PRACTITIONER').click();
  await chooser.doctor('D1').click();
  const slots = new SlotsPage(page);
  await slots.expectLoaded();
  await beginToMoveAVisit(page);
  const slot = await slots.chooseSlot('10:00');
  await expect(booking.total).toHaveText('SAR 552.00');
  await booking.pay.click();
  await new HostedPaymentPage(page).pay();
  await expect(booking.result.booked).toBeVisible();
  expect(sandbox.state.appointments.at(-1)).toMatchObject({ resourceId: 'D1', appointmentDateTime: slot });
});

test('a clinic visit from the app’s icon takes the place of a half-made video visit', async ({ page, sandbox }) => {
  await (await openHome(page)).bookVideoVisit();
  const chooser = new ClinicChooser(page);
  await chooser.speciality('FAM').click();
  await chooser.doctor('D5').click();
  const slots = new SlotsPage(page);
  await slots.expectLoaded();
  await page.evaluate("browserDevice.pressQuickAction('com.corvantis.voranDev.inclinic')");
  // She sees nobody by video.
  await chooser.chooseForClinicVisit('20', 'D4');
  const slot = await slots.chooseSlot();
  await new PatientChooser(page).choose('Nora');
  await new ConfirmationPage(page).payLater.click();
  await expect(new BookingResult(page).booked).toBeVisible();
  const booked = { resourceId: 'D4', appointmentType: 'HOSPITAL', appointmentDateTime: slot };
  expect(sandbox.state.appointments.at(-1)).toMatchObject(booked);
});
