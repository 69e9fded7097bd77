import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SLIDER_OPTIONS, type SliderOptions } from '../../core/constants/slides';
import { SlidesComponent } from './slides.component';

@Component({
  imports: [SlidesComponent],
  template: `<app-slides [options]="options()" (slideChange)="seen.push($event)"><i></i><i></i><i></i></app-slides>`,
})
class Host {
  readonly options = input<SliderOptions>();
  readonly seen: number[] = [];
}

describe('SlidesComponent', () => {
  it.each<[SliderOptions, number, number[]]>([
    [SLIDER_OPTIONS.HEADER, 300, [1, 2, 0, 1]],
    [{ autoplay: { delay: 5000 } }, 300, [1, 2]],
    [{ ...SLIDER_OPTIONS.HEADER, slidesPerView: 2 }, 300, [1, 0, 1, 0]],
    [SLIDER_OPTIONS.HEADER, 0, []],
    [SLIDER_OPTIONS.ONBOARDING, 300, []],
  ])('with %j, %i pixels wide, moves by itself to %j', async (options, width, seen) => {
    vi.useFakeTimers();
    vi.spyOn(Element.prototype, 'clientWidth', 'get').mockReturnValue(width);
    const fixture = TestBed.createComponent(Host);
    fixture.componentRef.setInput('options', options);
    fixture.detectChanges();
    await vi.advanceTimersByTimeAsync(20_500);
    expect(fixture.componentInstance.seen).toEqual(seen);

    fixture.destroy();
    await vi.advanceTimersByTimeAsync(100);
    expect(vi.getTimerCount()).toBe(0);
  });
});
