import { expect, expectAccessible, test } from './fixtures.ts';
import { openHome } from './saved-login.ts';
import { expectFitsEnlarged, label } from './screen.ts';

const back = { name: label('lbl_back'), exact: true };

test('the fixed home page: a patient is linked, a slow or lost list hides no way on', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/502/);
  sandbox.changeSettings({ ziVidSettings: { disableUnlinkedPatientCardonHome: true } });
  await openHome(page);
  sandbox.fail({ path: 'appointments/getupcoming', status: 502, page: true });
  await page.evaluate(`location.hash = '/app/home_old'`);
  const home = page.locator('app-home');
  await expect(home.getByText(label('HOME#APPT#LOAD#ERROR'))).toBeVisible();
  await expectAccessible(page);
  await expectFitsEnlarged(page);

  const toLink = home.locator('app-link-card').getByRole('listitem');
  await expect(toLink).toHaveCount(2);
  await home.getByRole('button', { name: label('msg_try_again') }).click();
  await expect(home.getByText(label('HOME#APPT#LOAD#ERROR'))).toHaveCount(0);

  await home.getByRole('button', { name: label('HOME#CARD#TITLE#CONTACTUS'), exact: true }).click();
  const clinics = page.locator('app-contact-us');
  await expect(clinics).toBeVisible();
  await clinics.getByRole('button', back).click();
  await expect(home).toBeVisible();
});

test('the insurance samples lead to complaints, which say that they are samples', async ({ page }) => {
  await openHome(page);
  await page.evaluate(`location.hash = '/app/my-insurance'`);
  await page.getByRole('button', { name: /Complaints/ }).click();
  const list = page.locator('app-complaints-support');
  await expect(list).toContainText(label('SUPPORT#SAMPLE#NOTE'));
  await expectAccessible(page);
  await expectFitsEnlarged(page);
  await list.getByRole('button', { name: 'Long wait at the reception' }).click();
  const details = page.locator('app-complaint-details');
  await expect(details.getByRole('button', back)).toBeVisible();
  await expectAccessible(page);
  await details.getByRole('button', back).click();
  await list.getByRole('button', { name: 'New Complaint request' }).click();
  const form = page.locator('app-new-complaint-request');
  await form.getByLabel('Subject').fill('Parking');
  await expectAccessible(page);
  await expectFitsEnlarged(page);
  await form.getByRole('button', back).click();
  await expect(list).toBeVisible();
});
