import { expect, type Locator, type Page } from '@playwright/test';

import { type Language, Screen } from '../screen.ts';

/** The provider's videos on home. */
export class SocialCard extends Screen {
  readonly videos = this.root.locator('app-video-thumbnail').getByRole('button');
  readonly seeAll = this.root
    .locator('app-social-card')
    .getByRole('button', { name: this.label('HOME#SOCIAL#BUTTON#SEEALL') });

  constructor(page: Page, language: Language = 'en') {
    // It has no box of its own.
    super(page, language, 'app-dashboard:has(app-social-card)');
  }
}

/** All videos, or one in the player. */
export class VideosPage extends Screen {
  readonly videos = this.root.locator('app-video-thumbnail').getByRole('button');
  readonly player = this.root.locator('.player video');
  readonly book = this.button('PROMOTIONALVIDEO#LABEL#BOOKAPPT');
  readonly share = this.button('PROMOTIONALVIDEO#LABEL#SHARE');
  readonly tryAgain = this.button('msg_try_again');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-promotional-video-page');
  }

  /** It fades in once the patient has seen something of the video. */
  async expectPanelShown(): Promise<void> {
    await expect(this.root.locator('.panel')).toHaveCSS('opacity', '1');
  }

  /** The player shows the video of this name, with sound. */
  async expectPlaying(name: RegExp): Promise<void> {
    await expect(this.player).toHaveAccessibleName(name);
    await expectMoving(this.player);
    expect(await this.player.evaluate((video: HTMLVideoElement) => video.muted)).toBe(false);
  }
}

export async function expectMoving(video: Locator): Promise<void> {
  await expect.poll(() => video.evaluate((player: HTMLVideoElement) => player.currentTime)).toBeGreaterThan(0.1);
}

/** Of the videos that the device keeps. */
export function keptVideos(page: Page): Promise<number> {
  return page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const opening = indexedDB.open('videoCache');
        opening.onupgradeneeded = () => opening.transaction?.abort();
        opening.onerror = () => resolve(0);
        opening.onsuccess = () => {
          const counting = opening.result.transaction('videos').objectStore('videos').count();
          counting.onsuccess = () => {
            opening.result.close();
            resolve(counting.result);
          };
        };
      }),
  );
}
