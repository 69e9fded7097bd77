import { expect, expectAccessible, reloadApp, test } from './fixtures.ts';
import { BookingResult } from './pages/booking-result.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { HostedPaymentPage } from './pages/hosted-payment.ts';
import { specialityName } from './pages/names.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { ClinicChoice, DoctorList, QuickView, SpecialityList } from './pages/quick-view.ts';
import { SlotsPage } from './pages/slots.ts';
import { openHome } from './saved-login.ts';
import { expectFitsEnlarged, label } from './screen.ts';

const CARDS_FIRST = { ziVidSettings: { enableCategoryBasedClinicAppt: null, enableQuickViewForClinic: 'Y' } };
const AROUND_A_PLACE = { ziVidSettings: { appointmentWithDiscovery: 'Y' } };

test.use({ permissions: ['geolocation'], geolocation: { latitude: 24.77, longitude: 46.74 } });

test('from a clinic’s quick view through both whole lists to a paid appointment', async ({ page, sandbox }) => {
  sandbox.changeSettings(CARDS_FIRST);
  await (await openHome(page)).bookClinicVisit();
  await new ClinicChoice(page).clinic('10').click();
  const quickView = new QuickView(page);
  await quickView.search.fill('family');
  await expect(quickView.root.locator('.v-chip')).toHaveText([specialityName('FAM')]);
  await expectFitsEnlarged(page);

  await quickView.viewAll('FAMOUS_SPECIALITY').click();
  const specialities = new SpecialityList(page);
  await expect(specialities.rows.first()).toContainText('3 doctors');
  await expectAccessible(page);
  await expectFitsEnlarged(page);
  await specialities.rows.first().click();
  const doctors = new DoctorList(page);
  await expect(doctors.title).toHaveText(specialityName('FAM'));
  await expect(doctors.doctor('D5')).toHaveAccessibleName(/SAR 207\.00\s+instead of\s+SAR 276\.00.*Monday/);
  await expectAccessible(page);
  await expectFitsEnlarged(page);

  await doctors.back();
  await specialities.back();
  await quickView.viewAll('ALL_DOC').click();
  await expect(doctors.title).toHaveText(label('FINDDOC#TITLE#LABEL#CHOOSEPRACT'));
  await doctors.doctor('D5').click();
  await new SlotsPage(page).chooseSlot();
  await new PatientChooser(page).choose();
  await new ConfirmationPage(page).payNow.click();
  await new HostedPaymentPage(page).pay();
  await expect(new BookingResult(page).booked).toBeVisible();
  expect(sandbox.bodies('getchargeforappt').at(-1)).toMatchObject([{ practitionerId: 'D5', specialityId: 'FAM' }]);
});

test('around a place: the device’s, or one that is searched where the position is refused', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/500/);
  sandbox.changeSettings(AROUND_A_PLACE);
  const home = await openHome(page);
  sandbox.fail({ path: 'getSpecialities', status: 500 });
  await home.bookClinicVisit();
  const quickView = new QuickView(page);
  const { place } = quickView;
  await expect(place).toContainText('Al Fajr, Riyadh');
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await quickView.button('msg_try_again').click();
  await expect(quickView.speciality('FAM')).toBeVisible();
  await expectAccessible(page);
  await quickView.back();

  await page.evaluate('void (navigator.geolocation.getCurrentPosition = (_, refuse) => refuse({ code: 1 }))');
  await home.bookClinicVisit();
  await place.getByRole('button').click();
  const sheet = page.locator('app-choose-location-modal');
  await sheet.getByRole('searchbox').fill('garden');
  await sheet.getByRole('button', { name: 'Garden Lane' }).click();
  await expect(place).toContainText('Al Rawdah, Riyadh');

  await quickView.speciality('PAED').click();
  await expect(page).toHaveURL(/common-search-practitioner$/);
  await reloadApp(page);
  await expect(page).toHaveURL(/#\/app\/home$/);
});
