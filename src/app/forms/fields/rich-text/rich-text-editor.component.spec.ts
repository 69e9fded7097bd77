import { drawFields, field } from '../../../../testing/forms';

it('shows a text that follows the answers, in the chosen language, and never runs what its template holds', () => {
  const templateControls = { templateVariable: [{ id: 'name', type: 'DOMAINCODE', code: 'NAME' }] };
  const template = [
    { templatelanguage: 'English', templateContent: '<p>Dear $name$</p><img src="x" onerror="steal()">' },
    { templatelanguage: 'العربية', templateContent: '<p>عزيزي $name$</p><script>steal()</script>' },
  ].map((one) => ({ ...one, templateControls }));
  const { type, tap, find, topic } = drawFields([
    field('richTextEditor', 'LETTER', { template }),
    field('text', 'NAME'),
  ]);
  const shown = () => find('LETTER', '.text');

  type('NAME', '<b>Nora</b>');
  expect(shown().textContent).toBe('Dear <b>Nora</b>');
  expect(shown().innerHTML).not.toContain('steal');

  tap('LETTER', 'العربية');
  expect(shown().textContent).toBe('عزيزي <b>Nora</b>');
  expect(shown().innerHTML).not.toContain('steal');
  expect(topic.sections![0].selected).toContain('عزيزي');
});
