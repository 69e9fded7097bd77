import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { EMPTY, type Observable, of } from 'rxjs';

import { Biometric } from '../../core/device/biometric';
import { LanguageService } from '../../core/language/language.service';
import { provideMemoryStore } from '../../../testing/memory-store';
import { BiometricAlertComponent } from './biometric-alert.component';

describe('BiometricAlertComponent', () => {
  const dismiss = vi.fn();
  const scan = vi.fn<() => Promise<boolean>>();

  function render(sheildAuthEnable: boolean, type: Observable<string> = of('face')) {
    vi.useFakeTimers();
    dismiss.mockReset();
    scan.mockReset();
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStore(),
        { provide: IonModalToken, useValue: { dismiss } },
        {
          provide: Biometric,
          useValue: { getBiometricType: () => type, getDefaultBiometricAuthAsync: scan },
        },
      ],
    });
    const fixture = TestBed.createComponent(BiometricAlertComponent);
    fixture.componentRef.setInput('sheildAuthEnable', sheildAuthEnable);
    fixture.detectChanges();
    const [solid, outlined] = (fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('ion-button');
    return { fixture, solid, outlined };
  }

  it('scans by itself after half a second, and again when asked', async () => {
    const { fixture, solid } = render(true);
    scan.mockResolvedValueOnce(false).mockResolvedValueOnce(true);

    fixture.componentInstance.ionViewDidEnter();
    await vi.advanceTimersByTimeAsync(499);
    expect(scan).not.toHaveBeenCalled();

    await vi.advanceTimersByTimeAsync(1);
    expect(scan).toHaveBeenCalledTimes(1);
    expect(dismiss).not.toHaveBeenCalled();

    solid.click();
    await vi.advanceTimersByTimeAsync(0);
    expect(dismiss.mock.calls).toEqual([[{ status: true }]]);
  });

  it('leads to the password in sign-in mode', () => {
    render(true).outlined.click();

    expect(dismiss).toHaveBeenCalledWith({ status: false, action: 'ACCOUNT' });
  });

  it('offers to switch biometric sign-in on without a scan', async () => {
    const { fixture, solid, outlined } = render(false);
    fixture.componentInstance.ionViewDidEnter();
    await vi.advanceTimersByTimeAsync(1000);

    solid.click();
    outlined.click();

    expect(dismiss.mock.calls).toEqual([[{ status: true }], [{ status: false }]]);
    expect(scan).not.toHaveBeenCalled();
  });

  it.each([
    [of('face'), 'login_with_face_id'],
    [of('fingerprint'), 'login_with_touch_id'],
    [EMPTY, 'login_with_phone_code'],
  ])('asks for what the phone has: %#', (type, title) => {
    const { fixture } = render(true, type);
    const language = TestBed.inject(LanguageService);
    language.setCurrentLang({ localeCode: 'en', rtl: 'false' });
    language.setLangLables([{ locale: 'en', labels: { [title]: 'Asked for' } }]);
    fixture.detectChanges();
    expect((fixture.nativeElement as HTMLElement).querySelector('h2')!.textContent).toContain('Asked for');
  });

  it('shows placeholders until language and labels are known', () => {
    const { fixture } = render(true);
    const element = fixture.nativeElement as HTMLElement;
    const language = TestBed.inject(LanguageService);
    expect(element.querySelectorAll('ion-skeleton-text')).toHaveLength(4);

    language.setCurrentLang({ localeCode: 'en', rtl: 'false' });
    fixture.detectChanges();
    expect(element.querySelectorAll('ion-skeleton-text')).toHaveLength(4);

    language.setLangLables([{ locale: 'en', labels: { login_with_face_id: 'Use your face' } }]);
    fixture.detectChanges();
    expect(element.querySelector('h2')!.textContent).toContain('Use your face');
    expect(element.querySelector('ion-skeleton-text')).toBeNull();
  });
});
