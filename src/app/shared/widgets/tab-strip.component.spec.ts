import { TestBed } from '@angular/core/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { TabStripComponent } from './tab-strip.component';

describe('TabStripComponent', () => {
  const tabs = [{ label: 'One' }, { label: 'Two' }, { label: 'Three' }];

  function render(dir = 'ltr') {
    TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
    const fixture = TestBed.createComponent(TabStripComponent);
    const inputs = { label: 'Numbers', tabs, selected: tabs[0] };
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    const chosen: unknown[] = [];
    fixture.componentInstance.selectedChange.subscribe((tab) => chosen.push(tab));
    fixture.detectChanges();
    const element = fixture.nativeElement as HTMLElement;
    element.dir = dir;
    return { chosen, buttons: [...element.querySelectorAll('button')] };
  }

  it('reports a tap on another tab only', () => {
    const { buttons, chosen } = render();
    buttons[0].click();
    buttons[2].click();
    expect(chosen).toEqual([tabs[2]]);
  });

  it.each([
    ['ltr', 'ArrowRight', 0, 1],
    ['ltr', 'ArrowRight', 2, 0],
    ['ltr', 'ArrowLeft', 0, 2],
    ['rtl', 'ArrowLeft', 0, 1],
    ['rtl', 'End', 0, 2],
  ])('%s: %s moves the focus from tab %i to %i, and chooses nothing', (dir, key, from, to) => {
    const { buttons, chosen } = render(dir);
    buttons[from].dispatchEvent(new KeyboardEvent('keydown', { key }));
    expect(document.activeElement).toBe(buttons[to]);
    expect(chosen).toEqual([]);
  });
});
