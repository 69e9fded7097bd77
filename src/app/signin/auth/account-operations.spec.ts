import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, type Observable } from 'rxjs';
import { provideMemoryStore } from '../../../testing/memory-store';
import { UNFRIENDLY } from '../../../testing/unfriendly';
import { CREDENTIAL_MARK } from '../../core/http/user-token-mark';
import { SavedLoginStore } from '../../core/session/saved-login.store';
import { SessionStore } from '../../core/session/session.store';
import { AccountChangesService } from './account-changes.service';
import { PlatformAccountService } from './platform-account.service';
import { SignUpService } from './sign-up.service';
import { getErrorMessage } from './auth-error';

const NUMBER = { countryCode: '966', mobile: '500000009' };
const SESSION = { status: 'SUCCESS', personId: 'P1', name: 'Nora', credentials: { token: 'user' } };
const REFUSAL = { error: { message: 'Refused' } };
const NEWCOMER = { ...NUMBER, otp: '123456', user: { firstName: 'Lina', lastName: '', email: 'l@x.sa', pin: '4321' } };

let session: SessionStore;
let signUp: SignUpService;
let changes: AccountChangesService;

/** The request of an operation, and what the answer makes of it. */
async function answer(operation: Observable<unknown>, reply: object, status = 200) {
  const outcome = firstValueFrom(operation).catch((error: unknown) => ({ failed: getErrorMessage(error) }));
  const sent = TestBed.inject(HttpTestingController).expectOne(() => true);
  sent.flush(reply, { status, statusText: 'Answer' });
  return { request: sent.request, outcome: await outcome };
}

