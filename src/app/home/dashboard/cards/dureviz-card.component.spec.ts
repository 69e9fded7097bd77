import { TestBed } from '@angular/core/testing';
import { server } from '../../../../testing/server';
import { EXTERNAL_PROFILE, signedIn } from '../../../../testing/signed-in';
import { AppointmentIndex } from '../../../visits/appointments/appointment-index';
import { Dispatcher } from '../actions/dispatcher';
import { DurevizCardComponent } from './dureviz-card.component';

function show(profile: object | null) {
  const navigate = vi.fn();
  const { session } = signedIn([], [{ provide: Dispatcher, useValue: { navigate } }]);
  session.setSSOProfile(profile);
  vi.useFakeTimers();
  const fixture = TestBed.createComponent(DurevizCardComponent);
  const element = fixture.nativeElement as HTMLElement;
  const pass = async (milliseconds = 0) => {
    await vi.advanceTimersByTimeAsync(milliseconds);
    fixture.detectChanges();
    return element.textContent.trim();
  };
  const answer = async (availablePoints: number | null) => {
    vi.useRealTimers();
    await server.answer('/getPointsInfo', { availablePoints });
    vi.useFakeTimers();
    return pass();
  };
  return { fixture, element, navigate, pass, answer };
}

describe('the points card', () => {
  it.each<[string, object | null, number, string | undefined]>([
    ['a profile', EXTERNAL_PROFILE, 5000, 'card_pink.svg'],
    ['no profile', null, 0, undefined],
  ])('with %s', async (_, profile, wait, picture) => {
    const { element, pass, answer } = show(profile);
    if (wait) {
      await pass(wait - 1);
      server.expectIdle();
    }
    await pass(1);
    expect(await answer(1200)).toMatch(/1,200$/);
    expect(element.querySelector<HTMLImageElement>('.ground')?.src.split('/').pop()).toBe(picture);
  });

  it.each([0, null])('shows a dash for %s', async (points) => {
    const { pass, answer } = show(null);
    await pass();
    expect(await answer(points)).toMatch(/-$/);
  });

  it('asks again on a tap after a failure, and after something was spent', async () => {
    const { fixture, element, navigate, pass, answer } = show(null);
    await pass();
    vi.useRealTimers();
    await server.fail('/getPointsInfo');
    vi.useFakeTimers();
    await pass();
    element.querySelector('button')!.click();
    expect([await answer(1200), navigate.mock.calls]).toEqual([expect.stringMatching(/1,200$/), []]);

    fixture.componentRef.setInput('shownAt', 1);
    await pass();
    server.expectIdle();
    TestBed.inject(AppointmentIndex).markChanged();
    fixture.componentRef.setInput('shownAt', 2);
    await pass();
    expect(await answer(950)).toMatch(/950$/);
    element.querySelector('button')!.click();
    expect(navigate).toHaveBeenCalledWith('DUREVIZPOINTS');
  });
});
