import { ONE_TIME_CODE } from './data/accounts.ts';
import { DEMO_ACCOUNT, DEMO_PASSWORD, WEAK_PASSWORD } from './data/demo-account.ts';

/** What `npm start` prints below the address: a caption and a text for each line. */
export function welcome(isExternal: boolean): [string, string][] {
  const { countryCode, mobile, pin } = DEMO_ACCOUNT;
  const lines: [string, string][] = [
    ['Demo account:', `+${countryCode} ${mobile}`],
    ['Password:', isExternal ? DEMO_PASSWORD : pin],
    ['OTP:', ONE_TIME_CODE],
    ['', ''],
  ];
  if (!isExternal)
    return [...lines, ['Also:', 'npm start -- --external   (sign-in through the external identity provider)']];
  return [
    ...lines,
    [mobile, `has given no loyalty consent; as administrator (five taps on the logo): password ${pin}`],
    ['500000002', `password ${DEMO_PASSWORD}; a new device needs the e-mail address fahad@example.com`],
    ['500000003', 'no account yet; one hospital patient to link after the sign-up'],
    ['500000006', 'closed account'],
    ['500000007', `weak password ${WEAK_PASSWORD}; to reset it: lina@example.com`],
    ['500000008', 'no account yet; two hospital patients'],
  ];
}
