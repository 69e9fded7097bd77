import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { provideMemoryStore } from '../../testing/memory-store';
import { WebPages } from '../core/device/web-pages';
import { ForceUpdateModalComponent } from './force-update.component';

it.each([
  ['N', 2, 'https://store.example/voran', 'https://store.example/voran'],
  [false, 2, 'itms-apps://apps.apple.com/app/id1', 'https://apps.apple.com/app/id1'],
  ['Y', 0, 'https://store.example/voran', 'https://store.example/voran'],
  [true, 0, 'market://details?id=voran', 'https://play.google.com/store/apps/details?id=voran'],
])('a newer app, mandatory %s: closed by %i of two ways, and opens the store', (force, closings, link, page) => {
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
  fixture.componentRef.setInput('updateInfo', [{ force, link }]);
  fixture.detectChanges();
  const [update, skip] = (fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('ion-button');
  update.click();
  expect(openInAppBrowser.mock.calls).toEqual([[page, '_system']]);
  expect(dismiss).not.toHaveBeenCalled();

  skip.click();
  (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('.v-sheet-head button')?.click();
  expect(dismiss).toHaveBeenCalledTimes(closings);
});
