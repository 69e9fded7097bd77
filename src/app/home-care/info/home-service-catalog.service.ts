import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';

import { expects } from '../../core/http/expects';
import { PlatformApi } from '../../core/http/platform-api';
import { Facilities } from '../../core/master/facilities';
import { SessionStore } from '../../core/session/session.store';
import type { HomecareConfig } from '../../core/settings/configuration.types';
import { MasterTranslatePipe } from '../../core/translate/master-translate.pipe';
import { groupNumbersFirst } from '../../core/util/groups';

export type ConfiguredService = HomecareConfig['availableServices'][number];

export interface HomeServiceOption {
  title: string;
  subtitle?: string;
  cost?: number | string;
  img?: string;
}

export interface HomeServiceOptionGroup {
  group?: string;
  list: HomeServiceOption[];
}

/** What the list page shows. */
export interface HomeServiceListing {
  /** "location", or the type of the service. */
  action: string;
  options: HomeServiceOptionGroup[];
  parent?: ConfiguredService;
  call_option?: HomecareConfig['call_option'];
}

/** An option with what it is grouped by. */
type Grouped = HomeServiceOption & { code?: string; heading?: string };
type Row = Partial<Record<string, string>>;

const NO_PORTRAIT = './assets/icon/dummy_pract.svg';

/** What home care offers, and where, for people who only want to know. */
@Injectable({ providedIn: 'root' })
export class HomeServiceCatalogService {
  private readonly api = inject(PlatformApi);
  private readonly session = inject(SessionStore);
  private readonly facilities = inject(Facilities);
  private readonly names = inject(MasterTranslatePipe);

  getLocationDetails(): Observable<HomeServiceOptionGroup[]> {
    const facilities = this.facilities.getAllFacilities().map(({ facilityId }) => facilityId);
    return this.ask('getHCAvailableLocation', { facilities }, (row) => ({
      title: row['townDesc'] ?? '',
      code: row['areaCode'],
      heading: row['areaDesc'],
    }));
  }

  getServiceDetails({ type, careservicecode: careServiceCode, config }: ConfiguredService) {
    const body = { careServiceCode, config };
    return type === 'doctor'
      ? this.ask('getHomeCareInfo', body, (row) => this.mapDocData(row))
      : this.ask('getHCLabServiceAndCharge', body, mapCareServiceData);
  }

  /** Without a list it fails, since there is no page to open. */
  private ask(operation: string, body: object, read: (row: Row) => Grouped): Observable<HomeServiceOptionGroup[]> {
    return this.api
      .ask(`/persons/${operation}`, { personId: this.session.getPersonId(), ...body }, expects.list<Row>())
      .pipe(map((rows) => groupOptions(rows.map(read))));
  }

  private mapDocData(row: Row): Grouped {
    return {
      title: row['practName'] || this.names.transform(row['practitionerId'], 'PRACTNAME'),
      subtitle: row['practitionerDesignation'] || row['specialityDesc'],
      cost: row['patientPayable'],
      img: row['imgUrl'] || NO_PORTRAIT,
      code: row['specialityCode'],
      heading: row['specialityDesc'],
    };
  }
}

function mapCareServiceData(row: Row): Grouped {
  return {
    title: row['serviceName'] || row['code'] || '',
    // A share of 0 says nothing about the price.
    cost: Number(row['patientPayable']) ? row['patientPayable'] : row['charge'],
    code: row['serviceGroupCode'],
    heading: row['serviceGroupName'],
  };
}

function groupOptions(options: Grouped[]): HomeServiceOptionGroup[] {
  return groupNumbersFirst(options, ({ code }) => code).map((list) => ({ group: list[0].heading, list }));
}
