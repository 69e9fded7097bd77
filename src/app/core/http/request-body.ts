import type { RequestFlags } from './api-response.types';

type Body = Record<string, unknown>;

/** The flags that steer loader and notices, of a list from its first element. */
export function readFlags(body: unknown): RequestFlags {
  const holder: unknown = Array.isArray(body) ? body[0] : body;
  return isRecord(holder) ? (holder as RequestFlags) : {};
}

/** Credentials that an external sign-in put into the body go into headers instead. */
export function takeCredentials(body: unknown): { body: unknown; headers: Record<string, string> } {
  if (!isRecord(body) || !body['additionalHeaders']) return { body, headers: {} };
  const { additionalHeaders, ...rest } = body;
  const { access_token, user_token } = additionalHeaders as { access_token?: string; user_token?: string };
  return {
    body: rest,
    headers: {
      ...(access_token && { 'access-token': access_token }),
      ...(user_token && { Authorization: `BEARER ${user_token}` }),
    },
  };
}

/** Every element of a list gets the language; a record only when it names none. */
export function addLocale(body: unknown, locale: string): unknown {
  if (Array.isArray(body)) return body.map((element) => (isRecord(element) ? { ...element, locale } : element));
  if (!isRecord(body) || !Object.keys(body).length || body['locale']) return body;
  return { ...body, locale };
}

/** Not a form, a file or another body that the browser sends in its own way. */
function isRecord(value: unknown): value is Body {
  return !!value && Object.getPrototypeOf(value) === Object.prototype;
}
