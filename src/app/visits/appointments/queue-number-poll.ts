import type { Observable } from 'rxjs';
import type { VisitInfo } from '../../core/flows/appointment.types';

const TICK_MS = 2000;
const MOST_REQUESTS = 3;

/**
 * Fetches the number that the clinic gives shortly after a check-in, and writes it into the visit.
 * It ends by itself, so it may outlive the receipt: the opener's record still gets the number.
 */
export class QueueNumberPoll {
  loadingQueue = false;
  private timer?: ReturnType<typeof setInterval>;

  constructor(
    private readonly visit: VisitInfo,
    private readonly request: () => Observable<string | undefined>,
  ) {}

  start(): void {
    if (this.visit.queueNo) return;
    this.loadingQueue = true;
    let sent = 0;
    this.timer = setInterval(() => {
      if (sent++ < MOST_REQUESTS && !this.visit.queueNo) this.ask();
      else this.stop();
    }, TICK_MS);
  }

  tryAgain(): void {
    this.loadingQueue = true;
    this.ask();
  }

  ask(): void {
    this.request().subscribe({
      next: (queueNo) => {
        // A late empty reply must not wipe out the number of a later request.
        this.visit.queueNo = queueNo || this.visit.queueNo;
        this.stop();
      },
      error: () => (this.loadingQueue = false),
    });
  }

  private stop(): void {
    this.loadingQueue = false;
    clearInterval(this.timer);
  }
}
