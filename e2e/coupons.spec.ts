import type { Page } from '@playwright/test';

import type { SandboxControl } from '../sandbox/control.ts';
import { EXTERNAL_SIGN_IN } from '../sandbox/data/configuration.ts';
import { DEMO_ACCOUNT, DEMO_PASSWORD } from '../sandbox/data/demo-account.ts';
import { expect, expectAccessible, openApp, test } from './fixtures.ts';
import { ConsentPrompt } from './pages/account-settings.ts';
import { AccountPage } from './pages/account.ts';
import { BookingResult } from './pages/booking-result.ts';
import { ClinicChooser } from './pages/clinic-chooser.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { CouponModal } from './pages/coupons.ts';
import { ExternalSignInPage } from './pages/external-sign-in.ts';
import { HomePage } from './pages/home.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { SlotsPage } from './pages/slots.ts';
import { prepareDevice } from './saved-login.ts';
import { enlargeText, expectFits } from './screen.ts';

async function signIn(page: Page, sandbox: SandboxControl): Promise<HomePage> {
  sandbox.changeSettings(EXTERNAL_SIGN_IN);
  await prepareDevice(page);
  await openApp(page);
  await new ExternalSignInPage(page).signInByPassword(DEMO_ACCOUNT.mobile, DEMO_PASSWORD);
  const home = new HomePage(page);
  await home.expectLoaded();
  return home;
}

test('points and coupons pay for a visit, and are gone the next time', async ({ page, sandbox }) => {
  // axe reads six screens.
  test.slow();
  const home = await signIn(page, sandbox);
  const modal = new CouponModal(page);
  const confirmation = new ConfirmationPage(page);
  const chooser = new ClinicChooser(page);

  await test.step('she is asked for the consent, and reaches the confirmation', async () => {
    await home.bookClinicVisit();
    await new ConsentPrompt(page).agree.click();
    await chooser.chooseForClinicVisit('10', 'D1');
    await new SlotsPage(page).chooseSlot();
    await new PatientChooser(page).choose();
    await expect(confirmation.total).toHaveText('SAR 115.00');
  });

  await test.step('250 points bring the price from 115 to 86.25', async () => {
    await confirmation.usePoints.click();
    await expect(modal.points).toHaveValue('100');
    await expectAccessible(page);
    await modal.points.fill('260');
    await expect(modal.apply).toBeDisabled();
    await modal.points.fill('250');
    await expect(modal.root).toContainText('SAR 86.25');
    await modal.apply.click();
    await expect(confirmation.total).toHaveText('SAR 86.25');
    await expectAccessible(page);
  });

  await test.step('three coupons cover the rest', async () => {
    await confirmation.selectCoupon.click();
    for (const coupon of [2, 0, 1]) await modal.coupons.nth(coupon).click();
    await expectAccessible(page);
    await enlargeText(page);
    await expectFits(page);
    await page.evaluate(`document.documentElement.style.fontSize = ''`);
    await page.setViewportSize({ width: 390, height: 844 });
    await modal.apply.click();
    await expect(confirmation.actions).toHaveText([confirmation.label('FINDDOC#CONFIRM#BUTTON#CONTINUEBOOK')]);
    await expectAccessible(page);
    await confirmation.confirm.click();
    const result = new BookingResult(page);
    await expect(result.booked).toBeVisible();
    expect(sandbox.bodies('/startTransaction')).toEqual([]);
    expect(sandbox.bodies('/appointments/confirm')).toMatchObject([
      {
        isCouponAppliedYn: 'Y',
        isPointsAppliedYn: 'Y',
        appliedPoints: { points: 250 },
        coupons: [{ couponBurnt: 30 }, { couponBurnt: 50 }, { couponBurnt: 6.25 }],
      },
    ]);
    expect(sandbox.state.appointments.at(-1)?.paid).toMatchObject({ amount: '0.00' });
    await result.home.click();
  });

  await test.step('home and the account tab know what is left', async () => {
    await expect(home.points).toContainText('950');
    await home.points.click();
    await expect(modal.card).toContainText('950');
    await expect(modal.exchange).toBeVisible();
    await expectAccessible(page);
    await modal.back();
    await home.tabs.open('account');
    await new AccountPage(page).coupons.click();
    await expect(modal.exchange).toBeVisible();
    await expect(modal.coupons).toHaveCount(0);
  });
});
