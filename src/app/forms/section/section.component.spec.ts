import { answers, drawFields, field } from '../../../testing/forms';
import { FIELD_COMPONENTS } from './field-components';

it.each(Object.keys(FIELD_COMPONENTS).filter((type) => type !== 'addendum'))('says what is asked for: %s', (type) => {
  const domainControls = { answer: answers('Yes', 'No'), multipleFields: [field('text', 'PART')] };
  const { page } = drawFields([field(type, 'ASKED', { domainName: 'The question', domainControls })]);
  expect(page.textContent).toContain('The question');
});

it.each(Object.keys(FIELD_COMPONENTS).filter((type) => !['caption', 'formula', 'richTextEditor'].includes(type)))(
  'tells with its control what is wrong: %s',
  (type) => {
    const settings = { domainControls: { answer: answers('Yes') }, multipleFields: [field('numericInteger', 'PART')] };
    const { page } = drawFields([field(type, 'ASKED', { _error: 'No such patient', ...settings })]);
    const notice = page.querySelector('[role=alert]')!;
    expect(notice.textContent).toContain('No such patient');
    expect(page.querySelector(`[aria-describedby~="${notice.id}"]`)).not.toBeNull();
    expect(page.querySelector('[aria-invalid=true]')).not.toBeNull();
  },
);
