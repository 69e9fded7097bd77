import { expect, type Page } from '@playwright/test';

import type { SandboxControl } from '../sandbox/control.ts';
import { AppointmentCard } from './pages/appointment-card.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { BookingResult } from './pages/booking-result.ts';
import { ClinicChooser } from './pages/clinic-chooser.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { HomePage } from './pages/home.ts';
import { HostedPaymentPage } from './pages/hosted-payment.ts';
import { specialityOf } from './pages/names.ts';
import { OnboardingPage } from './pages/onboarding.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { SignInPage } from './pages/sign-in.ts';
import { SlotsPage, comingDay } from './pages/slots.ts';
import { TourOffer } from './pages/tour.ts';
import type { Language } from './screen.ts';

/**
 * From the very first start to a paid appointment and its cancellation, on a page where the app has just opened.
 * `look` is called on every screen of the way, with its name.
 */
export async function walkMainRoad(
  page: Page,
  sandbox: SandboxControl,
  language: Language,
  look: (screen: string) => Promise<void>,
): Promise<void> {
  const slides = new OnboardingPage(page);
  await expect(slides.next).toBeEnabled();
  await look('onboarding');
  await slides.skip.click();

  const signIn = new SignInPage(page, language);
  if (language === 'ar') await new SignInPage(page).otherLanguage.click();
  await expect(signIn.welcome).toBeVisible();
  await look('landing');
  await signIn.start.click();
  await expect(signIn.number).toBeFocused();
  await look('sign-in');
  await signIn.submit();

  const home = new HomePage(page, language);
  await expect(home.cards.first()).toBeVisible();
  const offer = new TourOffer(page, language);
  await expect(offer.start).toBeVisible();
  await look('tour');
  await offer.decline();
  await look('home');
  await home.bookClinicVisit();

  const chooser = new ClinicChooser(page, language);
  await expect(chooser.clinic('10')).toBeVisible();
  await look('clinics');
  await chooser.clinic('10').click();
  await expect(chooser.speciality(specialityOf('D1'))).toBeVisible();
  await look('specialities');
  await chooser.speciality(specialityOf('D1')).click();
  await expect(chooser.doctor('D1')).toBeVisible();
  await look('doctors');
  await chooser.doctor('D1').click();

  const slots = new SlotsPage(page, language);
  const day = comingDay();
  await slots.chooseDay(day);
  await look('slots');
  await slots.time('10:00').click();

  const patients = new PatientChooser(page, language);
  await expect(patients.continueButton).toBeEnabled();
  await look('patient');
  await patients.choose();

  const confirmation = new ConfirmationPage(page, language);
  await expect(confirmation.payNow).toBeVisible();
  await look('confirmation');
  await confirmation.payNow.click();

  const bank = new HostedPaymentPage(page, language);
  await bank.ready();
  await look('payment');
  await bank.payAndWait();

  const result = new BookingResult(page, language);
  await expect(result.booked).toBeVisible();
  await look('result');
  const booked = sandbox.state.appointments.filter(({ appointmentDateTime }) => appointmentDateTime === `${day} 10:00`);
  expect(booked).toMatchObject([{ resourceId: 'D1', status: 'BOOKED', paid: { amount: '115.00' } }]);
  await result.home.click();

  await home.openAppointments();
  const list = new AppointmentList(page, language);
  const card = new AppointmentCard(page, booked[0].appointmentId, language);
  await list.expectLoaded();
  await expect(card.paid).toBeVisible();
  await look('appointments');
  await card.open();

  const detail = new AppointmentDetail(page, language);
  await expect(list.root).toHaveCount(0);
  await expect(detail.text('APPTPREVIEW#CONFIRM#LABEL#PAYMENT_DONE')).toBeVisible();
  await look('appointment');
  await detail.openActions();
  await look('actions');
  await detail.actions.close();
  await detail.choose('cancel');
  await expect(detail.cancelQuestion.root).toBeVisible();
  await expect(detail.actions.root).toHaveCount(0);
  await look('cancel');
  await detail.cancelQuestion.answer('YES');

  await expect(detail.root).toHaveCount(0);
  await list.expectLoaded();
  await expect(card.root).toHaveCount(0);
  await list.choose('CANCELLED');
  await expect(card.root).toBeVisible();
  await look('cancelled');
}
