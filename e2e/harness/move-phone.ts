import type { Geolocation, Page } from '@playwright/test';

/** Takes the phone elsewhere while the app is open. */
export async function movePhone(page: Page, place: Geolocation): Promise<void> {
  await page.context().setGeolocation(place);
  // The app accepts a position that is a few seconds old; a fresh reading takes its place.
  await page.evaluate(
    ({ latitude, longitude }) =>
      new Promise<void>((resolve, reject) => {
        const watch = navigator.geolocation.watchPosition(({ coords }) => {
          if (coords.latitude !== latitude || coords.longitude !== longitude) return;
          navigator.geolocation.clearWatch(watch);
          resolve();
        }, reject);
      }),
    place,
  );
}
