import './modal-controller';

it('begins a long sheet at its top, also when its first button has got the focus while it rose', () => {
  const sheet = Object.assign(document.createElement('div'), { className: 'v-sheet', tabIndex: -1 });
  sheet.innerHTML = '<div class="ion-page"><h1>Payment failed</h1><button>Retry payment</button></div>';
  document.body.append(sheet);
  const page = sheet.firstElementChild!;
  sheet.querySelector('button')!.focus();
  page.scrollTop = 396;

  sheet.dispatchEvent(new CustomEvent('ionModalDidPresent'));

  expect(page.scrollTop).toBe(0);
  expect(document.activeElement).toBe(sheet);
});
