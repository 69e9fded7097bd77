import { Injectable, inject } from '@angular/core';
import type { DashboardConfig } from '../settings/config.types';
import { LanguageService } from '../language/language.service';
import { MoneyService } from '../language/money.service';
import { SessionStore } from '../session/session.store';
import type { AppConfiguration } from '../settings/configuration.types';
import { DashboardConfigService } from '../settings/dashboard-config.service';
import { ProviderSettings } from '../settings/provider-settings';
import { TimeZones } from '../settings/time-zones';
import { groupData } from '../util/groups';
import { MasterConfiguration } from './master-configuration';
import { MasterDataState, type DirectiveGroupName } from './master-data.state';
import type {
  Directive,
  Facility,
  FacilityProfile,
  FacilityServices,
  LocaleLabels,
  MaintenanceWindow,
  MasterCodeList,
  MasterDataEntry,
  PractitionerProfile,
  QuickActionConfig,
} from './master.types';
import { PackageCatalogue } from './package-catalogue';

/** The server's directive groups that the app reads, with the names they have here. */
const DIRECTIVE_GROUPS: Record<string, DirectiveGroupName> = {
  ECONSULT: 'ECONSULT',
  HOSPSERV: 'HEALTHPACKAGES',
  FAQ: 'FAQ',
  FEEDBACK: 'FEEDBACK',
  INSURANCE_TC: 'TERMSCONDITIONS',
  GUIDELINES: 'GUIDELINES',
  VIDEOCONSULTTC: 'VIDCONSTC',
};

type Body = Record<string, unknown>;

/** Hands each type of master data to the room that answers for it. */
@Injectable({ providedIn: 'root' })
export class MasterDistribution {
  private readonly state = inject(MasterDataState);
  private readonly configuration = inject(MasterConfiguration);
  private readonly catalogue = inject(PackageCatalogue);
  private readonly settings = inject(ProviderSettings);
  private readonly dashboard = inject(DashboardConfigService);
  private readonly language = inject(LanguageService);
  private readonly money = inject(MoneyService);
  private readonly session = inject(SessionStore);
  private readonly timeZones = inject(TimeZones);

  private readonly byType: Record<string, (body: Body) => void> = {
    configuration: (body) => this.configuration.setMasterConfigurations(body as AppConfiguration),
    masters: (body) => (this.state.masters = listOf<MasterCodeList>(body['list'])),
    facilities: (body) => {
      this.state.facilities = listOf<Facility>(body['facilities']);
      this.timeZones.setFacilitiesTimezone(this.state.facilities);
    },
    facilityServices: (body) => (this.state.facilityServices = listOf<FacilityServices>(body['facilities'])),
    practitionerProfiles: (body) =>
      (this.state.practitionerProfiles = body['profiles'] as PractitionerProfile[] | undefined),
    facilityProfiles: (body) => (this.state.facilityProfiles = body['profiles'] as FacilityProfile[] | undefined),
    directives: (body) => this.setDirectives(listOf<Directive>(body['userDefined'])),
    labels: (body) => this.setLabels(listOf<LocaleLabels>(body['localization'])),
    dashboard: (body) => this.dashboard.setDashboardConfig(body as DashboardConfig),
    quickactionconfig: (body) => this.dashboard.setQuickActionOptions(body as unknown as QuickActionConfig),
    maintenance: (body) => (this.state.maintenanceData = body as unknown as MaintenanceWindow),
    fbcredentials: (body) => this.setRepoUrl(body['repoUrl'] as string | undefined),
  };

  distribute(list: MasterDataEntry[]): void {
    for (const { header, body } of list) {
      this.state.masterData[header.type] = body ?? {};
      this.byType[header.type]?.(body ?? {});
    }
    const codesOf = (domain: string) => this.state.getMasterCodeList(domain);
    const relationships = codesOf('RELATIONSHIP_TYPE');
    if (relationships) this.settings.setRelationship(relationships);
    const normalcy = codesOf('NORMALIND');
    if (normalcy) this.settings.setNormalcyInd(normalcy);
    const packages = codesOf('PACKAGESPECIALITY');
    if (packages) this.settings.setPackageClassification(packages);
  }

  private setDirectives(userDefined: Directive[]): void {
    this.state.directiveGroup = {};
    for (const group of groupData(userDefined, (directive) => directive.directiveGroup)) {
      const name = DIRECTIVE_GROUPS[group[0].directiveGroup ?? ''];
      if (name) this.state.directiveGroup[name] = group;
    }
    this.catalogue.mapPackageDirectives({ userDefined });
  }

  private setLabels(tables: LocaleLabels[]): void {
    this.state.langLabels = tables;
    this.language.setLangLables(tables);
    this.money.setCurrencyLocale(
      tables.flatMap(({ locale, labels }) => {
        const text = locale && labels?.['CURRENCY'];
        return text ? [{ locale, text }] : [];
      }),
    );
  }

  /** The address that came with a sign-in is the better one. */
  private setRepoUrl(url: string | undefined): void {
    if (url && !this.session.getIsLoggedIn()) this.session.setRepoUrl(url);
  }
}

function listOf<T>(value: unknown): T[] {
  return Array.isArray(value) ? (value as T[]) : [];
}
