import { inputBinding, outputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { PatientCardComponent } from './patient-card.component';

const NORA = { uhid: 'V10-1', personname: 'Nora Al-Harbi', summary: 'Account holder' };

function render(inputs: Record<string, unknown>) {
  TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
  const events: unknown[] = [];
  const fixture = TestBed.createComponent(PatientCardComponent, {
    bindings: [
      ...Object.entries(inputs).map(([name, value]) => inputBinding(name, () => value)),
      outputBinding('complete', (info) => events.push(['complete', info])),
      outputBinding('openAction', (action) => events.push(['openAction', action])),
    ],
  });
  fixture.detectChanges();
  const element = fixture.nativeElement as HTMLElement;
  const avatar = () => {
    const shown = element.querySelector('.picture');
    return shown?.getAttribute('src') ?? shown?.textContent.trim();
  };
  return { fixture, element, events, avatar };
}

describe('PatientCardComponent', () => {
  it.each([
    [{ url: 'given.png', name: 'Sara Omar' }, { imageUrl: 'a.png' }, 'given.png'],
    [{ name: 'Sara Omar' }, { imageUrl: 'a.png' }, 'SO'],
    [{}, { imageUrl: 'a.png', imageurl: 'b.png' }, 'a.png'],
    [{}, { imageurl: 'b.png' }, 'b.png'],
    [{}, {}, './assets/icon/user_grey.svg'],
  ])('with %o and the record %o shows %s', (inputs, record, shown) => {
    expect(render({ view: 'ITEM', info: { ...NORA, ...record }, ...inputs }).avatar()).toBe(shown);
  });

  it('gives way to the placeholder when the picture can’t be loaded', () => {
    const { fixture, element, avatar } = render({ view: 'LIST', info: { ...NORA, imageurl: 'gone.png' } });
    element.querySelector('img')?.dispatchEvent(new Event('error'));
    fixture.detectChanges();

    expect(avatar()).toContain('user_grey');
  });

  it.each([
    ['LIST', 'MORE', 'MORE', true],
    ['LIST', 'SWAP', 'SWAP', false],
    ['LIST', 'NONE', undefined, false],
    ['CARD', 'NONE', 'MORE', false],
  ])('%s with %s: its small button reports %s and is no tap on the card', (view, moreAction, type, showsNumber) => {
    const { element, events } = render({ view, moreAction, type: 'PATIENT', info: NORA });
    element.querySelector<HTMLElement>('.v-icon-round')?.click();
    element.querySelector<HTMLElement>('.opener')?.click();

    expect(events).toEqual([...(type ? [['openAction', { data: NORA, type }]] : []), ['complete', NORA]]);
    expect(element.textContent.includes(NORA.uhid)).toBe(showsNumber);
  });

  it.each([
    [0, '0 patients'],
    [undefined, undefined],
  ])('a facility with the count %s has the footer %s', (count, footer) => {
    const { element } = render({ type: 'FACILITY', info: { title: 'Olaya', count } });

    expect(element.querySelector('.foot')?.textContent.trim()).toBe(footer);
  });

  it('draws the outline of a card without a record', () => {
    const { element } = render({ view: 'EMPTY', info: null });

    expect(element.querySelectorAll('ion-skeleton-text')).toHaveLength(3);
    expect(element.querySelector('button')).toBeNull();
  });
});
