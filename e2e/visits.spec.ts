import { expect, expectAccessible, test } from './fixtures.ts';
import { AppointmentCard } from './pages/appointment-card.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { HealthRecords, RecordDetails, RecordOverview } from './pages/health-records.ts';
import { clinicName, doctorName } from './pages/names.ts';
import { TranscriptPage, VisitPage, VisitSummary } from './pages/visits.ts';
import { openHome } from './saved-login.ts';
import { type Screen, expectFitsEnlarged, label } from './screen.ts';

test('a visit of the record: its facts, its reports, its chat and the way to give feedback', async ({
  page,
  sandbox,
}) => {
  // axe reads three screens.
  test.slow();
  const details = new RecordDetails(page);
  const visit = new VisitPage(page);
  const chat = new TranscriptPage(page);
  const seen: [Screen, address: string][] = [];

  await test.step('from the list of all visits', async () => {
    await (await openHome(page)).tabs.open('records');
    await new HealthRecords(page).open('Nora');
    await new RecordOverview(page).viewAll('PATIENT#LBL#VISITS');
    await expect(details.selectedTab).toHaveText(label('TAB#LBL#VISITS'));
    await expectAccessible(page);
    await expectFitsEnlarged(page, { wholeWords: true });
    await details.root.locator('app-visit-card').first().click();
    await expect(visit.facts).toContainText(doctorName('D1'));
    await expect(visit.facts).toContainText(clinicName('10'));
    await expect(visit.reports).toContainText(['Complete blood count']);
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    seen.push([visit, page.url()]);
  });

  await test.step('its chat, and back', async () => {
    await visit.transcript.click();
    await expect(chat.messages).toHaveCount(4);
    await expect(chat.messages.last()).toContainText('harmless');
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    seen.push([chat, page.url()]);
    await chat.back();
  });

  await test.step('feedback', async () => {
    await visit.feedback.click();
    await expect(page.locator('app-feedback-form app-section').first()).toBeVisible();
    expect(sandbox.bodies('/services/getFeedback')).toMatchObject([{ patientId: 'PG-118203', encounterId: 'E2000' }]);
    await page.evaluate('browserDevice.pressBack()');
    await expect(visit.facts).toBeVisible();
  });

  await test.step("after her mother's visit its addresses show nobody's", async () => {
    await page.evaluate("location.hash = '#/app/healthrecords/records/PG-204817/details#visits'");
    await expect(details.patient).toContainText('Modhi');
    await details.root.locator('app-visit-card').first().click();
    await expect(visit.facts).toContainText('Modhi');
    for (const [screen, address] of seen) {
      await page.goto(address);
      // As a list: the page before stays beside it for a moment.
      await expect(screen.root).toContainText([label('VISIT#NODATA#HEAD#MSG')]);
      await expect(visit.facts).toHaveCount(0);
    }
  });
});

test('a completed appointment leads to its visit, in five tabs', async ({ page }) => {
  const home = await openHome(page);
  await home.openAppointments();
  const list = new AppointmentList(page);
  await list.expectLoaded();
  await list.choose('COMPLETED');
  await new AppointmentCard(page, 'A1009').open();
  await new AppointmentDetail(page).choose('visitDetails');
  const summary = new VisitSummary(page);
  const names = ['DETAIL', 'REPORTS', 'PRESCRIPTION', 'BILLS', 'CHAT'].map((name) => label(`TAB#VST#${name}`));
  await expect(summary.tabs).toHaveText(names);
  await expect(summary.content).toContainText(/Follow-up[^]*SAR 115[^]*Penicillin/);
  await expectAccessible(page);
  await expectFitsEnlarged(page);
  await summary.tabs.last().click();
  await expect(summary.content).toContainText('Iron from your kitchen.pdf');
});
