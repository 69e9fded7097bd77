import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { provideMemoryStore } from '../../testing/memory-store';
import { WebPages } from '../core/device/web-pages';
import { ForceUpdateModalComponent } from './force-update.component';

it.each([
  ['N', 2],
  ['Y', 0],
])('a newer app, mandatory %s: closed by %i of two ways, and the store opens beside it', (force, closings) => {
  const dismiss = vi.fn();
  const openInAppBrowser = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStore(),
      { provide: IonModalToken, useValue: { dismiss } },
      { provide: WebPages, useValue: { openInAppBrowser } },
    ],
  });
  const fixture = TestBed.createComponent(ForceUpdateModalComponent);
  fixture.componentRef.setInput('updateInfo', [{ force, link: 'https://store.example/voran' }]);
  fixture.detectChanges();
  const [update, skip] = (fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('ion-button');
  update.click();
  expect(openInAppBrowser.mock.calls).toEqual([['https://store.example/voran', '_system']]);
  expect(dismiss).not.toHaveBeenCalled();

  skip.click();
  (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('.v-sheet-head button')?.click();
  expect(dismiss).toHaveBeenCalledTimes(closings);
});
