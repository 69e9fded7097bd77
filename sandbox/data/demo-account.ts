/** The account that `npm start` and the sign-in page of the sandbox build tell people to use. */
export const DEMO_ACCOUNT = { countryCode: '966', mobile: '500000001', pin: '1234' };

/** At the external identity provider: the password of the demo's accounts, and the one that has to be replaced. */
export const DEMO_PASSWORD = 'Passw0rd1';
export const WEAK_PASSWORD = 'abc1234';
