import type { Page } from '@playwright/test';

import type { SandboxControl } from '../sandbox/control.ts';
import { expect, expectAccessible, openApp, reloadApp, test } from './fixtures.ts';
import { BookingResult } from './pages/booking-result.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { HomePage } from './pages/home.ts';
import { HostedPaymentPage } from './pages/hosted-payment.ts';
import { doctorName } from './pages/names.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { SignInPage } from './pages/sign-in.ts';
import { SlotsPage } from './pages/slots.ts';
import { SocialCard, VideosPage, expectMoving, keptVideos } from './pages/videos.ts';
import { inBrowserOnly } from './phone/in-browser-only.ts';
import { openHome, prepareDevice } from './saved-login.ts';
import { expectFitsEnlarged, expectToast, label } from './screen.ts';

const downloads = (sandbox: SandboxControl) => sandbox.requests.filter(({ path }) => path.includes('/static/videos/'));
const openLink = (page: Page, id: string) => page.evaluate(`browserDevice.openLink('deeplink/social/${id}')`);

/** The payment has begun; its visit is counted for the video. */
async function payForVideo(page: Page, sandbox: SandboxControl, id: number): Promise<void> {
  await new HostedPaymentPage(page).pay();
  await expect(new BookingResult(page).booked).toBeVisible();
  const { appointmentId } = sandbox.state.appointments.at(-1)!;
  await expect
    .poll(() => sandbox.bodies('/updateApptCountonVideo'))
    .toMatchObject([{ id, apptRefNumber: appointmentId }]);
}

test('home’s videos play from the device, and a visit to their doctor is booked', async ({ page, sandbox }) => {
  // axe reads three screens.
  test.slow();
  await openHome(page);
  const card = new SocialCard(page);
  const social = new VideosPage(page);
  const slots = new SlotsPage(page);

  await test.step('the second start downloads none', async () => {
    await expect(card.videos).toHaveCount(3);
    await expect.poll(() => keptVideos(page)).toBe(3);
    await reloadApp(page);
    sandbox.requests = [];
    await card.videos.first().scrollIntoViewIfNeeded();
    await expectMoving(card.videos.first().locator('video'));
    expect(downloads(sandbox)).toEqual([]);
  });

  await test.step('all of them, in their order', async () => {
    await card.seeAll.click();
    await expect(social.videos).toHaveCount(3);
    for (const [index, name] of [/Dr. Huda/, /Dr. Omar/, /walking/].entries())
      await expect(social.videos.nth(index)).toHaveAccessibleName(name);
    await expectAccessible(page);
    await expectFitsEnlarged(page);
  });

  await test.step('the player shows the next one’s file', async () => {
    await social.videos.last().click();
    await social.expectPlaying(/walking/);
    const first = await social.player.getAttribute('src');
    await expect(social.share).toBeVisible();
    await expect(social.book).toHaveCount(0);
    await page.evaluate('browserDevice.pressBack()');
    await social.videos.nth(1).click();
    await social.expectPlaying(/Dr. Omar/);
    expect(await social.player.getAttribute('src')).not.toBe(first);
    await expect(social.book).toBeVisible();
    await social.expectPanelShown();
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    expect(sandbox.bodies('/updateVideoSeenCount')).toMatchObject([{ id: 3 }, { id: 2 }]);
  });

  await inBrowserOnly(page, 'its link is copied where nothing is shared', async () => {
    await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
    await social.share.click();
    await expectToast(page, label('SHARE#MESSAGE#COPIED'));
    expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/\/deeplink\/social\/2$/);
  });

  await test.step('the video visit is paid, and counted for the video', async () => {
    await social.book.click();
    await expect(slots.root).toContainText(doctorName('D3'));
    await slots.back();
    expect(await social.player.evaluate((video: HTMLVideoElement) => video.paused)).toBe(true);
    await social.book.click();
    await slots.chooseSlot();
    await new PatientChooser(page).choose('Nora');
    await new ConfirmationPage(page).payNow.click();
    await page.getByRole('button', { name: label('VIDEO#CONSULTATION#TC#BTN#AGREE#CONTINUE') }).click();
    await payForVideo(page, sandbox, 2);
    expect(sandbox.state.appointments.at(-1)).toMatchObject({ resourceId: 'D3', appointmentType: 'VIDEO' });
  });
});

