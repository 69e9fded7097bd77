/** What the opener of the sign-in page wants done afterwards: a page to be opened, or an action of the home page. */
export interface LoginRedirectState {
  openPage?: boolean;
  /** Route path. */
  page?: string;
  /** Action code. */
  navigate?: string;
  payload?: object | null;
}

/** Reaches "/app/home" as the record of the one navigation that ends the sign-in. */
export interface PendingAction {
  navigate: string;
  payload: object | null;
  /** One more than the id of the navigation that opened the sign-in page. Not to be compared: others come between. */
  navId: number;
}
