import type { Locator, Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** The family's packages under their tabs, and one of them in their place. */
export class MyPackages extends Screen {
  readonly services: PackageServices;
  readonly cards = this.root.getByRole('article');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-my-packages');
    this.services = new PackageServices(page, language);
  }

  async choose(tab: 'CANCELLED' | 'COMPLETED' | 'UPCOMING'): Promise<void> {
    await this.root.getByRole('tab', { name: this.label(`PACKAGE#TAB#LBL#${tab}`) }).click();
  }

  async openServices(): Promise<void> {
    await this.button('MYPKGPREVIEW#ACTION#BTN#VIEW_PKG').click();
  }
}

export class PackageServices extends Screen {
  readonly groups = this.root.getByRole('listitem');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'ion-modal app-package-service');
  }

  /** The group with that service. */
  group(name: string): Locator {
    return this.groups.filter({ hasText: name });
  }

  async book(name: string): Promise<void> {
    await this.group(name)
      .getByRole('button', { name: this.label('HEALTHPKG#BTN#TEXT#BOOKAPPT') })
      .click();
  }

  async manage(name: string): Promise<void> {
    await this.group(name)
      .getByRole('button', { name: this.label('HEALTHPKG#BTN#TEXT#MANAGE') })
      .click();
  }
}