test('a guest books the doctor of a video: the sign-in changes neither', async ({ page, sandbox }) => {
  await prepareDevice(page);
  await openApp(page);
  await new SignInPage(page).skip.click();
  await new SocialCard(page).videos.first().dblclick();
  const social = new VideosPage(page);
  await social.book.click();
  expect(sandbox.bodies('/updateVideoSeenCount')).toHaveLength(1);
  const slots = new SlotsPage(page);
  await slots.chooseSlot();
  await new SignInPage(page).signIn();
  await expect(slots.root).toContainText(doctorName('D6'));
  await slots.times.and(page.getByRole('button', { pressed: true })).click();
  await new PatientChooser(page).choose('Yousef');
  await new ConfirmationPage(page).payNow.click();
  await payForVideo(page, sandbox, 1);
  expect(sandbox.state.appointments.at(-1)).toMatchObject({ resourceId: 'D6', facilityId: '10' });
});

test.describe('a link opens its video, once each time,', () => {
  async function expectVideoOverHome(page: Page): Promise<void> {
    const social = new VideosPage(page);
    await social.expectPlaying(/Dr. Omar/);
    await social.back();
    await expect(social.videos).toHaveCount(3);
    await social.back();
    await expect(new HomePage(page).root).toBeVisible();
    await page.evaluate("document.dispatchEvent(new Event('visibilitychange'))");
    await expect(social.root).toHaveCount(0);
  }

  test('from wherever the patient is, and as the app starts', async ({ page, sandbox }) => {
    const home = await openHome(page);
    await home.openAppointments();
    await openLink(page, '2');
    await expectVideoOverHome(page);
    await openLink(page, '2');
    await new VideosPage(page).expectPlaying(/Dr. Omar/);
    await openLink(page, '2');
    await expectVideoOverHome(page);
    await openLink(page, '9');
    await expectToast(page, label('SUBJECT#NO#LONGER#AVAILABLE'));
    expect(sandbox.bodies('/updateVideoSeenCount')).toHaveLength(3);

    // Also when the list comes late.
    sandbox.fail({ path: 'getActivePromotionalVideos', delay: 1500 });
    await page.addInitScript("globalThis.browserDevice = { openLink: 'deeplink/social/2' }");
    await reloadApp(page);
    await expectVideoOverHome(page);
  });

  test('for a guest, also where home shows no videos', async ({ page, sandbox }) => {
    sandbox.changeMasterData({ dashboard: { content: { options: [] } } });
    await prepareDevice(page);
    await page.addInitScript("globalThis.browserDevice = { openLink: 'deeplink/social/2' }");
    await openApp(page);
    await new SignInPage(page).skip.click();
    await expectVideoOverHome(page);
  });
});

test('what can’t be loaded or played says so, and is tried again', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/Failed to load resource|net::ERR_/);
  // Turns the cache off, from which a video that an earlier test has played would play.
  await page.route('**/static/videos/**', (route) => route.continue());
  sandbox.fail({ path: '/static/videos/', status: 404, times: 99 });
  await openHome(page);
  const social = new VideosPage(page);
  await page.evaluate(() => (location.hash = '#/social-media'));
  await expect(social.videos).toHaveCount(3);
  await social.videos.first().click();
  await expect(social.text('PROMOTIONALVIDEO#PLAY#FAILED')).toBeVisible();
  await expectAccessible(page);
  sandbox.reset();
  await social.tryAgain.click();
  await social.expectPlaying(/Dr. Huda/);
});
