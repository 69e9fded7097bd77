/** The account that `npm start` and the sign-in page of the sandbox build tell people to use. */
export const DEMO_ACCOUNT = { countryCode: '966', mobile: '500000001', pin: '1234' };
