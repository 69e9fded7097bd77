import { inject } from '@angular/core';
import { globeOutline, logOutOutline } from 'ionicons/icons';
import { LanguageChoice } from '../../shared/language/language-choice';
import { SignOutService } from './sign-out.service';

export interface MenuEntry {
  /** Label key. */
  label: string;
  /** Follows the label. */
  detail?: () => string | undefined;
  icon: string;
  /** Always, when left out. */
  isShown?: () => boolean;
  action: () => unknown;
}

/** The cards of the account tab, each with its entries. Needs an injection context. */
export function accountMenu(): MenuEntry[][] {
  const languages = inject(LanguageChoice);
  const signOut = inject(SignOutService);
  return [
    [
      {
        label: 'ACCOUNT#CARD#ITEMLABEL#LANGUAGES',
        icon: globeOutline,
        isShown: () => !languages.switchToLang,
        action: () => languages.chooseLanguage(),
      },
      {
        label: 'ACCOUNT#CARD#ITEMLABEL#SWITCHLANG',
        detail: () => languages.switchToLang?.localName,
        icon: globeOutline,
        isShown: () => !!languages.switchToLang,
        action: () => languages.switchLanguage(),
      },
    ],
    [{ label: 'ACCOUNT#CARD#ITEMLABEL#LOGOUT', icon: logOutOutline, action: () => signOut.logout() }],
  ];
}
