import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { failureToast } from '../../../testing/failure-toast';
import { provideMemoryStore } from '../../../testing/memory-store';
import { provideServer, server } from '../../../testing/server';
import { UNFRIENDLY } from '../../../testing/unfriendly';
import { SessionStore } from '../../core/session/session.store';
import { Toasts } from '../../core/ui/toasts';
import { Prompts } from '../../shared/prompts/prompts';
import { ManageCardsPage } from './manage-cards.page';

const card = (savedCardToken: string, expiryDate: string, paymentMode: string) => ({
  cardsInfo: { savedCardToken, cardNumber: `**** ${savedCardToken}`, cardHolderName: 'N', expiryDate, paymentMode },
});
const CARDS = [card('1881', '6812', 'VISA'), card('0044', '2001', 'constructor')];

function open(answer?: string) {
  TestBed.configureTestingModule({
    providers: [provideMemoryStore(), provideServer(), { provide: Prompts, useValue: { open: async () => answer } }],
  });
  const toast = vi.spyOn(TestBed.inject(Toasts), 'presentDangerToast').mockResolvedValue();
  const fixture = TestBed.createComponent(ManageCardsPage);
  const page = fixture.nativeElement as HTMLElement;
  const rows = async () => {
    await new Promise((resolve) => setTimeout(resolve));
    fixture.detectChanges();
    return [...page.querySelectorAll('li')];
  };
  const tapDelete = async () => {
    const button = (await rows())[0].querySelector('button')!;
    button.click();
    button.click();
  };
  return { state: () => fixture.componentInstance.state(), rows, tapDelete, toast };
}

describe('the saved cards', () => {
  it('mark the expired one, and draw a kind that nobody knows as a plain card', async () => {
    const { rows } = open();
    await server.answer('/getSavedCards', { savedCards: CARDS });
    expect(
      (await rows()).map((row) => [row.querySelector('img')!.src.split('/').pop(), !!row.querySelector('.v-badge')]),
    ).toEqual([
      ['visa.svg', false],
      ['othercards.svg', true],
    ]);
  });

  it.each([null, {}, { savedCards: [] }])('are none when the data is %j', async (data) => {
    const { state } = open();
    await server.answer('/getSavedCards', data);
    expect(state()).toBe('empty');
  });

  it.each(UNFRIENDLY)('are not called none after $name', async ({ give }) => {
    const { state } = open();
    await give('/getSavedCards');
    expect(state()).toBe('failed');
  });

  it.each(['CANCEL', 'NAVBACK', undefined])('lose none when the question ends with %s', async (answer) => {
    const { rows, tapDelete } = open(answer);
    await server.answer('/getSavedCards', { savedCards: CARDS });
    await tapDelete();
    expect(await rows()).toHaveLength(2);
    server.expectIdle();
  });

  it('lose one at a time, and are then read again', async () => {
    const { rows, tapDelete } = open('DELETE');
    await server.answer('/getSavedCards', { savedCards: CARDS });
    const earlierFailure = failureToast();
    await tapDelete();
    expect(await rows()).toEqual([]);
    expect(await server.answer('/deleteSavedCards', {})).toMatchObject([
      { isBackgroundProcess: true, tokenName: '1881', expDate: '12/2068' },
    ]);
    await server.answer('/getSavedCards', { savedCards: [CARDS[1]] });
    expect([(await rows()).length, earlierFailure.isConnected]).toEqual([1, false]);
  });

  it.each(UNFRIENDLY)('say so when a deletion meets $name, and look when its end is unknown', async ({ give, end }) => {
    const { rows, tapDelete, toast } = open('DELETE');
    await server.answer('/getSavedCards', { savedCards: CARDS });
    await tapDelete();
    await give('/deleteSavedCards');
    if (end === 'unknown') await server.answer('/getSavedCards', { savedCards: CARDS });
    expect(await rows()).toHaveLength(2);
    expect(toast).toHaveBeenCalledOnce();
    server.expectIdle();
  });

  it('stay on the screen while nothing answers, and a card that has gone without an answer is no failure', async () => {
    const { rows, tapDelete, toast } = open('DELETE');
    await server.answer('/getSavedCards', { savedCards: CARDS });
    await tapDelete();
    await server.fail('/deleteSavedCards', null, 0);
    await server.fail('/getSavedCards', null, 0);
    expect([(await rows()).length, toast.mock.calls.length]).toEqual([2, 1]);

    await tapDelete();
    await server.fail('/deleteSavedCards', null, 0);
    await server.answer('/getSavedCards', { savedCards: [CARDS[1]] });
    await server.answer('/getSavedCards', { savedCards: [CARDS[1]] });
    expect([(await rows()).length, toast.mock.calls.length]).toEqual([1, 1]);
  });

  it('are not asked for again after a sign-out during the deletion', async () => {
    const { rows, tapDelete, toast } = open('DELETE');
    await server.answer('/getSavedCards', { savedCards: CARDS });
    await tapDelete();
    await rows();
    const deletion = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith('/deleteSavedCards'));
    TestBed.inject(SessionStore).clearData();
    await rows();
    expect([deletion.cancelled, toast.mock.calls]).toEqual([true, []]);
    server.expectIdle();
  });
});
