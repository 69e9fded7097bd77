import type { Locator, Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** Leaving the page saves the alerts. */
export class PreferencesPage extends Screen {
  readonly email = this.root.getByRole('switch', { name: this.label('PREFERENCE#HEADER#TYPE#ALERT#EMAIL') });
  readonly sms = this.root.getByRole('switch', { name: this.label('PREFERENCE#HEADER#TYPE#ALERT#SMS') });

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-preference');
  }
}

export class DevicesPage extends Screen {
  readonly devices = this.root.getByRole('listitem');
  readonly inHand = this.devices.filter({ hasText: this.label('MY-DEVICES#ITEM#THIS_DEVICE') });

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-my-devices');
  }

  /** The demo account's second device is "Nuvia 14". */
  remove(device: string): Locator {
    return this.root.getByRole('button', { name: `${this.label('MY-DEVICES#ITEM#REMOVE')} ${device}` });
  }
}

export class KioskPage extends Screen {
  readonly scan = this.button('SCANKIOSK#BUTTON#SIGN#QR');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-qr-page');
  }

  /** What the next scan reads; the page starts one as it opens. Empty: a cancel. The sandbox refuses "EXPIRED". */
  async showCode(text: string): Promise<void> {
    await this.page.evaluate(`browserDevice.qrCode = ${JSON.stringify(text)}`);
  }
}

export class PrivacyPage extends Screen {
  readonly consent = this.root.getByRole('switch');
  /** These two open a new tab. */
  readonly manageConsent = this.button('MANAGE#DATA#PRIVACY#CARD#MANAGEMYCONSENT');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-data-privacy-consent');
  }
}

/** The loyalty programme's question before a booking. */
export class ConsentPrompt extends Screen {
  readonly agree = this.button('DUREVIZCONSENT#MODAL#BTN#AGREE#CONTINUE');
  readonly dontShowAgain = this.button('DUREVIZCONSENT#MODAL#FOOTER#BTN#DONTSHOWAGAIN');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-insurance-modal');
  }
}
