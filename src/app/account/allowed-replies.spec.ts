import { TestBed } from '@angular/core/testing';
import { firstValueFrom, type Observable } from 'rxjs';

import { server } from '../../testing/server';
import { signedIn } from '../../testing/signed-in';
import { ClinicServiceApiService } from '../clinic-services/data/clinic-service-api.service';
import { Devices } from '../core/device/devices';
import { PreferencesService } from '../core/requests/preferences.service';
import { SavedCardsService } from '../core/requests/saved-cards.service';
import { LinkService } from '../family/data/link.service';
import { ContentApiService } from '../forms/data/content-api.service';
import { DocumentsService } from '../records/data/documents.service';
import type { UploadedDocument } from '../records/data/records.types';
import { AccountChangesService } from '../signin/auth/account-changes.service';
import { PlatformAccountService } from '../signin/auth/platform-account.service';
import { MyAlertService } from '../support/data/my-alert.service';
import { ServiceRequestListService } from '../support/requests/service-request-list.service';

const use = TestBed.inject.bind(TestBed);

it.each<[path: string, ask: () => Observable<unknown>, nothing: unknown]>([
  ['/listDevices', () => use(Devices).listDevices(), []],
  ['/getPreferences', () => use(PreferencesService).getPreferences(), { status: 'SUCCESS', data: {} }],
  ['/getSavedCards', () => use(SavedCardsService).getSavedCards(), {}],
  ['/getAlerts', () => use(MyAlertService).getAlerts(), { alerts: [], events: [] }],
  ['/services/list', () => use(ServiceRequestListService).getServiceReqList(), []],
  [
    '/getVisitsBySpeciality',
    () => use(ClinicServiceApiService).getErVisits({ patientsIds: '1', specialityCode: 'EMRS' }),
    [],
  ],
])('%s without data means that there is nothing; a text in its place is a failure', async (path, ask, nothing) => {
  signedIn();
  const answered = firstValueFrom(ask());
  await server.answerWhole(path, { status: 'SUCCESS' });
  expect(await answered).toEqual(nothing);

  const failed = firstValueFrom(ask()).catch(() => 'failed');
  await server.answer(path, 'nothing');
  expect(await failed).toBe('failed');
});

it.each<[path: string, step: () => Observable<unknown>]>([
  ['/updateProfile', () => use(AccountChangesService).updatePersonDetails('Lina', 'l@x.sa')],
  ['/changeloginid', () => use(AccountChangesService).changeLoginId('966', '500000009', '123456')],
  ['/scanQr', () => use(AccountChangesService).scanQrToLogin({ key: 'K', mobile: '5', countryCode: '966' })],
  ['/sendOtp', () => use(PlatformAccountService).sendOTP('966', '500000009')],
  ['/setPreferences', () => use(PreferencesService).setPreferences({})],
  ['/removeDevices', () => use(Devices).removeDevices('D')],
  ['/deleteSavedCards', () => use(SavedCardsService).confirmDelete({})],
  ['/services/enquiry', () => use(ContentApiService).sendEnquiry({ mcontent: { enquiry: 'Open?' } })],
  ['/persons/link', () => use(LinkService).updateRelation({ uhid: 'U', personid: 'P' }, { code: 'SON' })],
  ['/persons/removereport', () => use(DocumentsService).deleteUploadedReport({ docId: 'D' } as UploadedDocument)],
  ['/persons/updatereport', () => use(DocumentsService).initDocEdit([])],
  ['/services/dismissRequest', () => use(ServiceRequestListService).dismissRequest({ reqId: 'R' } as never)],
])('%s is done also without a status, but not with an error', async (path, step) => {
  signedIn();
  const done = firstValueFrom(step()).then(() => 'done');
  await server.answerWhole(path, { received: true });
  expect(await done).toBe('done');

  const failed = firstValueFrom(step()).catch(() => 'failed');
  await server.answerWhole(path, { error: { message: 'No' } });
  expect(await failed).toBe('failed');
});
