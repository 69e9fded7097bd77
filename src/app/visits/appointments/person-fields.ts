import { inject } from '@angular/core';
import { LanguageService } from '../../core/language/language.service';
import { SessionStore } from '../../core/session/session.store';

export interface PersonFields {
  personId: string | null;
  localeCode: string;
}

/** Gives the function that copies a request record and adds who sends it, and in which language. */
export function injectWithPerson(): <Body extends object>(body: Body) => Body & PersonFields {
  const session = inject(SessionStore);
  const language = inject(LanguageService);
  return (body) => ({ ...body, personId: session.getPersonId(), localeCode: language.getCurrentLanguage() });
}
