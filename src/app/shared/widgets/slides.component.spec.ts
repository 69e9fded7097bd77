import { Component, input, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SLIDER_OPTIONS, type SliderOptions } from '../../core/constants/slides';
import { SlidesComponent } from './slides.component';

@Component({
  imports: [SlidesComponent],
  template: `
    <app-slides [options]="options()" (slideChange)="seen.push($event)">
      @for (slide of slides(); track slide) {
        <i></i>
      }
    </app-slides>
  `,
})
class Host {
  readonly options = input<SliderOptions>();
  readonly slides = signal([1, 2, 3]);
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
    const looks = vi.spyOn(Element.prototype, 'clientWidth', 'get').mockReturnValue(width);
    const fixture = TestBed.createComponent(Host);
    fixture.componentRef.setInput('options', options);
    fixture.detectChanges();
    await vi.advanceTimersByTimeAsync(20_500);
    expect(fixture.componentInstance.seen).toEqual(seen);

    fixture.destroy();
    looks.mockClear();
    await vi.advanceTimersByTimeAsync(20_500);
    expect(looks, 'it has stopped').not.toHaveBeenCalled();
  });

  it('stays at its slide when Safari, from right to left, goes to another one as more come', () => {
    const fixture = TestBed.createComponent(Host);
    fixture.detectChanges();
    const track = fixture.nativeElement.querySelector('.slides-track');
    const scrollTo = (track.scrollTo = vi.fn());
    vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
      return new DOMRect(-300 * Array.from(this.parentElement!.children).indexOf(this));
    });
    Object.defineProperties(track, { scrollWidth: { value: 1200 }, clientWidth: { value: 300 } });
    track.scrollLeft = -300;

    fixture.componentInstance.slides.set([1, 2, 3, 4]);
    fixture.detectChanges();
    expect(scrollTo).toHaveBeenCalledExactlyOnceWith({ left: expect.closeTo(0), behavior: 'instant' });
  });
});
