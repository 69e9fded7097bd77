import { TestBed } from '@angular/core/testing';

import { LogoPage } from './logo.page';

describe('LogoPage', () => {
  it('tells only a slow start that it is still at work', async () => {
    vi.useFakeTimers();
    const fixture = TestBed.createComponent(LogoPage);
    const progress = () => (fixture.nativeElement as HTMLElement).querySelector('[role="progressbar"]');

    await vi.advanceTimersByTimeAsync(900);
    fixture.detectChanges();
    expect(progress()).toBeNull();

    await vi.advanceTimersByTimeAsync(200);
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
    expect(progress()).not.toBeNull();
  });
});
