import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { provideMemoryStore } from '../../../testing/memory-store';
import { NpsRatingComponent } from './nps-rating.component';

describe('NpsRatingComponent', () => {
  const dismiss = vi.fn();

  function render(minRatingMandaroty?: number | null) {
    dismiss.mockReset();
    TestBed.configureTestingModule({
      providers: [provideMemoryStore(), { provide: IonModalToken, useValue: { dismiss } }],
    });
    const fixture = TestBed.createComponent(NpsRatingComponent);
    fixture.componentRef.setInput('minRatingMandaroty', minRatingMandaroty);
    fixture.detectChanges();
    const element = fixture.nativeElement as HTMLElement;
    const form = fixture.componentInstance['form'];
    return {
      form,
      element,
      enter(values: { rating?: number; comments?: string }) {
        form.patchValue(values);
        fixture.detectChanges();
        return { valid: form.valid, warned: !!element.querySelector('.warning') };
      },
    };
  }

  it('asks for a comment on a poor rating only', () => {
    const { enter } = render(3);

    expect(enter({})).toEqual({ valid: false, warned: false });
    expect(enter({ rating: 3 })).toEqual({ valid: false, warned: true });
    expect(enter({ comments: 'Long wait' })).toEqual({ valid: true, warned: false });
    expect(enter({ comments: '' })).toEqual({ valid: false, warned: true });
    expect(enter({ rating: 4 })).toEqual({ valid: true, warned: false });
  });

  it.each([undefined, null])('asks for no comment when the threshold is %s', (threshold) => {
    expect(render(threshold).enter({ rating: 1 })).toEqual({ valid: true, warned: false });
  });

  it('hands over rating and comment', () => {
    const { element, enter } = render(3);
    enter({ rating: 2, comments: 'Long wait' });

    element.querySelector('form')!.dispatchEvent(new Event('submit'));

    const values = { rating: 2, comments: 'Long wait', source: 'ZIVID' };
    expect(dismiss.mock.calls).toEqual([[{ action: 'SUBMIT', values }]]);
  });

  it('counts its close icon as skipped', () => {
    render(3).element.querySelector<HTMLElement>('app-sheet-header button')!.click();

    expect(dismiss).toHaveBeenCalledWith({ action: 'SKIP' });
  });
});
