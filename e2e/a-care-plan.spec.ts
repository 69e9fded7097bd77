import { bloodSugarForm } from '../sandbox/data/forms/care-tasks.ts';
import { woundCheckForm } from '../sandbox/data/forms/wound-check.ts';
import { expect, expectAccessible, test } from './fixtures.ts';
import { CarePlanPage, CarePlansPage, DuePlans, TaskHelp, TaskPage } from './pages/care-plans.ts';
import { ClinicalForm } from './pages/clinical-form.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { openHome } from './saved-login.ts';
import { expectFitsEnlarged, type Language } from './screen.ts';

const TEXTS = {
  en: { plan: 'Diabetes care', task: 'Record blood sugar', next: 'Yearly eye check', patient: 'Modhi', value: '6.3' },
  ar: { plan: 'رعاية السكري', task: 'سجّل سكر الدم', next: 'فحص العين السنوي', patient: 'موضي', value: '٦٫٣' },
};

for (const language of ['en', 'ar'] satisfies Language[]) {
  test(`a care task, from home to its newest value (${language})`, async ({ page, sandbox, expectedErrors }) => {
    expectedErrors.push(/ERR_CONTENT_LENGTH|style\.css/);
    const texts = TEXTS[language];
    await openHome(page, language);
    const due = new DuePlans(page, language);
    const plan = new CarePlanPage(page, language);
    const task = new TaskPage(page, language);
    const help = new TaskHelp(page, language);
    const form = new ClinicalForm(page, language, 'app-task-details', bloodSugarForm());

    await test.step('the plan, and its help', async () => {
      await due.open(texts.plan);
      await expect(plan.todo).toHaveText([texts.task, texts.next]);
      await expect(plan.readings).toHaveCount(3);
      await expect(plan.medicines.first()).toBeVisible();
      await expect(plan.root).toContainText(texts.patient);
      await expectAccessible(page);
      await expectFitsEnlarged(page);
      await plan.todo.first().click();
      await expect(task.root).toContainText(texts.patient);
      await task.help.click();
      await expect(help.video).toBeVisible();
      await expectAccessible(page);
      await expectFitsEnlarged(page);
      await help.close.click();
      await expect(help.root).toHaveCount(0);
    });

    await test.step('an answer that gets lost is recorded once', async () => {
      await form.fill('GLU', '6.3');
      await expectAccessible(page);
      await expectFitsEnlarged(page);
      sandbox.fail({ path: 'updateTaskStatus', noAnswer: true, lost: true });
      await form.submit.click();
      await expect.poll(() => sandbox.bodies('updateTaskStatus').length).toBe(1);
      await expect(form.submit).not.toHaveAttribute('aria-busy');
      await expect(form.field('GLU').locator('input')).toHaveValue('6.3');
      await form.submit.click();
      await expect(plan.todo).toHaveText([texts.next]);
      await expect(plan.readings.first()).toContainText(texts.value);
      expect(sandbox.bodies('updateTaskStatus')).toMatchObject([
        { taskUpdates: [{ patientId: 'PG-204817', currentStatus: 'PEND', newStatus: 'COMP', outcomes: [] }] },
      ]);
    });

    await plan.back();
    await expect(due.root).toHaveCount(1);
    await expect(due.plan(texts.plan)).toHaveCount(0);
  });
}

test('a wound check with its photo goes from home, and the plan of another person is chosen in the list', async ({
  page,
  sandbox,
}) => {
  await openHome(page);
  const due = new DuePlans(page);
  const task = new TaskPage(page);
  const form = new ClinicalForm(page, 'en', 'app-task-details', woundCheckForm('en'));
  await due.openTask('Wound check');
  await expect(task.root).toContainText('Saad');
  await form.choose('REDNESS', 'A little');
  await form.choose('SWELLING', 'Not swollen');
  await form.choose('DISCHARGE', 'Dry');
  const chooser = page.waitForEvent('filechooser');
  await form.field('PHOTO').getByRole('button').last().click();
  await page.locator('app-action-list-modal .v-sheet-list').getByRole('button').last().click();
  await (await chooser).setFiles('docs/screens/en-home.jpg');
  await form.submit.click();
  await expect(due.plan('Diabetes care')).toBeVisible();
  await expect(due.plan('After your operation')).toHaveCount(0);
  expect(sandbox.bodies('updateTaskStatus')).toHaveLength(1);

  const plan = new CarePlanPage(page);
  const list = new CarePlansPage(page);
  await due.open('Diabetes care');
  await plan.swap.click();
  await new PatientChooser(page).patient(/Nora/).click();
  await expect(list.plan('Asthma control')).toBeVisible();
  await expectAccessible(page);
  await expectFitsEnlarged(page);
  await list.showPast();
  await list.plan('Back to sport').click();
  await expect(plan.root).toContainText('Back to sport');
  await expect(plan.todo).toHaveCount(0);
  await plan.back();
  await list.back();
  await expect(due.plan('Diabetes care')).toBeVisible();
});
