export const DEMO_ACCOUNT = { countryCode: '966', mobile: '501234567', pin: '1234' };
