import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { provideMemoryStore } from '../../../testing/memory-store';
import { CREDENTIAL_MARK } from '../http/user-token-mark';
import { MasterDataState } from '../master/master-data.state';
import { PermissionService } from '../permissions/permission.service';
import { SessionStore } from '../session/session.store';
import { ProviderSettings } from '../settings/provider-settings';
import { DomainCodesService } from './domain-codes.service';
import { ExpressClinicsService } from './express-clinics.service';
import { SavedCardsService } from './saved-cards.service';
import { TemplatesService } from './templates.service';
import { VideosService } from './videos.service';

describe('requests that pages share', () => {
  let http: HttpTestingController;
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideMemoryStore(), provideHttpClient(), provideHttpClientTesting()],
    });
    http = TestBed.inject(HttpTestingController);
    const session = TestBed.inject(SessionStore);
    session.setUserData({ personId: 'P' }, { pin: '1234' }, false);
    session.setRepoUrl('https://records.example/r/');
  });
  afterEach(() => http.verify());

  const express = () => TestBed.inject(ExpressClinicsService);
  const cards = () => TestBed.inject(SavedCardsService);
  const templates = () => TestBed.inject(TemplatesService);
  const videos = () => TestBed.inject(VideosService);
  const PERSON = { personId: 'P', isBackgroundProcess: true };
  const IN_ENGLISH = { id: 1, localeCode: 'en' };

  function follow(stream: Observable<unknown>) {
    const seen: unknown[] = [];
    stream.subscribe({ next: (value) => seen.push(value), error: () => seen.push('failed') });
    return seen;
  }

  it.each<[string, () => Observable<unknown>, unknown, unknown[]]>([
    [
      '/content/getTemplate',
      () => templates().getTemplate('FEEDBACK'),
      { encounterId: '', patientId: '', templateType: 'FEEDBACK', patientClass: '' },
      [],
    ],
    ['/persons/getClinicInfo', () => express().getExpressClinicsServices({ id: 1 }), IN_ENGLISH, []],
    ['/r/api/schedules/getavailability', () => express().getExpressClinicsSlots({ id: 1 }), IN_ENGLISH, []],
    ['/r/api/schedules/getchargeforequip', () => express().getExpressClinicpayCharge({ id: 1 }), IN_ENGLISH, []],
    ['/payments/getSavedCards', () => cards().getSavedCards(), PERSON, ['failed']],
    ['/content/updateVideoSeenCount', () => videos().updateSeenStatusOnVideo({ id: 1 }), { id: 1 }, ['failed']],
    ['/content/updateApptCountonVideo', () => videos().updateAppointmentCount({ id: 1 }), { id: 1 }, ['failed']],
  ])('%s', (path, send, body, onFailure) => {
    const answered = follow(send());
    const request = http.expectOne(({ url }) => url.endsWith(path));
    expect(request.request.body).toEqual(body);
    expect(request.request.context.get(CREDENTIAL_MARK)).toBe(path.startsWith('/r/') ? 'URL' : 'USER');
    request.flush({ status: 'SUCCESS', data: { x: 1 } });
    expect(answered).toEqual([{ x: 1 }]);

    const refused = follow(send());
    http.expectOne(({ url }) => url.endsWith(path)).flush(null, { status: 500, statusText: 'Error' });
    expect(refused).toEqual(onFailure);
  });

  it('gives express clinics with what the reply tells beside them', () => {
    const seen = follow(express().getExpressClinics({}));
    http
      .expectOne(({ url }) => url.endsWith('/persons/listClinics'))
      .flush({ status: 'SUCCESS', data: [1], additionalInfo: { total: 9 } });
    expect(seen).toEqual([{ data: [1], additionalInfo: { total: 9 } }]);
  });

  it.each([
    [[1], [[1]]],
    [{}, []],
  ])('reads what clinics offer from the data %j as %j', (data, read) => {
    const seen = follow(express().getAdditionalServices(null, true));
    const request = http.expectOne(({ url }) => url.endsWith('/content/getAdditionalService'));
    request.flush({ status: 'SUCCESS', data });
    expect([request.request.body, seen]).toEqual([{ facilityId: null, isBackgroundProcess: true }, read]);
  });

  it.each([
    [[1], [[1]]],
    [{ status: 'SUCCESS', data: [1] }, [[1]]],
    [{ x: 1 }, ['failed']],
  ])('reads domain codes of %j', (reply, read) => {
    const seen = follow(TestBed.inject(DomainCodesService).getMasterLinkedData('D', '', '10'));
    const request = http.expectOne(({ url }) => url.endsWith('/catalogs/getDomainCodes'));
    request.flush(reply);
    expect([request.request.body, seen]).toEqual([{ domain: 'D', facilityId: '10' }, read]);
  });

  it.each([
    ['', {}, undefined, []],
    ['30', {}, undefined, ['30', '40']],
    ['10', {}, '10', ['30']],
    ['30', { groupPatientsByFacility: 'Y' }, '10', ['30']],
  ])('records a form for facility "%s"', (expected, ziVidSettings, configured, own) => {
    TestBed.inject(PermissionService).updateZiVidPermissions(ziVidSettings);
    if (configured) TestBed.inject(ProviderSettings).setDefaultFacilityForRegistration(configured);
    TestBed.inject(MasterDataState).resourceMaster = own.map((facilityId) => ({ facilityId }));
    follow(templates().recordTemplate({ templateType: 'FEEDBACK' }));
    expect(http.expectOne(({ url }) => url.endsWith('/content/recordTemplate')).request.body).toEqual({
      templateType: 'FEEDBACK',
      personId: 'P',
      facilityId: expected,
    });
  });
});
