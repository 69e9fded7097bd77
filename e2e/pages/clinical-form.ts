import { expect, type Locator, type Page } from '@playwright/test';

import type { FormTopic } from '../../src/app/forms/model/form.types.ts';
import { Screen, type Language } from '../screen.ts';

/** A form of the server on its page. Fields are found by their codes, answers by their English texts. */
export class ClinicalForm extends Screen {
  private readonly topics: FormTopic[];
  readonly next = this.button('lbl_next');
  readonly preview = this.button('btn_preview');
  readonly submit = this.button('btn_submit');
  /** The score of the open topic. */
  readonly outcome = this.root.locator('app-topic-outcomes');
  readonly notices = this.root.locator('app-section').getByRole('alert');

  constructor(page: Page, language: Language, selector: string, topics: FormTopic[]) {
    super(page, language, selector);
    this.topics = topics;
  }

  field(code: string): Locator {
    return this.root.locator(`app-section[id$="#${code}"]`);
  }

  notice(code: string): Locator {
    return this.field(code).getByRole('alert');
  }

  async fill(code: string, text: string): Promise<void> {
    await this.field(code).locator('input, textarea').first().fill(text);
  }

  async choose(code: string, answer: string): Promise<void> {
    await this.field(code).getByText(this.answer(code, answer), { exact: true }).click();
  }

  topic(id: string): Locator {
    const title = this.topics.find((topic) => topic.id === id)?.topicLocale;
    return this.root.getByRole('heading', { name: this.textOf(title) });
  }

  /** As the screen's language says it. */
  answer(code: string, text: string): string {
    const section = this.topics.flatMap(({ sections = [] }) => sections).find(({ domainCode }) => domainCode === code);
    const answers = section?.answer ?? section?.domainControls?.answer ?? [];
    return this.textOf(answers.find(({ localName }) => localName?.[0]?.text === text)?.localName);
  }

  async goOn(): Promise<void> {
    await this.next.click();
    await expect(this.notices).toHaveCount(0);
  }

  private textOf(texts: { locale?: string; text?: string }[] | undefined): string {
    const text = texts?.find(({ locale }) => locale === this.language)?.text;
    if (!text) throw new Error('The form has no such text.');
    return text;
  }
}
