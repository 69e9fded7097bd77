import { type FootState, footerButtons } from './footer-buttons';

const task = [{ code: 'COMP' }, { code: 'HELP' }];

describe('The foot of a form', () => {
  it.each<[string, Partial<FootState>, string]>([
    ['on the first topic', { hasNext: true }, '-previous +next submit'],
    ['in the middle', { hasPrevious: true, hasNext: true, canShowBack: true }, 'back previous +next submit'],
    ['on the last topic', { hasPrevious: true }, 'preview +submit'],
    ['in the preview', { isPreview: true, printable: true }, 'edit +submit print'],
    ['of a consultation', { isOPD: true }, 'preview edit +submit'],
    ['of a care task', { printable: true, hasTaskStatus: true }, 'preview +submit'],
    ['with buttons of the task', { hasNext: true, taskAction: task }, '+COMP HELP'],
    ['with a road map to follow first', { hasNext: true, isRoadmap: true, taskAction: task }, '-previous +next'],
    ['at the end of that road', { hasPrevious: true, isRoadmap: true, taskAction: task }, '+COMP HELP'],
  ])('%s', (_, state, expected) => {
    const buttons = footerButtons({ hasPrevious: false, hasNext: false, ...state });
    const shown = buttons.map(
      ({ action, task: own, isMain, isDisabled }) =>
        `${isMain ? '+' : ''}${isDisabled ? '-' : ''}${own?.code ?? action.toLowerCase()}`,
    );
    expect(shown.join(' ')).toBe(expected);
  });
});
