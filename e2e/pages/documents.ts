import { expect, type FileChooser, type Locator, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';
import { ActionSheet } from './appointment-detail.ts';
import { choosePhoto } from './files.ts';

const STEPS = {
  delete: 'UPLDOCS#ACTIONSHEET#ACTION#DELETE',
  edit: 'UPLDOCS#ACTIONSHEET#ACTION#EDIT',
  preview: 'UPLDOCS#ACTIONSHEET#ACTION#PREVIEW',
  access: 'UPLDOCS#ACTIONSHEET#ACTION#SHARE',
};

/** Any page that lists documents and can take another one. */
export class DocumentsPage extends Screen {
  readonly upload = this.button('REPORTS#ACTION#BUTTON#UPLOADDOCS');
  /** The visits' reports. */
  readonly visits = this.root.locator('app-reports-component section');
  readonly actions: ActionSheet;

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-health-record-summary, app-my-uploads');
    this.actions = new ActionSheet(page, language);
  }

  document(title: string): Locator {
    return this.root.locator('app-document-list').getByRole('button', { name: title });
  }

  async choose(title: string, step: keyof typeof STEPS): Promise<void> {
    await this.document(title).click();
    await this.actions.button(STEPS[step]).click();
  }

  /** Of the visit at this place in the list. */
  async openDownload(index: number): Promise<DownloadSheet> {
    await this.visits.nth(index).getByRole('button').first().click();
    return new DownloadSheet(this.page, this.language);
  }

  async uploadPhotos(): Promise<void> {
    await this.upload.click();
    await this.actions.button('REPORTS#ACTIONSHEET#LABEL#PHOTO').click();
  }

  /** The file chooser opens with the tap. */
  async uploadFile(file: Parameters<FileChooser['setFiles']>[0]): Promise<void> {
    await this.upload.click();
    const chooser = this.page.waitForEvent('filechooser');
    await this.actions.button('REPORTS#ACTIONSHEET#LABEL#FILE').click();
    await (await chooser).setFiles(file);
    await expect(new UploadSheet(this.page, this.language).root).toBeVisible();
  }
}

/** Which of a visit's reports are wanted. */
export class DownloadSheet extends Screen {
  readonly boxes = this.root.getByRole('checkbox');
  readonly all = this.boxes.first();
  readonly download = this.button('REPORTDWNLD#FOOTER#BTN#DWNLDREPORT');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-report-download');
  }
}

export class UploadSheet extends Screen {
  readonly pictures = this.root.getByRole('listitem').locator('img');
  readonly add = this.button('UPL_DOC#FORM#LABEL#ADDIMGFILE');
  readonly notes = this.root.getByRole('textbox', { name: this.label('UPL_DOC#FORM#LABEL#REPORT_NOTES') });
  readonly sharing = this.root.locator('ion-toggle');
  readonly send = this.button('UPL_DOC#FORM#BUTTON#UPLOAD');
  readonly update = this.button('UPL_DOC#FORM#BUTTON#UPDATE');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-upload-document-modal');
  }

  async addPhoto(file: string): Promise<void> {
    const count = await this.pictures.count();
    await this.add.click();
    const library = new ActionSheet(this.page, this.language).button('UPLDOC#ACTION#LABEL#LIBRARY');
    await choosePhoto(this.page, () => library.click(), file);
    await expect(this.pictures).toHaveCount(count + 1);
  }

  async removePhoto(number: number): Promise<void> {
    const count = number.toLocaleString(this.language === 'ar' ? 'ar-SA' : 'en');
    const name = this.nameFor('btn_remove', `${this.label('REPORTS#ACTIONSHEET#LABEL#PHOTO')} ${count}`);
    await this.root.getByRole('button', { name, exact: true }).click();
  }

  async chooseType(name: string): Promise<void> {
    await this.root.getByRole('button', { name: this.label('UPL_DOC#FORM#LABEL#REPORT_TYPE') }).click();
    await this.page.locator('app-choice-list').getByText(name, { exact: true }).click();
  }
}

/** Which doctors may see a document. */
export class AccessSheet extends Screen {
  readonly share = this.button('SHAREREPORT#BTN#SHARE#BUTTON');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-document-pract-access');
  }

  /** A doctor, or a document. */
  box(name: string): Locator {
    return this.root.getByRole('checkbox', { name });
  }
}
