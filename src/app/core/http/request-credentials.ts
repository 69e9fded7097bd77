export interface CredentialRequest {
  url: string;
  /** Carries the user-token mark. */
  marked: boolean;
  /** The caller's own `Authorization` header. */
  authorization: string | null;
}

export interface HeldCredentials {
  userToken: string | null;
  repoToken: string | null;
  /** Access token of the external identity provider. */
  ssoToken: string | null;
  entityToken: string;
  personId: string | null;
}

/** The headers that identify app and person to either back end. Address tests are case-sensitive. */
export function credentialHeaders(request: CredentialRequest, held: HeldCredentials): Record<string, string> {
  return {
    ...tokenHeaders(request, held),
    'vx-source': 'ZIVID',
    ...(held.personId && { 'vx-user-id': held.personId }),
  };
}

function tokenHeaders(request: CredentialRequest, held: HeldCredentials): Record<string, string> {
  const { url } = request;
  const { token, alternative } = chooseToken(request, held);
  const external = url.includes('externalAuth') && !url.includes('/externalAuth/signin');
  const entity = { 'vxApp-Token': held.entityToken };
  if (token) {
    const headers = { Authorization: `BEARER ${token}` };
    if (url.includes('getchargeforappt') || url.includes('/r/api')) return headers;
    return external ? { ...headers, ...entity, 'access-token': held.ssoToken ?? '' } : { ...headers, ...entity };
  }
  if (alternative && external) return { 'access-token': alternative };
  return url.includes('getavailability') ? {} : entity;
}

interface TokenChoice {
  token?: string | null;
  /** Sent alone, for want of a token. */
  alternative?: string | null;
}

function chooseToken({ url, marked, authorization }: CredentialRequest, held: HeldCredentials): TokenChoice {
  if (marked) return { token: held.userToken };
  if (url.includes('download')) return { token: authorization };
  if (url.includes('getavailability')) return {};
  if (url.includes('externalAuth') && held.ssoToken) return { token: held.userToken, alternative: held.ssoToken };
  return { token: held.repoToken };
}

/** Whether an address lies under one of the bases; a look-alike host or a path beside the base doesn't. */
export function isUnder(url: string, bases: (string | null | undefined)[], origin: string): boolean {
  const address = parse(url, origin);
  return (
    !!address &&
    bases.some((text) => {
      const base = text ? parse(text, origin) : null;
      const path = base?.pathname.replace(/\/+$/, '') + '/';
      return base?.origin === address.origin && address.pathname.startsWith(path);
    })
  );
}

function parse(url: string, origin: string): URL | null {
  try {
    return new URL(url, origin);
  } catch {
    return null;
  }
}
