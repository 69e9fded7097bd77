import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideMemoryStore } from '../../../testing/memory-store';
import { environment } from '../environment';
import { LanguageService } from '../language/language.service';
import { PreferencesService } from './preferences.service';
import { SessionStore } from '../session/session.store';

describe('PreferencesService', () => {
  const url = `${environment.API_URL}/persons/setPreferences`;

  it("tells the server each language of a signed-in person, with that person's choices only", () => {
    TestBed.configureTestingModule({
      providers: [provideMemoryStore(), provideHttpClient(), provideHttpClientTesting()],
    });
    const server = TestBed.inject(HttpTestingController);
    const session = TestBed.inject(SessionStore);
    const language = TestBed.inject(LanguageService);
    const preferences = TestBed.inject(PreferencesService);
    const sent = () => server.expectOne(url).request.body as Record<string, unknown>;
    const notifications = { sms: false, email: true };

    language.setCurrentLang({ localeCode: 'ar', rtl: 'true' });
    server.expectNone(url);
    session.setUserData({ personId: 'P1' }, {}, false);
    preferences.setUserPreferences({ status: 'SUCCESS', data: { notifications } });
    expect(sent()).toMatchObject({
      personId: 'P1',
      isBackgroundProcess: true,
      preferences: { notifications: { ...notifications, userLocale: 'ar' } },
    });

    session.setLoggedIn(false);
    session.clearData();
    session.setUserData({ personId: 'P2' }, {}, false);
    language.setCurrentLang({ localeCode: 'en', rtl: 'false' });
    const second = sent();
    expect(second['personId']).toBe('P2');
    expect(JSON.parse(JSON.stringify(second['preferences']))['notifications']).not.toHaveProperty('sms');
  });
});
