import type { SignInPayload, UserSession } from '../../core/session/session.types';
import type { SignInReply } from './auth.types';

/** The session in a reply of the external provider. */
export function externalRecord({ payload, ssocredentials, userInfo }: SignInReply): UserSession {
  return { ...payload!, ssocredentials, SsoUerInfo: userInfo };
}

/** The session reads its number from the request; one that named none gets it from the reply. */
export function completedRequest(request: SignInPayload, { payload }: SignInReply): SignInPayload {
  const restriction = request.directiveRestrictionForDocRecService ?? payload?.['directiveRestrictionForDocRecService'];
  return {
    ...request,
    ...(!request.mobile && payload && { mobile: payload.mobile, countryCode: payload.countryCode }),
    ...(Array.isArray(restriction) && { directiveRestrictionForDocRecService: restriction }),
  };
}
