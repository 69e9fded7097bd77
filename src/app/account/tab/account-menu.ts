import { inject, signal } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import {
  callOutline,
  cardOutline,
  chatbubblesOutline,
  documentTextOutline,
  globeOutline,
  handLeftOutline,
  informationCircleOutline,
  keyOutline,
  linkOutline,
  locationOutline,
  logOutOutline,
  mailOutline,
  optionsOutline,
  personOutline,
  phonePortraitOutline,
  qrCodeOutline,
  shieldCheckmarkOutline,
  ticketOutline,
} from 'ionicons/icons';
import { OwnCoupons } from '../../visits/discounts/own-coupons.modal';
import { WebPages } from '../../core/device/web-pages';
import { PermissionService } from '../../core/permissions/permission.service';
import type { PermissionCode } from '../../core/permissions/permission.types';
import { SessionStore } from '../../core/session/session.store';
import { ProviderSettings } from '../../core/settings/provider-settings';
import { LanguageChoice } from '../../shared/language/language-choice';
import type { MenuEntry } from '../widgets/menu-card.component';
import { LanguageSwitch } from './language-switch';
import { SignOutService } from './sign-out.service';

export interface AccountMenu {
  cards: MenuEntry[][];
  editAccountInfo: () => unknown;
}

/** The cards of the account tab, each with its entries. Needs an injection context. */
export function accountMenu(): AccountMenu {
  const navigation = inject(NavController);
  const permission = inject(PermissionService);
  const session = inject(SessionStore);
  const settings = inject(ProviderSettings);
  const webPages = inject(WebPages);
  const languages = inject(LanguageChoice);
  const languageSwitch = inject(LanguageSwitch);
  const signOut = inject(SignOutService);
  const coupons = inject(OwnCoupons);

  const accordLinkView = signal(false);
  const isOn = (code: PermissionCode) => !!permission.canViewOption(code);
  const open = (path: string, type?: string) => navigation.navigateForward(path, { queryParams: type ? { type } : {} });
  /** The platform keeps name and e-mail address on one form. */
  const editDetails = (externalType: string) =>
    open('/edit-account', isOn('EXTERNALINTERFACE') ? externalType : 'DETAILS');
  const editAccountInfo = () => editDetails('EDITPROFILE');

  const cards: MenuEntry[][] = [
    [{ label: 'ACCOUNT#CARD#ITEMLABEL#EDIT_ACCOUNT', icon: personOutline, action: editAccountInfo }],
    [
      {
        label: 'ACCOUNT#CARD#ITEMLABEL#MANAGEPOLICY',
        icon: shieldCheckmarkOutline,
        isShown: () => isOn('CANENABLEMANAGEINSURNACEPOLICIES'),
        action: () => open('/manage-policy'),
      },
      { label: 'ACCOUNT#CARD#ITEMLABEL#MANAGECARDS', icon: cardOutline, action: () => open('/manage-cards') },
      {
        label: 'ACCOUNT#CARD#ITEMLABEL#SAVEDADDRESSES',
        icon: locationOutline,
        action: () => open('/saved-addresses'),
      },
      {
        label: 'ACCOUNT#CARD#ITEMLABEL#DUREVIZ',
        icon: ticketOutline,
        isShown: () => isOn('ENABLECOUPON'),
        action: () => coupons.open(),
      },
    ],
    [
      { label: 'ACCOUNT#CARD#ITEMLABEL#CHANGE_PASSWORD', icon: keyOutline, action: () => open('/edit-account', 'PIN') },
      {
        label: 'ACCOUNT#CARD#ITEMLABEL#CHANGE_NUMBER',
        icon: callOutline,
        isShown: () => !isOn('HIDECHANGEMOBILENUMBER'),
        action: () => open('/edit-account', 'MOBILE'),
      },
      { label: 'ACCOUNT#CARD#ITEMLABEL#CHANGE_EMAIL', icon: mailOutline, action: () => editDetails('EMAIL') },
      {
        label: 'LINKEDPAT#REGISTER#LABEL#LINK',
        icon: linkOutline,
        isShown: () => isOn('CANENABLELINKPATIENTONACCOUNTTAB'),
        isOpen: accordLinkView,
        action: () => accordLinkView.update((isOpen) => !isOpen),
      },
      {
        label: 'LINKEDPAT#REGISTER#LABEL#LINK#MOBILE',
        isShown: accordLinkView,
        action: () => open('/to-link-patients'),
      },
      {
        label: 'LINKEDPAT#REGISTER#LABEL#LINK#DIFF#MOBILE',
        isShown: accordLinkView,
        action: () => open('/link-patient'),
      },
    ],
    [
      { label: 'ACCOUNT#CARD#ITEMLABEL#SCANQR#KIOSK', icon: qrCodeOutline, action: () => open('/qr-page') },
      {
        label: 'ACCOUNT#CARD#ITEMLABEL#LANGUAGES',
        icon: globeOutline,
        isShown: () => !languages.switchToLang,
        action: () => languages.chooseLanguage(),
      },
      {
        label: 'ACCOUNT#CARD#ITEMLABEL#SWITCHLANG',
        detail: () => languages.switchToLang?.localName,
        detailLang: () => languages.switchToLang?.localeCode,
        icon: globeOutline,
        isShown: () => !!languages.switchToLang,
        action: () => languageSwitch.switchLanguage(),
      },
      { label: 'ACCOUNT#CARD#ITEMLABEL#PREFERENCES', icon: optionsOutline, action: () => open('/preference') },
      {
        label: 'ACCOUNT#CARD#ITEMLABEL#MY_DEVICES',
        icon: phonePortraitOutline,
        isShown: () => isOn('SHOWMYDEVICEINACCOUNTTAB'),
        action: () => open('/my-devices'),
      },
    ],
    [
      {
        label: 'ACCOUNT#CARD#ITEMLABEL#ABOUT#US',
        icon: informationCircleOutline,
        action: () => open('/contact-us'),
      },
      { label: 'ACCOUNT#CARD#ITEMLABEL#CONTACT#US', icon: chatbubblesOutline, action: () => open('/enquiry') },
      {
        label: 'ACCOUNT#CARD#ITEMLABEL#TERMS_AND_CONDITIONS',
        icon: documentTextOutline,
        action: () => webPages.openUrl('static/tos/'),
      },
      {
        label: 'ACCOUNT#CARD#ITEMLABEL#MANAGEDATAPRIVACYCONSENT',
        icon: handLeftOutline,
        isShown: () => settings.asksForConsent(),
        hasDot: () => !session.getMarketingConsent(),
        action: () => open('/data-privacy-consent', 'CONSENTVIEW'),
      },
    ],
    [{ label: 'ACCOUNT#CARD#ITEMLABEL#LOGOUT', icon: logOutOutline, action: () => signOut.logout() }],
  ];
  return { cards, editAccountInfo };
}
