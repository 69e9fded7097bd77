import { DEMO_ACCOUNT } from '../sandbox/data/demo-account.ts';
import { ONE_TIME_CODE } from '../sandbox/data/accounts.ts';
import { expect, expectAccessible, openApp, test } from './fixtures.ts';
import { DevicesPage, KioskPage, PreferencesPage } from './pages/account-settings.ts';
import { AccountPage } from './pages/account.ts';
import { CardsPage } from './pages/cards.ts';
import { EditAccountPage } from './pages/edit-account.ts';
import { openHome } from './saved-login.ts';
import { expectToast, label } from './screen.ts';

const NEW = { name: 'Nora Salem', email: 'nora.salem@example.com', pin: '4321', mobile: '500000009' };

test('account: details, password and number, alerts, cards, devices, a kiosk and the terms', async ({
  page,
  context,
  sandbox,
  expectedErrors,
}) => {
  test.slow();
  expectedErrors.push(/400.*changepin/);
  const home = await openHome(page);
  const account = new AccountPage(page);
  const edit = new EditAccountPage(page);
  await home.tabs.open('account');
  await expect(account.version).toContainText(/\d+\.\d+/);
  await expect(account.consentDots).toHaveCount(0);
  await expectAccessible(page);

  await test.step('name and e-mail address', async () => {
    await account.editAccount.click();
    await expect(edit.email).toHaveValue('nora@example.com');
    await edit.name.fill('nora salem2');
    await edit.email.fill(NEW.email);
    await expectAccessible(page);
    await edit.update.click();
    await expect(account.name).toHaveText(NEW.name);
    await home.tabs.open('home');
    await expect(home.greeting(NEW.name)).toBeVisible();
    await home.tabs.open('account');
  });

  await test.step('password, at the second try', async () => {
    await account.changePassword.click();
    await expect(edit.update).toBeDisabled();
    await edit.fillPins('0000', NEW.pin);
    await expectAccessible(page);
    await edit.update.click();
    await expectToast(page, 'Your current password is not right.');
    await edit.oldPin.fill(DEMO_ACCOUNT.pin);
    await edit.oldPin.press('Enter');
    const updated = label('SIGN#FORGOT#PASSWORD#UPDATE#MSG');
    await expect(page.getByText(updated)).toBeInViewport();
    await expectToast(page, updated);
  });

  // The old password's token is refused from here on.
  await test.step('mobile number', async () => {
    await account.changeNumber.click();
    await expect(edit.number).toBeFocused();
    await edit.number.fill('500000002');
    await expectAccessible(page);
    await edit.update.click();
    await expectToast(page, label('ERROR#MESSAGE#PRECHECH#REGISTEREDALREADY'));
    await edit.number.fill('50 000 0009');
    await edit.update.click();
    await expect(edit.code).toBeFocused();
    await expectAccessible(page);
    await edit.code.fill(ONE_TIME_CODE);
    await edit.confirm.click();
    await expect(account.name).toBeVisible();
    expect(sandbox.bodies('sendOtp')).toMatchObject([{ mobile: NEW.mobile }]);
  });

  await test.step('alerts', async () => {
    const preferences = new PreferencesPage(page);
    await account.preferences.click();
    await expect(preferences.sms).toBeChecked();
    await expectAccessible(page);
    await preferences.sms.click();
    await preferences.back();
    await expect
      .poll(() => sandbox.bodies('setPreferences').at(-1))
      .toMatchObject({ preferences: { notifications: { sms: false } } });
  });

  await test.step('a new start signs in with what is new, and has kept it all', async () => {
    await page.goto('about:blank');
    await openApp(page);
    await expect(home.greeting(NEW.name)).toBeVisible();
    expect(sandbox.bodies('security/signin')).toMatchObject([DEMO_ACCOUNT, { mobile: NEW.mobile, pin: NEW.pin }]);
    await home.tabs.open('account');
    await account.changeEmail.click();
    await expect(edit.email).toHaveValue(NEW.email);
    await edit.back();

    const preferences = new PreferencesPage(page);
    await account.preferences.click();
    await expect(preferences.email).toBeChecked();
    await expect(preferences.sms).not.toBeChecked();
    await preferences.back();
  });

  await test.step('the expired card', async () => {
    const cards = new CardsPage(page);
    await account.cards.click();
    await expect(cards.cards).toHaveCount(3);
    await expectAccessible(page);
    await cards.delete('7310');
    await expect(cards.cards).toContainText(['1881', '0044']);
    await expect(cards.cards).toHaveCount(2);
    await cards.back();
  });

  await test.step('the other phone', async () => {
    const devices = new DevicesPage(page);
    await account.devices.click();
    await expect(devices.devices).toHaveCount(2);
    await expectAccessible(page);
    await devices.remove('Nuvia 14').click();
    await expect(devices.devices).toHaveCount(1);
    await expect(devices.inHand).toBeVisible();
    await devices.back();
  });

  await test.step('a kiosk, after a scan that was given up', async () => {
    const kiosk = new KioskPage(page);
    await kiosk.showCode('');
    await account.kiosk.click();
    await expect(kiosk.scan).toBeVisible();
    await expectAccessible(page);
    await kiosk.showCode('KIOSK-7');
    await kiosk.scan.click();
    await expect(account.name).toBeVisible();
    expect(sandbox.bodies('scanQr')).toMatchObject([{ key: 'KIOSK-7', countryCode: '966', mobile: NEW.mobile }]);
  });

  await test.step('the terms', async () => {
    const [terms] = await Promise.all([context.waitForEvent('page'), account.terms.click()]);
    await expect(terms).toHaveURL(/static\/tos\//);
    await expect(terms.getByRole('heading', { level: 1 })).toBeVisible();
  });

  expect(sandbox.requests.filter(({ status }) => status === 401)).toEqual([]);
});
