import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { MasterDataState } from '../master/master-data.state';
import { KEEPS_CHOICES } from '../navigation/keeps-choices';
import { KeptPages } from '../navigation/kept-pages';
import { SignInRedirect } from '../navigation/sign-in-redirect';
import { StartUpSignals } from '../session/start-up-signals';
import { provideMemoryStore } from '../../../testing/memory-store';
import { ErrorModalComponent } from './error-modal.component';
import { RELOGIN } from './relogin';

describe('ErrorModalComponent', () => {
  const dismiss = vi.fn();
  const relogin = vi.fn();

  beforeEach(() => {
    dismiss.mockReset();
    relogin.mockReset();
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStore(),
        { provide: IonModalToken, useValue: { dismiss } },
        { provide: RELOGIN, useValue: relogin },
      ],
    });
  });

  function render(inputs: Record<string, unknown>) {
    const fixture = TestBed.createComponent(ErrorModalComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    const element = fixture.nativeElement as HTMLElement;
    return {
      text: element.querySelector('.v-notice')!.textContent.replace(/\s+/g, ' '),
      button: element.querySelector<HTMLElement>('ion-button'),
      back: element.querySelector<HTMLElement>('.v-sheet-back'),
    };
  }

  it('tells when the maintenance ends, whose hour runs from 00 to 23', () => {
    const window = { enable: 'Y', startTime: '2024-05-01 08:00:00', endTime: '2024-05-01 18:30:00' };
    TestBed.inject(MasterDataState).maintenanceData = window;

    expect(render({ type: 'MAINTENANCE' }).text).toContain('services will be restored by 1 May 2024, 06:30 PM');
  });

  it.each([
    ['a refused sign-in', 'https://x/api/security/signin', 'ACCOUNT#LOCKED', 'ACCOUNT#LOCKED'],
    ['another request', 'https://x/api/content/updateCheck', 'ACCOUNT#LOCKED', 'Please reopen app after some time'],
    ['a sign-in without a label', 'https://x/api/security/signin', 500, 'Please reopen app after some time'],
  ])('gives the reason for a content error after %s', (_case, url, status, shown) => {
    expect(render({ type: 'CONTENTERROR', error: { url, error: { status } } }).text).toContain(shown);
  });

  it('offers no way on when the app has nothing to show', () => {
    const { button, back } = render({ type: 'CONTENTERROR', hideHome: true });

    expect([button, back]).toEqual([null, null]);
  });

  it('tells its button from its back arrow', () => {
    const { button, back } = render({ type: 'APIERROR' });

    back!.click();
    button!.click();

    expect(dismiss.mock.calls).toEqual([[''], ['HOME']]);
  });

  it.each([
    ['APIERROR', ''],
    ['NONETWORK', ''],
    ['CONTENTERROR', ''],
    // The start waits for this answer.
    ['MAINTENANCE', 'HOME'],
  ])('leads away from nothing that was chosen: after %s it closes with "%s"', (type, outcome) => {
    TestBed.inject(KeptPages).opening.keeps = KEEPS_CHOICES;
    const { button } = render({ type });

    expect(button!.textContent).toBe(outcome ? 'Back' : 'Close');
    button!.click();
    expect(dismiss.mock.calls).toEqual([[outcome]]);
  });

  it.each([
    ['/app/home?memory=1', 1],
    ['/?memory=1', 0],
    ['/login', 0],
  ])('leads from a refused sign-in at %s to the sign-in page, unless it is there', (url, times) => {
    vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue(url);
    const open = vi.spyOn(TestBed.inject(SignInRedirect), 'open').mockResolvedValue(true);
    render({ type: 'REFUSED' }).button!.click();
    expect([open.mock.calls.length, dismiss.mock.calls]).toEqual([times, [['']]]);
  });

  it('signs in again as often as asked, and closes once that is answered', async () => {
    const { appSignedInSubject } = TestBed.inject(StartUpSignals);
    appSignedInSubject.next(true);
    const { button } = render({ type: 'UNAUTHORIZED' });

    button!.click();
    button!.click();
    await vi.waitFor(() => expect(relogin).toHaveBeenCalledTimes(2));
    expect(dismiss).not.toHaveBeenCalled();

    appSignedInSubject.next(true);
    expect(dismiss.mock.calls).toEqual([['HOME']]);
  });
});
