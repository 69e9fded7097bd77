import { expect, type Locator, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** Where the visit takes place. */
export class PlacePage extends Screen {
  readonly field = this.root.getByRole('searchbox');
  readonly here = this.button('HOMECARE_LOC#MODAL#LABEL#SELECT_CUR_LOC');
  readonly pin = this.root.getByRole('button', { name: this.label('HOMECARE_LOC#MAP#PIN') });
  /** What the pin stands on. */
  readonly address = this.root.locator('.place');
  readonly clear = this.address.getByRole('button', { name: this.label('SEARCHSELECT#CLEAR#VALUES') });
  readonly correctDoor = this.button('HMECARE_ADR_MODAL#LABEL#DOORNO_BUILDING_NAME');
  readonly other = this.button('HOMECARE_LOC#SERVICE#ADDRESS#OTHER');
  readonly name = this.root.getByRole('textbox', { name: this.label('HOMECARE_LOC#SERVICE#ADDRESS#NAME') });
  readonly continue = this.button('HOMECARE_LOC#ACTION#BUTTON#CONTINUE');
  readonly save = this.button('HOMECARE_LOC#ACTION#BUTTON#SAVE');
  /** Also found while a loader hides the page from screen readers. */
  readonly next = this.root.locator('.v-foot ion-button');
  readonly unserved = this.root.getByRole('alert');
  readonly door = new DoorSheet(this.page, this.language);

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-home-care-service-location');
  }

  /** A found place, or an address that the page lists. */
  row(text: string): Locator {
    return this.root.getByRole('listitem').filter({ hasText: text }).getByRole('button');
  }

  async search(text: string): Promise<void> {
    await this.field.fill(text);
    const found = this.label('HOMECARE_LOC#SEARCH#PLACEHOLDER#SEARCH_MATCH');
    await expect(this.root.getByRole('heading', { name: found })).toContainText(text);
    await this.row(text).click();
    await expect(this.pin).toBeVisible();
  }

  async dragPin(x: number, y: number): Promise<void> {
    // The map glides to each new place.
    await expect(async () => {
      const before = await this.pin.boundingBox();
      await this.page.waitForTimeout(50);
      expect(await this.pin.boundingBox()).toEqual(before);
    }).toPass();
    const { x: left, y: top } = (await this.pin.boundingBox())!;
    await this.page.mouse.move(left + 22, top + 20);
    await this.page.mouse.down();
    await this.page.mouse.move(left + 22 + x, top + 20 + y, { steps: 4 });
    await this.page.mouse.up();
  }
}

/** Asks for the door of a place. */
export class DoorSheet extends Screen {
  readonly field = this.root.getByRole('textbox');
  readonly continue = this.button('HMECARE_ADR_MODAL#ACTION#BUTTON#CONTINUE');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-home-care-address-modal');
  }

  async enter(door: string): Promise<void> {
    await this.field.fill(door);
    await this.continue.click();
    await expect(this.root).toHaveCount(0);
  }
}

export class SavedAddressesPage extends Screen {
  readonly rows = this.root.getByRole('listitem');
  readonly add = this.button('SAVED#ADDRESS#LABEL#ADD#NEW#ADDRESS');
  readonly none = this.text('SAVED#ADDRESS#LABEL#NO#ADRESS#FOUND');
  readonly confirmDelete = this.page
    .locator('ion-modal', { hasText: this.label('SAVED#ADDRESS#ACTIONS#LABEL#ARE#YOU#SURE#DISCRIPTION') })
    .getByRole('button', { name: this.label('SAVED#ADDRESS#ACTIONS#BUTTON#DELETE'), exact: true });

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-saved-addresses');
  }

  async act(row: string, action: 'EDIT' | 'DELETE'): Promise<void> {
    await this.rows.filter({ hasText: row }).getByRole('button').click();
    const label = this.label(`SAVED#ADDRESS#ACTIONS#BUTTON#${action}`);
    await this.page.locator('ion-modal').getByRole('button', { name: label, exact: true }).click();
  }
}
