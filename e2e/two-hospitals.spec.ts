import { expect, expectAccessible, test } from './fixtures.ts';
import { ParameterCard, ResultTable } from './pages/charts.ts';
import { HealthRecords, RecordDetails, RecordOverview } from './pages/health-records.ts';
import { clinicName } from './pages/names.ts';
import { openHome } from './saved-login.ts';
import { expectFitsEnlarged, label } from './screen.ts';

/** One request to a hospital ends at its gateway. */
const SILENT = { status: 502, page: true };

test('a record holds what two hospitals know, and says when one is silent', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/502/);
  const record = new RecordOverview(page);
  const details = new RecordDetails(page);
  const missing = page.locator('app-missing-part').filter({ visible: true });
  await (await openHome(page)).tabs.open('records');

  await test.step('her allergies', async () => {
    sandbox.fail({ path: 'visits/clinicalHistory', ...SILENT });
    await new HealthRecords(page).open('Nora');
    await expect(missing).toBeVisible();
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    await missing.getByRole('button').click();
    await expect(record.card('TAB#LBL#SUMMARY')).toContainText('Penicillin, Peanuts, Latex');
    await expect(missing).toHaveCount(0);
  });

  await test.step('what only the second has measured', async () => {
    await record.root.getByRole('button', { name: 'Oxygen saturation' }).click();
    await expect(new ParameterCard(page, 'Oxygen saturation').head).toHaveAttribute('aria-expanded', 'true');
  });

  await test.step('a result of the second, with those of the first', async () => {
    await details.tabs.filter({ hasText: label('TAB#LBL#REPORTS') }).click();
    sandbox.fail({ path: 'getReportComponentHistory', ...SILENT });
    await details.root.getByRole('button', { name: 'Iron check' }).click();
    await expect(missing).toBeVisible();
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    await missing.getByRole('button').click();
    await expect(new ResultTable(page).history).toHaveCount(7);
    await expect(missing).toHaveCount(0);
  });
});

test('where patients are grouped by facility, each of her numbers is a patient of its own', async ({
  page,
  sandbox,
}) => {
  sandbox.changeSettings({ ziVidSettings: { groupByPersonId: null, groupPatientsByFacility: 'Y' } });
  const record = new RecordOverview(page);
  const family = new HealthRecords(page);
  await (await openHome(page)).tabs.open('records');
  await family.root.getByRole('button', { name: clinicName('20', 'en') }).click();
  await expectAccessible(page);
  sandbox.requests = [];
  await family.open('Nora');
  await expect(record.patient).toContainText('DS-118203');
  await expect(record.card('TAB#LBL#SUMMARY')).toContainText('Latex, Penicillin');
  await expect(record.root.locator('[aria-busy="true"]')).toHaveCount(0);
  expect(JSON.stringify(sandbox.requests)).toContain('DS-118203');
  expect(JSON.stringify(sandbox.requests)).not.toContain('PG-118203');
});
