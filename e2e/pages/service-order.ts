import { expect, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** The page of a listed appointment for services: one that the patient has ordered, or what a doctor recommended. */
export class ServiceOrderPage extends Screen {
  readonly groups = this.root.locator('[aria-expanded]');
  readonly services = this.root.locator('app-service-blocks li');
  readonly amountPaid = this.text('APPTPREVIEW#CONFIRM#LABEL#PAYMENT_DONE');

  constructor(page: Page, kind: 'ordered' | 'recommended', language: Language = 'en') {
    super(page, language, kind === 'ordered' ? 'app-clinic-serv-confirmation' : 'app-service-appt-preview');
  }

  /** Opens what the name of a service leads to, and closes it again. */
  async readDetails(service: string): Promise<void> {
    await this.services.filter({ hasText: service }).getByRole('button').click();
    const sheet = this.page.locator('app-insurance-modal');
    await expect(sheet).toContainText(service);
    await sheet.getByRole('button', { name: this.label('HEALTHPKG#SUCCESS#BUTTON#CLOSE') }).click();
    await expect(sheet).toHaveCount(0);
  }
}
