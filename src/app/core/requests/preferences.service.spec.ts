import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { server } from '../../../testing/server';
import { signedIn } from '../../../testing/signed-in';
import { UNFRIENDLY } from '../../../testing/unfriendly';
import { LanguageService } from '../language/language.service';
import { PreferencesService } from './preferences.service';

describe('PreferencesService', () => {
  const notifications = { sms: false, email: true };

  function setUp() {
    const world = signedIn();
    const preferences = TestBed.inject(PreferencesService);
    const choose = (localeCode: string) => TestBed.inject(LanguageService).setCurrentLang({ localeCode, rtl: 'false' });
    return { ...world, preferences, choose };
  }

  it("tells the server each language of a signed-in person, with that person's choices only", async () => {
    const { session, signOut, preferences, choose } = setUp();
    signOut();
    choose('ar');
    server.expectIdle();
    session.setUserData({ personId: 'P1', SsoUerInfo: { marketingConsent: true } }, {}, true);
    preferences.setUserPreferences({ status: 'SUCCESS', data: { notifications } });
    expect(await server.answer('/setPreferences', null)).toMatchObject({
      personId: 'P1',
      isBackgroundProcess: true,
      preferences: { notifications: { ...notifications, userLocale: 'ar', consentInfo: true } },
    });

    signOut();
    session.setUserData({ personId: 'P2' }, {}, false);
    choose('en');
    await server.answer('/getPreferences', { notifications: { sms: true, email: false } });
    expect(await server.answer('/setPreferences', null)).toMatchObject({
      personId: 'P2',
      preferences: { notifications: { sms: true, email: false, userLocale: 'en', consentInfo: false } },
    });
  });

  it.each(UNFRIENDLY)('tells no language without the alerts, after $name', async ({ give }) => {
    setUp().choose('ar');
    await give('/getPreferences');
    server.expectIdle();
  });

  it('keeps the latest choice when the one before is refused late', () => {
    const { preferences } = setUp();
    for (const email of [false, true]) {
      preferences.saveAlerts({ sms: true, email }).subscribe({ error: () => undefined });
    }
    const saves = TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith('/setPreferences'));
    saves[0].flush(null, { status: 400, statusText: 'Refused' });
    const held = vi.fn();
    preferences.heldOrAsked().subscribe(held);
    expect(held).toHaveBeenCalledWith({ notifications: expect.objectContaining({ sms: true, email: true }) });
  });

  it('lets no late answer undo alerts that were saved meanwhile', () => {
    const { preferences } = setUp();
    const complete = vi.fn();
    preferences.getPreferences().subscribe({ complete });
    // Unanswered, it would fail a minute later, in the middle of another test.
    preferences.saveAlerts(notifications);
    expect(complete).toHaveBeenCalled();
  });
});
