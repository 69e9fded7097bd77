import { fillScript, type PageField } from './payment-script';

/** Runs the script as the hosted page would: inside its own document. */
function run(script: string): void {
  const element = document.createElement('script');
  element.textContent = script;
  document.body.append(element);
}

const field = (id: string, text: string, set: PageField['set'] = 'value'): PageField => ({ id, set, text });

describe('payment page script', () => {
  it.each([
    `Abdul'Aziz "Al" O\\Neil`,
    `</script><script>document.title = 'taken'</script>`,
    `'; document.title = 'taken'; //`,
    `two\nlines\u2028and \${document.title = 'taken'}`,
  ])('hands over %j unchanged and runs none of it', (text) => {
    document.title = 'payment';
    document.body.innerHTML = '<textarea id="billing_name"></textarea><div id="saved-card-array">old</div>';
    run(
      fillScript(
        location.origin,
        [field('billing_name', text), field('saved-card-array', JSON.stringify([text]), 'textContent')],
        [],
      ),
    );
    expect(document.querySelector('textarea')?.value).toBe(text);
    expect(document.getElementById('saved-card-array')?.textContent).toBe(JSON.stringify([text]));
    expect(document.title).toBe('payment');
  });

  it('leaves out what the page lacks and still gives it the colours', () => {
    document.body.innerHTML = '<input id="amount_id">';
    run(
      fillScript(
        location.origin,
        [field('missing', 'x'), field('amount_id', '184.00')],
        [['--customer-color', '#0b5f64']],
      ),
    );
    expect(document.querySelector('input')?.value).toBe('184.00');
    expect(document.documentElement.style.getPropertyValue('--customer-color')).toBe('#0b5f64');
  });
});
