import './modal-controller';
import { setAside } from './overlays';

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

describe('of several sheets', () => {
  const rise = (name: string) => {
    const sheet = document.createElement('ion-modal');
    sheet.tabIndex = -1;
    sheet.append(Object.assign(document.createElement('button'), { textContent: name }));
    document.body.append(sheet);
    sheet.dispatchEvent(new CustomEvent('ionModalDidPresent', { bubbles: true }));
    return sheet;
  };
  /** As Ionic does: told first, gone then. */
  const leave = (sheet: Element) => {
    sheet.dispatchEvent(new CustomEvent('ionModalDidDismiss', { bubbles: true }));
    sheet.remove();
  };
  const turn = () => new Promise((resolve) => setTimeout(resolve));

  beforeEach(() => document.body.replaceChildren());

  it('screen readers find the uppermost one alone, in whatever order they leave', async () => {
    const [low, middle, high] = ['low', 'middle', 'high'].map(rise);
    const hidden = () => [low, middle, high].map((sheet) => sheet.ariaHidden);
    await turn();
    expect(hidden()).toEqual(['true', 'true', null]);
    leave(middle);
    expect([low.ariaHidden, high.ariaHidden]).toEqual(['true', null]);
    leave(high);
    expect(low.ariaHidden).toBeNull();
  });

  it('one that was set aside can be read when it comes back', async () => {
    const [waiting, high] = ['waiting', 'high'].map(rise);
    await turn();
    waiting.classList.add('overlay-hidden');
    leave(high);
    waiting.classList.remove('overlay-hidden');
    waiting.querySelector('button')!.focus();
    expect(waiting.ariaHidden).toBeNull();
  });

  it('two that were set aside come back as they were', async () => {
    const sheets = ['low', 'high'].map(rise);
    await turn();
    for (const sheet of sheets) setAside(sheet, true);
    for (const sheet of sheets) setAside(sheet, false);
    expect(sheets.map(({ ariaHidden }) => ariaHidden)).toEqual(['true', null]);
  });

  it('the focus goes back to what had it beneath, also to a control that Ionic can’t give it to', async () => {
    const low = rise('low');
    const control = low.querySelector('button')!;
    control.focus();
    const high = rise('high');
    high.querySelector('button')!.focus();
    leave(high);
    await turn();
    expect(document.activeElement).toBe(control);
  });
});