describe('operations on an account', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideMemoryStore(), provideHttpClient(), provideHttpClientTesting()],
    });
    session = TestBed.inject(SessionStore);
    signUp = TestBed.inject(SignUpService);
    changes = TestBed.inject(AccountChangesService);
  });

  it.each([
    ['/security/precheck', 'URL', 'Refused', () => signUp.preCheck('966', '5')],
    ['/security/validateOTP', 'USER', 'Refused', () => signUp.validateOtp(NEWCOMER)],
    ['/security/checkPatientStatus', 'URL', 'Refused', () => signUp.checkInvite({ mobilenumber: '5' })],
    ['/security/signup', 'URL', 'Refused', () => signUp.signUp(NEWCOMER)],
    ['/persons/updateProfile', 'USER', 'Refused', () => changes.updatePersonDetails('Lina', 'l@x.sa')],
    ['/security/changeloginid', 'USER', 'Refused', () => changes.changeLoginId('966', '5', '123456')],
    ['/persons/changepin', 'USER', 'Refused', () => changes.changePin({ ...NUMBER, oldPin: '1', newPin: '2' })],
    ['api/security/scanQr', 'URL', 'Refused', () => changes.scanQrToLogin({ ...NUMBER, key: 'K' })],
  ])('%s goes with the credentials of %s, and a refusal changes nothing', async (path, mark, text, operation) => {
    session.setUserData({ ...SESSION }, { mobile: '500000001', pin: '1234' }, false);
    const { request, outcome } = await answer(operation(), REFUSAL, 400);
    expect([request.url.endsWith(path), request.context.get(CREDENTIAL_MARK)]).toEqual([true, mark]);
    expect(outcome).toEqual({ failed: text });
    expect(session.getPersonName()).toBe('Nora');
    expect(await savedLogin()).toMatchObject({ mobile: '500000001', pin: '1234' });
  });

  it.each(UNFRIENDLY)('after $name the account is what it was', async ({ give, end }) => {
    session.setUserData({ ...SESSION }, { mobile: '500000001', pin: '1234' }, false);
    for (const [path, step] of Object.entries<Observable<unknown>>({
      signup: signUp.signUp(NEWCOMER),
      updateProfile: changes.updatePersonDetails('Lina', 'l@x.sa'),
      changeloginid: changes.changeLoginId('966', '5', '123456'),
      changepin: changes.changePin({ ...NUMBER, oldPin: '1234', newPin: '2' }),
    })) {
      const outcome = firstValueFrom(step).catch((failure: unknown) => failure);
      await give(path);
      expect(await outcome, path).toMatchObject({ end });
    }
    expect(session.getPersonName()).toBe('Nora');
    expect(await savedLogin()).toMatchObject({ mobile: '500000001', pin: '1234' });
  });

  it('a sign-up signs in, also at the next start', async () => {
    const { request } = await answer(signUp.signUp(NEWCOMER), { ...SESSION });
    expect(request.body).toMatchObject({ ...NUMBER, otp: '123456', personName: 'Lina', email: 'l@x.sa' });
    expect(session.getStorage('USER_TOKEN')).toBe('user');
    expect(await savedLogin()).toMatchObject({ ...NUMBER, pin: '4321' });
  });

  it('a sign-up answered without credentials signs nobody in', async () => {
    const { outcome } = await answer(signUp.signUp(NEWCOMER), { status: 'ERROR', ...REFUSAL });
    expect([outcome, session.getIsLoggedIn()]).toEqual([{ failed: 'Refused' }, false]);
  });

  it('takes the user token that comes with a new PIN', async () => {
    session.setUserData({ ...SESSION }, { mobile: '500000001', pin: '1234' }, false);
    await answer(changes.changePin({ ...NUMBER, oldPin: '1234', newPin: '9876' }), {
      status: 'SUCCESS',
      data: { token: 'new' },
    });
    expect(session.getStorage('USER_TOKEN')).toBe('new');
  });

  it('leaves no login on the device when the answer to a change comes after sign-out', async () => {
    session.setUserData({ ...SESSION }, { mobile: '500000001', pin: '1234' }, false);
    changes.changePin({ ...NUMBER, oldPin: '1234', newPin: '9876' }).subscribe();
    changes.changeLoginId('971', '501234567', '123456').subscribe();
    session.clearData();
    const open = TestBed.inject(HttpTestingController).match(({ method }) => method === 'POST');
    expect(open.map(({ cancelled }) => cancelled)).toEqual([true, true]);
  });

  it.each([
    [{ status: 'NOT_FOUND' }, { status: 'NOT_FOUND' }],
    [{ registered: true }, { registered: true }],
    [{ status: 'FAILURE', ...REFUSAL }, { failed: 'Refused' }],
    [{}, { failed: '' }],
  ])('a number check answered %j gives %j', async (reply, outcome) => {
    expect((await answer(signUp.preCheck('966', '5'), reply)).outcome).toEqual(outcome);
  });

  it.each([
    [{ status: 'PENDING' }, { status: 'PENDING' }],
    [{ status: 'FAILURE', ...REFUSAL }, { failed: 'Refused' }],
    [{ status: 'FAILURE', err: { message: 'Refused' } }, { failed: '' }],
    [{ status: 'FAILURE', message: 'Refused' }, { failed: '' }],
    [{}, { failed: '' }],
  ])('the request for a code answered %j gives %j', async (reply, outcome) => {
    expect((await answer(TestBed.inject(PlatformAccountService).sendOTP('966', '5'), reply)).outcome).toEqual(outcome);
  });

  it('a new name, number and PIN reach the session and the saved login', async () => {
    session.setUserData({ ...SESSION }, { mobile: '500000001', pin: '1234' }, false);
    const done = { status: 'SUCCESS' };
    await answer(changes.updatePersonDetails('Lina', 'l@x.sa'), done);
    await answer(changes.changeLoginId('971', '501234567', '123456'), done);
    await answer(changes.changePin({ ...NUMBER, oldPin: '1234', newPin: '9876' }), done);
    expect([session.getPersonName(), session.getPersonEmail()]).toEqual(['Lina', 'l@x.sa']);
    expect(await savedLogin()).toMatchObject({ countryCode: '971', mobile: '501234567', pin: '9876' });
  });
});

const savedLogin = () => firstValueFrom(TestBed.inject(SavedLoginStore).getPreLoginDetails());
