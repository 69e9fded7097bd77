const SECRET_NAME = /token|password|pin$|otp$|secret|authorization|credentials/i;

/** The JSON text of a value as crash reports and analytics may carry it: tokens, PINs and codes are left out. */
export function withoutSecrets(value: unknown): string {
  return JSON.stringify(value, (name, member: unknown) => (name && SECRET_NAME.test(name) ? undefined : member)) ?? '';
}
