import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { SignInRedirect } from './sign-in-redirect';
import { SessionStore } from '../session/session.store';

/** Sends a guest to the sign-in page. Not by a redirect: that would take over the tab's navigation, which leaves no way back. */
export const LoggedInGuard: CanActivateFn = () => {
  if (inject(SessionStore).getIsLoggedIn()) return true;
  void inject(SignInRedirect).open();
  return false;
};
