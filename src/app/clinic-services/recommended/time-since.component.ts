import { Component, DestroyRef, computed, inject, input, signal } from '@angular/core';

/** How long ago something was: "2m 5s". It counts on by itself. */
@Component({
  selector: 'app-time-since',
  template: `<bdi>{{ text() }}</bdi>`,
})
export class TimeSinceComponent {
  /** Milliseconds. */
  readonly time = input.required<number>();

  private readonly now = signal(Date.now());
  protected readonly text = computed(() => {
    const seconds = Math.max(0, Math.floor((this.now() - this.time()) / 1000));
    return `${Math.floor(seconds / 60)}m ${seconds % 60}s`;
  });

  constructor() {
    const clock = setInterval(() => this.now.set(Date.now()), 1000);
    inject(DestroyRef).onDestroy(() => clearInterval(clock));
  }
}
