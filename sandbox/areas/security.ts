import { Refusal, whole, type SandboxApi, type SandboxCall } from '../api.ts';
import { ONE_TIME_CODE, type Account } from '../data/accounts.ts';
import { linkedPatients, repositoryAccess, userToken } from '../wire.ts';
import { knownDevices } from './devices.ts';

/** Sign-in with mobile number and PIN, and what goes with it. */
export function security(api: SandboxApi): void {
  api.publicPlatform('/security/signin', (call) => {
    const account = findAccount(call);
    if (account.closed) throw new Refusal(403, 'USER_NOT_ENABLED', account.closed);
    if (account.pin !== String(call.body.pin)) throw wrongPin();
    if (!deviceIsKnown(call, account)) return whole({ status: 'AUTHORIZE' });

    const { personId, name, emailId, mobile, countryCode } = account;
    return whole({
      status: 'SUCCESS',
      personId,
      name: name[call.language],
      emailId,
      mobile,
      countryCode,
      credentials: { token: userToken(account), repositoryAccess: repositoryAccess(account, call.origin) },
      linkedPatients: linkedPatients(account, call.language),
    });
  });

  // Says the same for every number, so that nobody learns which ones have an account.
  api.publicPlatform('/security/sendOtp', () => null);

  api.publicPlatform('/security/resetpin', (call) => {
    requireCode(call.body.otp);
    findAccount(call).pin = String(call.body.pin);
  });
}

function findAccount({ state, body }: SandboxCall): Account {
  const account = state.accounts.find(
    ({ mobile, countryCode }) => mobile === String(body.mobile) && countryCode === String(body.countryCode),
  );
  if (!account) throw wrongPin();
  return account;
}

/** A device that an account doesn't know yet has to send the code once. */
function deviceIsKnown({ state, body }: SandboxCall, account: Account): boolean {
  const deviceUuid = String(body.device?.uuid ?? body.deviceInfo?.uuid ?? '');
  const known = knownDevices(state).get(deviceUuid);
  if (account.deviceCode && known?.personId !== account.personId) {
    if (!body.otp) return false;
    requireCode(body.otp);
  }
  const signedInAt = new Date().toISOString();
  knownDevices(state).set(deviceUuid, { ...known, ...body.device, deviceUuid, personId: account.personId, signedInAt });
  return true;
}

export function requireCode(code: unknown): void {
  if (String(code) === ONE_TIME_CODE) return;
  throw new Refusal(400, 'INVALID_OTP', {
    en: 'This OTP is not right. Check it and try again.',
    ar: 'رمز التحقق غير صحيح. راجعه وحاول مرة أخرى.',
  });
}

function wrongPin(): Refusal {
  return new Refusal(401, 'INVALID_CREDENTIALS', {
    en: 'The mobile number or the password is not right.',
    ar: 'رقم الجوال أو كلمة المرور غير صحيحة.',
  });
}
