import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { Subject } from 'rxjs';

import { practitioner } from '../../../testing/master-data';
import { provideMemoryStore } from '../../../testing/memory-store';
import { provideServer } from '../../../testing/server';
import { Practitioners } from '../../core/master/practitioners';
import { type BookingTarget, VideoBooking } from './booking-target';
import { PromotionalVideoPage } from './promotional-video.page';
import { PromotionalVideos, type VideoControls } from './promotional-videos';

it('a late answer about the video before books nobody', () => {
  HTMLMediaElement.prototype.pause = vi.fn();
  const answers = new Map<string | undefined, Subject<BookingTarget | undefined>>();
  const bookAppt = vi.fn();
  const find = ({ resourceId }: VideoControls) => {
    const answer = new Subject<BookingTarget | undefined>();
    answers.set(resourceId, answer);
    return answer;
  };
  TestBed.configureTestingModule({
    providers: [
      provideServer(),
      provideMemoryStore(),
      provideRouter([]),
      { provide: NavController, useValue: {} },
      { provide: VideoBooking, useValue: { find, bookAppt } },
    ],
  });
  vi.spyOn(TestBed.inject(Practitioners), 'getPractByPractId').mockImplementation((resourceId) =>
    practitioner(String(resourceId), 'FAM'),
  );
  TestBed.inject(PromotionalVideos).vidoeList = ['Omar', 'Sara'].map((resourceId) => ({
    id: resourceId,
    src: '/film.mp4',
    canBook: true,
    controls: { resourceId },
  }));
  const page = TestBed.createComponent(PromotionalVideoPage);
  const element = page.nativeElement as HTMLElement;
  const tap = (selector: string, index = 0) => {
    page.detectChanges();
    element.querySelectorAll<HTMLElement>(selector)[index].click();
    page.detectChanges();
  };
  const target = (resourceId: string) => ({ selectedPractitioner: { resourceId } }) as BookingTarget;

  tap('app-video-thumbnail button', 0);
  tap('.back');
  tap('app-video-thumbnail button', 1);
  answers.get('Omar')?.next(target('Omar'));
  tap('.v-foot ion-button');
  expect(bookAppt).not.toHaveBeenCalled();
  answers.get('Sara')?.next(target('Sara'));
  answers.get('Omar')?.next(target('Omar'));
  tap('.v-foot ion-button');
  expect(bookAppt.mock.calls.map(([booked]) => booked)).toEqual([target('Sara')]);
  expect(element.textContent).toContain('Dr Sara');
});
