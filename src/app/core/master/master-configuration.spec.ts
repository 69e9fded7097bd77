import { TestBed } from '@angular/core/testing';
import { provideMemoryStore } from '../../../testing/memory-store';
import { CrashContext } from '../crash/crash-context';
import { LanguageService } from '../language/language.service';
import { MoneyService } from '../language/money.service';
import { PermissionService } from '../permissions/permission.service';
import { MapsScript } from '../platform/maps-script';
import { MonitoringPort } from '../platform/monitoring';
import type { AppConfiguration, LanguageObject } from '../settings/configuration.types';
import { ProviderSettings } from '../settings/provider-settings';
import { MasterConfiguration } from './master-configuration';

const ENGLISH: LanguageObject = { localeCode: 'en', rtl: 'false', otherOptions: { numberFormat: 'en-US' } };
const ARABIC: LanguageObject = { localeCode: 'ar', rtl: 'true' };

describe('MasterConfiguration', () => {
  let settings: ProviderSettings;
  let language: LanguageService;
  const load = vi.fn(() => Promise.reject(new Error('blocked')));
  const monitor = vi.fn();

  function configure(config: AppConfiguration): void {
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStore(),
        { provide: MapsScript, useValue: { load } },
        { provide: MonitoringPort, useValue: { start: monitor } },
      ],
    });
    settings = TestBed.inject(ProviderSettings);
    language = TestBed.inject(LanguageService);
    TestBed.inject(MasterConfiguration).setMasterConfigurations(config);
  }

  it.each([
    ['is empty', {}],
    ['has null for each record', { languages: null, profile: null, identityRules: null, features: null }],
    ['has null for the others too', { integrationSettings: null, ziVidSettings: null, homecare: null }],
  ])('leaves everything at its start when the configuration %s', (_, config) => {
    configure(config as AppConfiguration);
    const money = TestBed.inject(MoneyService);
    expect([money.getCurrency(), money.fixDecimalPlaces(12.3456)]).toEqual(['SAR', 12.34]);
    expect([settings.getPaymentGateway(), settings.getHomecareConfig(), settings.getMapApiKey()]).toEqual([
      false,
      undefined,
      undefined,
    ]);
    // Codes that an absent key turns on are on, so the permissions have been applied.
    expect(TestBed.inject(PermissionService).canViewOption('SHOWAPPLEPAY')).toBe(true);
    expect(load).not.toHaveBeenCalled();
    expect(monitor).not.toHaveBeenCalled();
  });

  it('hands the settings to their rooms', () => {
    configure({
      currency: 'AED',
      languages: [ENGLISH, ARABIC],
      profile: { googleMapApiKey: 'key' },
      identityRules: { newRegistration: { defaultFacilityForRegistration: '10' }, minPasswordLength: 6 },
      integrationSettings: { roundOrTruncate: 'T', roundOfDecimals: 3, unreportedErrors: ['HTTP ERROR'] },
      features: {
        paymentGateway: { paymentGatewayUrl: '/payment/', enabled: true },
        payableServices: { appointments: true },
        externalInterface: true,
      },
      ziVidSettings: { enableMonitoring: 'Y', monitoring: { site: 'x' } },
      deleteHisAccount: { en: '/static/delete/en.html' },
    });
    const money = TestBed.inject(MoneyService);
    expect([money.getCurrency(), money.fixDecimalPlaces(12.3456)]).toEqual(['AED', 12.345]);
    expect(load).toHaveBeenCalledWith('key');
    expect(settings.getMapApiKey()).toBe('key');
    expect([settings.getPaymentUrl(), settings.canPayForService('appointments')]).toEqual(['/payment/', true]);
    expect(settings.getDefaultFacilityForRegistration()).toBe('10');
    expect(settings.getIdentityRules()?.minPasswordLength).toBe(6);
    expect(settings.getDeleteAccountJson()).toEqual({ en: '/static/delete/en.html' });
    expect(TestBed.inject(PermissionService).canViewOption('EXTERNALINTERFACE')).toBe(true);
    expect(TestBed.inject(CrashContext).getReportSkipList()).toEqual(['HTTP ERROR']);
    expect(monitor).toHaveBeenCalledWith({ site: 'x', version: '8.1.19.0' });
    expect(language.getNumeralFormat('format')).toBe('en-US');
    language.setCurrentLang(ARABIC);
    expect(language.getNumeralFormat('format')).toBe('ar');
  });

  it('always enables the place and the call of home care', () => {
    configure({ homecare: { services: [{ code: 'N' }], location: { enable: 'false', title: 'Where' }, other: 1 } });
    expect(settings.getHomecareConfig()).toEqual({
      availableServices: [{ code: 'N', _id: 0, options: [] }],
      location: { title: 'Where', options: [], enable: true },
      call_option: { options: [], enable: true },
      home: {},
      aboutHomeCare: {},
      homeCareSlides: {},
    });
  });

  it.each<[setting: string, expected: string]>([
    ['Y', 'ar'],
    ['N', 'en'],
  ])('its default language comes before the phone’s where the provider wants it: %s', (setting, expected) => {
    const languages = [ENGLISH, { ...ARABIC, isDefault: 'true' }];
    configure({ languages, ziVidSettings: { enableConfigBasedDefaultLang: setting } });
    expect(language.getCurrentLanguage()).toBe(expected);
  });
});
