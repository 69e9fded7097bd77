import { answers, drawFields, field } from '../../../testing/forms';
import { FIELD_COMPONENTS } from './field-components';

it.each(Object.keys(FIELD_COMPONENTS).filter((type) => type !== 'addendum'))('says what is asked for: %s', (type) => {
  const domainControls = { answer: answers('Yes', 'No'), multipleFields: [field('text', 'PART')] };
  const { page } = drawFields([field(type, 'ASKED', { domainName: 'The question', domainControls })]);
  expect(page.textContent).toContain('The question');
});
