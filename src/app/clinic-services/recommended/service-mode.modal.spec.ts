import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { draw, signInFamily } from '../../../testing/family';
import { ServiceModeModalComponent } from './service-mode.modal';

it.each([
  ['the clinic, and says who arranges a visit at home', [], 'CLINIC'],
  ['nothing where only a visit at home is left', ['DISABLECLINICOPTION'], undefined],
])('offers %s', async (_, codes, answer) => {
  const dismiss = vi.fn();
  signInFamily({ codes, providers: [{ provide: IonModalToken, useValue: { dismiss } }] });
  const sheet = draw(ServiceModeModalComponent);
  const [home] = await sheet.all<HTMLInputElement>('input:disabled');
  expect(document.getElementById(home.getAttribute('aria-describedby')!)?.textContent).toContain('please call us');

  const [button] = await sheet.all<HTMLIonButtonElement>('.v-sheet-actions ion-button');
  expect(button.disabled).toBe(!answer);
  button.click();
  expect(dismiss).toHaveBeenCalledWith(answer);
});
