import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { interval, map, of, startWith, switchMap, takeWhile } from 'rxjs';

const STEP_MS = 500;
const FIRST_PERCENT = 20;
const LAST_PERCENT = 90;

/** A full-width button over which a bar grows while its request runs. Its label is its content. */
@Component({
  selector: 'app-loading-button',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button
      type="button"
      [disabled]="disabled() || loading()"
      [attr.aria-busy]="loading()"
      (click)="clickAction.emit()"
    >
      <ng-content />
      @if (loading()) {
        <span class="bar" [style.width.%]="progress()"></span>
      }
    </button>
  `,
  styles: `
    button {
      position: relative;
      display: block;
      width: 100%;
      min-height: 54px;
      padding: var(--v-space-2) var(--v-space-6);
      border-radius: var(--v-radius-full);
      background: var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
      font: 600 1.0625rem/1.5rem var(--ion-font-family);
      overflow: hidden;
    }
    button:disabled {
      background: var(--v-mist-2);
      color: var(--v-text-2);
    }
    .bar {
      position: absolute;
      inset-block: 0;
      inset-inline-start: 0;
      background: linear-gradient(90deg, var(--ion-color-primary), transparent, var(--ion-color-primary)) 0 / 200%;
      opacity: 0.2;
      transition: width 0.3s;
      animation: shimmer 1.5s linear infinite;
    }
    @keyframes shimmer {
      to {
        background-position: -200%;
      }
    }
  `,
})
export class LoadingButtonComponent {
  readonly disabled = input(false);
  readonly loading = input(false);
  readonly clickAction = output();

  /** In percent. Nobody knows how long the request takes, so the bar never reaches the end. */
  protected readonly progress = toSignal(
    toObservable(this.loading).pipe(switchMap((loading) => (loading ? creep() : of(0)))),
  );
}

function creep() {
  return interval(STEP_MS).pipe(
    map((step) => FIRST_PERCENT + step),
    takeWhile((percent) => percent < LAST_PERCENT, true),
    startWith(0),
  );
}
