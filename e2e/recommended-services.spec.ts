import { expect, expectAccessible, test } from './fixtures.ts';
import { AppointmentCard } from './pages/appointment-card.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { AwaitingList, RecommendedServices } from './pages/recommended-services.ts';
import { openHome } from './saved-login.ts';
import { expectFitsEnlarged, label, type Language } from './screen.ts';

const NAMES = {
  en: { nora: 'Nora', lipids: 'Blood lipids' },
  ar: { nora: 'نورة', lipids: 'دهون الدم' },
};

for (const language of ['en', 'ar'] satisfies Language[]) {
  test(`what a doctor has recommended is chosen and gets times: ${language}`, async ({ page, sandbox }) => {
    const names = NAMES[language];
    const home = await openHome(page, language);
    const list = new RecommendedServices(page, language);

    await home.recommendedTo(names.nora).click();
    await expect(list.foot).toContainText('908.50');
    await expectAccessible(page);
    await expectFitsEnlarged(page);

    await list.viewCart.click();
    await expect(list.cart.rows).toHaveCount(4);
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    await list.cart.rows.filter({ hasText: names.lipids }).click();
    await list.cart.continue.click();
    await expect(list.tick(names.lipids)).not.toBeChecked();
    await expect(list.foot).toContainText('782.00');

    await list.continue.click();
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    await list.mode.continue.click();
    const review = page.locator('app-doc-rec-service-review');
    await expect(review).toContainText('782.00');
    await expect(review).not.toContainText(label('CLINIC#SERVICE#REVIEW#LABEL#SUMMARY#NOSLOTS', language));
    // A directive that the sign-in hides has no calendar to be asked for.
    const asked = sandbox.bodies('/schedules/getavailability').map(({ directiveCode }) => directiveCode);
    expect([...new Set(asked)].sort()).toEqual(['LB', 'RD']);
  });
}

test('a past visit offers what its doctor has recommended', async ({ page }) => {
  await (await openHome(page)).openAppointments();
  const appointments = new AppointmentList(page);
  await appointments.choose('COMPLETED');
  const [last] = await appointments.ids();
  await new AppointmentCard(page, last!).open();
  await expectAccessible(page);
  await new AppointmentDetail(page).button('APPT#DTL#PAGE#REVIEW#RECOMMENDED#SERVICE').click();
  await expect(new RecommendedServices(page).tick(NAMES.en.lipids)).toBeChecked();
});

test('of an insured patient each service shows its answer; what is declined is paid in cash', async ({ page }) => {
  const home = await openHome(page);
  await home.openAwaiting();
  const awaiting = new AwaitingList(page);
  await expectAccessible(page);
  await awaiting.choose('DRRECOMMENDSERVICE');
  await expectAccessible(page);
  await expectFitsEnlarged(page);
  await awaiting.visits.filter({ hasText: 'Modhi' }).click();

  const list = new RecommendedServices(page);
  const kidney = list.service('Kidney function');
  await expect(kidney).toContainText(label('DOCTOR#SERVICE#INS#STATS#PENDING'));
  await expect(list.tick('Bone density')).toBeDisabled();
  await expect(list.tick('Picture of the retina')).toBeDisabled();
  await expect(list.root).not.toContainText('Drawing of blood');
  await expect(list.foot).toContainText('4 items');
  await expectAccessible(page);
  await expectFitsEnlarged(page);

  await list.refresh.click();
  await expect(kidney).toContainText(label('DOCTOR#SERVICE#INS#STATS#APPROVED'));
  await expect(list.foot).toContainText('SAR 172.50');
  await list.continue.click();
  await list.prompt.getByRole('button', { name: label('DRREC#POP#SERVICE#BUTTON#CONTINUE') }).click();
  await list.mode.continue.click();
  await expect(page.locator('app-doc-rec-service-review')).toContainText('SAR 172.50');
});

test('insurance that has run out leaves the rest to be booked', async ({ page }) => {
  const home = await openHome(page);
  await home.recommendedTo('Saad').click();
  const list = new RecommendedServices(page);
  await list.continue.click();
  await list.prompt.getByRole('button', { name: label('DRREC#POLICYNVFDATE#BUTTON#CONTINUE') }).click();
  await expect(list.service('Knee X-ray')).toContainText(label('DOCTOR#SERVICE#INS#STATS#EXPIRED'));
  await expect(list.tick('Knee X-ray')).toBeDisabled();
  await expect(list.foot).toContainText('SAR 40.25');
});
