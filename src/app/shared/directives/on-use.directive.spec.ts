/*
 * Checks a component that is drawn once its fetch ends, with the test deciding when and how it
 * ends. Each request leaves its `resolve` and `reject` in `fetches`, so the index tells which one
 * is answered. `drawn` only waits and reads, while `text` also runs a pass of the host in between.
 */
import { Component, ErrorHandler, input, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { OnUseDirective } from './on-use.directive';

@Component({ selector: 'app-late', template: '[{{ name() }}]' })
class LateComponent {
  /**
   * Reading a required input before it is set throws, so the directive has to hand on the inputs
   * before it first draws the component.
   */
  readonly name = input.required<string>();
}

@Component({
  imports: [OnUseDirective],
  template: `
    @if (isShown()) {
      <ng-container [appOnUse]="fetch" [inputs]="{ name: name() }" [againAt]="showing()" />
    }
  `,
})
class HostComponent {
  readonly isShown = signal(true);
  readonly name = signal('Nora');
  readonly showing = signal(1);
  readonly fetches: { resolve(component: typeof LateComponent): void; reject(failure: Error): void }[] = [];
  readonly fetch = () => new Promise<typeof LateComponent>((resolve, reject) => this.fetches.push({ resolve, reject }));
}

function show() {
  const handleError = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: ErrorHandler, useValue: { handleError } }] });
  const fixture = TestBed.createComponent(HostComponent);
  fixture.detectChanges();
  const drawn = async () => {
    // A timer fires after the promise callbacks already queued, so the directive has gone on past
    // its `await` by then.
    await new Promise((resolve) => setTimeout(resolve));
    return (fixture.nativeElement as HTMLElement).textContent;
  };
  const text = async () => {
    await drawn();
    fixture.detectChanges();
    return drawn();
  };
  return { host: fixture.componentInstance, drawn, text, handleError };
}

describe('a component that is fetched on use', () => {
  it('is drawn once, however often it was asked for, and follows its inputs', async () => {
    const { host, drawn, text } = show();
    // Changes `againAt` while the first request is open, so the next pass starts a second one.
    host.showing.set(2);
    expect(await text()).toBe('');
    // Both requests are answered; the second finds the component already drawn and uses that, or
    // the text would read "[Nora][Nora]".
    host.fetches.forEach(({ resolve }) => resolve(LateComponent));
    // Complete before the host's next pass.
    expect(await drawn()).toBe('[Nora]');
    // From here on a change only hands on the inputs and fetches nothing.
    host.name.set('Reem');
    expect(await text()).toBe('[Reem]');
  });

  it('passes a lost script on, and asks for it again', async () => {
    const { host, text, handleError } = show();
    const lost = new Error('lost');
    host.fetches[0].reject(lost);
    // The entries are evaluated in order, so the calls are read only after the wait.
    expect([await text(), handleError.mock.calls]).toEqual(['', [[lost]]]);
    // Nothing is drawn yet, so the new value leads to a second request, at index 1.
    host.showing.set(2);
    await text();
    host.fetches[1].resolve(LateComponent);
    expect(await text()).toBe('[Nora]');
  });

  it('is not drawn when its place has gone meanwhile', async () => {
    const { host, text, handleError } = show();
    host.isShown.set(false);
    // This pass destroys the directive, which must happen before the request is answered.
    await text();
    host.fetches[0].resolve(LateComponent);
    expect([await text(), handleError.mock.calls]).toEqual(['', []]);
  });
});
