import {
  Component,
  ElementRef,
  NgZone,
  OnDestroy,
  afterNextRender,
  computed,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronForward, playSkipBack } from 'ionicons/icons';
import { focusTitle } from '../../../core/navigation/page-focus';
import { BackButtonPort } from '../../../core/platform/back-button';
import { SessionStore } from '../../../core/session/session.store';
import { AppTourStatus } from '../../../core/storage/app-tour-status';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { arrowTo, cutOut, type Arrow, type Box } from './tour-geometry';
import { APP_TOUR_STEPS } from './tour-steps';

/** The pages beneath are settling. */
const FIRST_DRAWING_MS = 500;
/** The words have slid in. */
const DRAWING_MS = 450;

/** Lies over the tabs at the first start, and points at what matters there, one thing after another. */
@Component({
  selector: 'app-app-tour',
  imports: [IonButton, IonIcon, TranslatePipe],
  templateUrl: './app-tour.component.html',
  styleUrl: './app-tour.component.css',
  host: {
    role: 'dialog',
    'aria-modal': 'true',
    'aria-labelledby': 'app-tour-welcome',
    tabindex: '-1',
    '(keydown.escape)': 'updateTour("SKIPPED")',
  },
})
export class AppTourComponent implements OnDestroy {
  private readonly status = inject(AppTourStatus);
  private readonly zone = inject(NgZone);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly text = viewChild.required<ElementRef<HTMLElement>>('text');

  protected readonly name = inject(SessionStore).getPersonName();
  protected readonly steps = APP_TOUR_STEPS;
  protected readonly icons = { chevronForward, playSkipBack };
  protected readonly currentIndex = signal(0);
  protected readonly isLast = computed(() => this.currentIndex() === APP_TOUR_STEPS.length - 1);
  protected readonly window = signal<string | null>(null);
  protected readonly arrow = signal<Arrow | null>(null);

  /** With the tabs that the tour covers. */
  private shell: HTMLElement | null = null;
  /** That in which the target lies. */
  private page: HTMLIonContentElement | null = null;
  private readonly release = inject(BackButtonPort).hold(() => this.updateTour('SKIPPED'));
  /** The step's words are on their way. */
  private isMoving = true;
  private timer?: ReturnType<typeof setTimeout>;
  private frame = 0;
  private readonly grown = new ResizeObserver(() => this.redraw());
  private readonly changed = new MutationObserver((changes) => {
    // Its own drawing would call for the next one.
    if (changes.some(({ target }) => !this.host.contains(target))) this.redraw();
  });

  constructor() {
    afterNextRender(() => {
      this.shell = this.host.parentElement;
      this.shell?.querySelector('ion-tabs')?.toggleAttribute('inert', true);
      this.host.focus();
      this.zone.runOutsideAngular(() => {
        this.grown.observe(this.host);
        this.changed.observe(document.body, { childList: true, subtree: true });
      });
    });
    this.drawIn(FIRST_DRAWING_MS);
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
    cancelAnimationFrame(this.frame);
    this.grown.disconnect();
    this.changed.disconnect();
    this.release();
    void this.page?.scrollToTop();
    this.shell?.querySelector('ion-tabs')?.removeAttribute('inert');
    setTimeout(() => focusTitle(document.querySelector('ion-app')));
  }

  protected updateTour(status: 'FINISH' | 'SKIPPED'): void {
    this.status.updateAppTourStatus(status);
  }

  /** The second half of a double tap would pass over a step. */
  protected goOn(): void {
    if (this.isMoving && this.currentIndex()) return;
    if (this.isLast()) this.updateTour('FINISH');
    else this.slideNext();
  }

  private slideNext(): void {
    this.preSliding();
    this.currentIndex.update((index) => index + 1);
    this.drawIn(DRAWING_MS);
  }

  private preSliding(): void {
    this.window.set(null);
    this.arrow.set(null);
  }

  private drawIn(milliseconds: number): void {
    this.isMoving = true;
    clearTimeout(this.timer);
    this.timer = setTimeout(() => {
      this.isMoving = false;
      this.postSliding(this.currentIndex());
    }, milliseconds);
  }

  /** At most once for each frame. */
  private redraw(): void {
    cancelAnimationFrame(this.frame);
    this.frame = requestAnimationFrame(() => {
      if (!this.isMoving) this.zone.run(() => this.postSliding(this.currentIndex()));
    });
  }

  /** A target that isn't there changes nothing. One that lies beneath the words would make them illegible. */
  private postSliding(index: number): void {
    this.host.style.setProperty('--tab-bar', `${this.shell?.querySelector('nav')?.offsetHeight ?? 0}px`);
    const target = this.shell?.querySelector(`#${this.steps[index].elementId}`);
    if (!target?.getClientRects().length) return;
    // Unseen: the backdrop covers it.
    const page = target.closest('ion-content');
    if (page) target.scrollIntoView({ block: 'center', behavior: 'instant' });
    else void this.page?.scrollToTop();
    this.page = page;
    const layer = this.host.getBoundingClientRect();
    const within = (element: Element): Box => {
      const { left, top, right, bottom } = element.getBoundingClientRect();
      return { left: left - layer.left, top: top - layer.top, right: right - layer.left, bottom: bottom - layer.top };
    };
    const [box, text] = [within(target), within(this.text().nativeElement)];
    if (box.top < text.bottom && text.top < box.bottom) return this.preSliding();
    this.window.set(cutOut(box, layer));
    this.arrow.set(arrowTo(box, text));
  }
}
