import { TestBed } from '@angular/core/testing';
import { LoadingButtonComponent } from './loading-button.component';

describe('loading button', () => {
  it('takes no taps while its bar creeps to 90 %, and begins anew with the next request', () => {
    vi.useFakeTimers();
    const fixture = TestBed.createComponent(LoadingButtonComponent);
    const element = fixture.nativeElement as HTMLElement;
    const taps = vi.fn();
    fixture.componentInstance.clickAction.subscribe(taps);
    const load = (loading: boolean) => {
      fixture.componentRef.setInput('loading', loading);
      fixture.detectChanges();
      element.querySelector('button')?.click();
    };
    const widthAfter = (ms: number) => {
      vi.advanceTimersByTime(ms);
      fixture.detectChanges();
      return element.querySelector('span')?.style.width;
    };

    load(true);
    expect([500, 9500, 50_000].map(widthAfter)).toEqual(['20%', '39%', '90%']);
    load(false);
    load(true);
    expect([0, 500].map(widthAfter)).toEqual(['0%', '20%']);
    expect(taps).toHaveBeenCalledTimes(1);
  });
});
