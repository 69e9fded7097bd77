import { Injectable, inject } from '@angular/core';
import { CrashContext } from '../crash/crash-context';
import { environment } from '../environment';
import { LanguageService } from '../language/language.service';
import { MoneyService } from '../language/money.service';
import { PermissionService } from '../permissions/permission.service';
import { MapsScript } from '../platform/maps-script';
import { MonitoringPort } from '../platform/monitoring';
import type { AppConfiguration, HomecareConfig, LanguageObject } from '../settings/configuration.types';
import { ProviderSettings } from '../settings/provider-settings';
import { TimeZones } from '../settings/time-zones';

type Fields = Record<string, unknown>;

/** Turns the downloaded configuration into the app's settings, once per start and before any page reads them. */
@Injectable({ providedIn: 'root' })
export class MasterConfiguration {
  private readonly permission = inject(PermissionService);
  private readonly settings = inject(ProviderSettings);
  private readonly language = inject(LanguageService);
  private readonly money = inject(MoneyService);
  private readonly timeZones = inject(TimeZones);
  private readonly crashContext = inject(CrashContext);
  private readonly maps = inject(MapsScript);
  private readonly monitoring = inject(MonitoringPort);

  /** A record that the configuration lacks leaves its settings as they are. */
  setMasterConfigurations(config: AppConfiguration | null | undefined): void {
    if (!config) return;
    const { identityRules, profile } = config;
    // A server may also write null for a record that it lacks.
    const features = config.features ?? {};
    const ziVidSettings = config.ziVidSettings ?? {};
    const languages = config.languages ?? [];

    this.money.setCurrency(config.currency);
    this.settings.setAppId(config.entityId);
    this.settings.setProfiles(profile);
    this.applyIntegration(config);
    this.permission.updateZiVidPermissions(ziVidSettings);
    this.permission.updateZiVidFeatures(features);
    this.language.setLanguages(languages, !!this.permission.canViewOption('ENABLECONFIGBASEDDEFAULTLANG'));

    if (features.paymentGateway) {
      this.settings.setPaymentUrl(features.paymentGateway.paymentGatewayUrl);
      this.settings.setPaymentGateway(features.paymentGateway.enabled);
    }
    this.settings.setPayableServices(features.payableServices ?? {});
    if (profile?.googleMapApiKey) this.setGoogleApiKey(profile.googleMapApiKey);

    const registrationFacility = identityRules?.newRegistration?.defaultFacilityForRegistration;
    if (registrationFacility) this.settings.setDefaultFacilityForRegistration(String(registrationFacility));
    if (config.homecare) this.settings.setHomecareConfig(readHomecare(config.homecare));
    this.language.setNumeralFormat(readNumeralFormats(languages));
    this.settings.setDeleteAccountJson(config.deleteHisAccount);
    if (ziVidSettings['enableMonitoring'] === 'Y') {
      this.monitoring.start({ ...(ziVidSettings['monitoring'] as Fields), version: environment.PRODUCTVERSION });
    }
    if (identityRules) this.settings.setIdentiyRules(identityRules);
  }

  /** Without the library, maps and place search stay off until they are used, which tries again. */
  setGoogleApiKey(key: string): void {
    this.settings.setMapApiKey(key);
    this.maps.load(key).catch(() => undefined);
  }

  private applyIntegration({ integrationSettings }: AppConfiguration): void {
    if (!integrationSettings) return;
    this.money.setRounding(integrationSettings.roundOrTruncate, integrationSettings.roundOfDecimals);
    if (integrationSettings.defaultTimezone) this.timeZones.setDefaultTimezone(integrationSettings.defaultTimezone);
    const unreported = integrationSettings['unreportedErrors'];
    if (Array.isArray(unreported)) this.crashContext.setReportSkipList(unreported as string[]);
  }
}

function readHomecare(homecare: Fields): HomecareConfig {
  const record = (key: string) => (homecare[key] as Fields | undefined) ?? {};
  const services = (homecare['services'] as Fields[] | undefined) ?? [];
  return {
    availableServices: services.map((service, index) => ({ ...service, _id: index, options: [] })),
    location: { ...record('location'), options: [], enable: true },
    call_option: { ...record('call_option'), options: [], enable: true },
    home: record('home'),
    aboutHomeCare: record('aboutHomeCare') as HomecareConfig['aboutHomeCare'],
    homeCareSlides: record('homeCareSlides') as HomecareConfig['homeCareSlides'],
  };
}

function readNumeralFormats(languages: LanguageObject[]) {
  return Object.fromEntries(
    languages.map(({ localeCode, otherOptions }) => [
      localeCode,
      { format: otherOptions?.numberFormat || localeCode, currencyoptions: otherOptions?.currencyOptions },
    ]),
  );
}
