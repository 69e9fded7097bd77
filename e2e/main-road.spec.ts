import { expectAccessible, openApp, test } from './fixtures.ts';
import { walkMainRoad } from './main-road.ts';
import { enlargeText, expectFits, expectWholeWords } from './screen.ts';

test.use({ offersTour: true });

for (const language of ['en', 'ar'] as const) {
  test(`from the first start to a paid appointment and its cancellation (${language})`, async ({ page, sandbox }) => {
    // axe reads seventeen screens.
    test.slow();
    await openApp(page);
    await walkMainRoad(page, sandbox, language, (screen) => test.step(screen, () => expectAccessible(page)));
  });

  test(`the whole road fits the narrowest phone with the largest text (${language})`, async ({ page, sandbox }) => {
    test.slow();
    await openApp(page);
    await enlargeText(page);
    const look = async () => {
      await expectFits(page);
      await expectWholeWords(page);
    };
    await walkMainRoad(page, sandbox, language, (screen) => test.step(screen, look));
  });
}
