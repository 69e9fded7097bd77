import type { SavedAddress } from '../src/app/home-care/data/home-care.types.ts';
import { expect, expectAccessible, test } from './fixtures.ts';
import { AccountPage } from './pages/account.ts';
import { PlacePage, SavedAddressesPage } from './pages/place.ts';
import { openHome } from './saved-login.ts';
import { expectFitsEnlarged } from './screen.ts';

const HERE = { latitude: 24.77, longitude: 46.74 };
const ADDRESSES = /patients\/(insert|update)Patientaddress/;
const open = (path: string) => `location.hash = '${path}'`;

test.use({ permissions: ['geolocation'], geolocation: HERE });

test('saved addresses: one more on the map, moved and deleted; the next order offers what is left', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/502/);
  const home = await openHome(page, 'ar');
  const saved = new SavedAddressesPage(page, 'ar');
  const place = new PlacePage(page, 'ar');
  await home.tabs.open('account');
  await new AccountPage(page, 'ar').addresses.click();
  await expect(saved.rows).toHaveCount(1);
  await expectAccessible(page);

  await test.step('where the phone is, under a name of its own', async () => {
    await saved.add.click();
    await expect(place.address).toContainText('الفجر');
    await place.other.click();
    // It takes the place of the word that stands there.
    await place.name.click();
    await page.keyboard.type('بيت أبي');
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    await place.save.click();
    await expectAccessible(page);
    await place.door.enter('شقة 4');
    await expect(saved.rows).toContainText(['المنزل', 'بيت أبيشقة 4']);
  });

  await test.step('its pin moved: the same address, with the same door', async () => {
    await saved.act('بيت أبي', 'EDIT');
    const before = await place.address.textContent();
    await place.dragPin(-150, 60);
    await expect(place.address).not.toHaveText(before!);
    await place.save.click();
    await expect(place.door.field).toHaveValue('شقة 4');
    await place.door.continue.click();
    await expect(saved.rows).toHaveCount(2);
    const [added] = sandbox.bodies('insertPatientaddress') as unknown as Required<SavedAddress>[];
    const [moved] = sandbox.bodies('updatePatientaddress') as unknown as Required<SavedAddress>[];
    expect(added).toMatchObject({ title: 'بيت أبي', doorNo: 'شقة 4', effStatus: 'E', personId: 'P1001' });
    expect(moved).toMatchObject({ title: 'بيت أبي', doorNo: 'شقة 4' });
    expect(moved.keySeq).toBeTruthy();
    expect(moved.geoCoordinates.lat).toBeLessThan(added.geoCoordinates.lat);
  });

  await test.step('the first one deleted, though the answer is lost', async () => {
    sandbox.fail({ path: 'updatePatientaddress', lost: true, status: 502, page: true });
    await saved.act('المنزل', 'DELETE');
    await saved.confirmDelete.click();
    await expect(saved.rows).toHaveCount(1);
    await expect(page.locator('ion-toast')).toHaveCount(0);
    await page.evaluate(open('/home-care-service-location'));
    await expect(place.row('بيت أبي')).toBeVisible();
    await expect(place.row('المنزل')).toHaveCount(0);
    await page.evaluate(open('/saved-addresses'));
    await saved.act('بيت أبي', 'DELETE');
    await saved.confirmDelete.click();
    await expect(saved.none).toBeVisible();
  });
});

test('the place of a visit: only where somebody comes, and as the map shows it', async ({ page, sandbox }) => {
  await openHome(page);
  const place = new PlacePage(page);
  const services = page.locator('app-home-care-service-list');
  await page.evaluate(open('/home-care-service-location'));
  await expect(place.root).toBeVisible();
  await expectAccessible(page);

  await test.step('a street that is served, then one that is not', async () => {
    await place.search('Palm Gate');
    await expect(place.continue).toBeEnabled();
    await place.search('Harbour');
    await expect(place.unserved).toBeVisible();
    await expect(place.continue).toBeDisabled();
    await expectAccessible(page);
  });

  await test.step('nothing goes on while a moved pin waits for its services', async () => {
    await place.search('Palm Gate');
    await expect(place.continue).toBeEnabled();
    sandbox.fail({ path: 'validateHomecareLocation', delay: 1500 });
    await place.pin.press('ArrowDown');
    // At once, without a wait for another key.
    await place.next.click();
    await expect(place.next).toHaveClass(/button-disabled/);
    await expect(place.continue).toBeEnabled();
    await expect(place.door.root).toHaveCount(0);
  });

  await test.step('a saved address stays as it is when the order goes elsewhere', async () => {
    await place.clear.click();
    await place.row('HOME').click();
    await place.here.click();
    await expect(place.address).toContainText('Al Fajr');
    await place.continue.click();
    await place.door.enter('Flat 4');
    await expect(services).toBeVisible();
    const written = () => sandbox.requests.filter(({ path }) => ADDRESSES.test(path)).map(({ path }) => path);
    await expect.poll(written).toEqual([expect.stringContaining('insertPatientaddress')]);
    await page.evaluate('browserDevice.pressBack()');
    await place.continue.click();
    await expect(services).toBeVisible();
    expect(written()).toHaveLength(1);
    await page.evaluate('browserDevice.pressBack()');
    await place.correctDoor.click();
    await place.door.enter('Flat 5');
    await place.continue.click();
    await expect
      .poll(written)
      .toEqual([expect.stringContaining('insertPatientaddress'), expect.stringContaining('updatePatientaddress')]);
  });
});

test('without a position or a map, the addresses still lead on', async ({ page, sandbox, context, expectedErrors }) => {
  expectedErrors.push(/maps\/api\/js/);
  await context.clearPermissions();
  sandbox.fail({ path: 'maps/api/js', times: 3, status: 502, page: true });
  await openHome(page);
  const place = new PlacePage(page);
  const services = page.locator('app-home-care-service-list');
  await page.evaluate(open('/home-care-service-location'));
  await place.here.click();
  await expect(place.row('HOME')).toBeVisible();
  expect(sandbox.bodies('validateHomecareLocation')).toEqual([]);
  await place.row('Cedar Street').click();
  await place.continue.click();
  await expect(services).toBeVisible();
  expect(sandbox.requests.filter(({ path }) => ADDRESSES.test(path))).toEqual([]);
});
