import { type Observable, Subscription, throwIfEmpty } from 'rxjs';

import type { RecentPractitioner } from '../../core/master/master.types';
import type { Loadable, LoadState } from '../../shared/widgets/load-state/load';

const PER_PAGE = 20;

/** The doctors seen before, which the server gives page by page. */
export class RecentList implements Loadable {
  recentlyConsultAppts: RecentPractitioner[] = [];
  /** The last one that arrived. */
  page = 0;
  last = false;
  fetching = false;
  failed = false;

  private request = Subscription.EMPTY;

  /** A page that ends without an answer has failed. */
  constructor(private readonly getPage: (page: number) => Observable<RecentPractitioner[]>) {}

  get hasMore(): boolean {
    return this.page > 0 && !this.last;
  }

  state(): LoadState {
    if (this.recentlyConsultAppts.length) return 'content';
    if (this.failed) return 'failed';
    return this.page ? 'empty' : 'loading';
  }

  /** From the beginning; what is shown stays until the answer is there. */
  load(): void {
    this.fetch(1);
  }

  /** The next page, also after it has failed. */
  fetchContent(): void {
    if (this.hasMore && !this.fetching) this.fetch(this.page + 1);
  }

  stop(): void {
    this.request.unsubscribe();
  }

  private fetch(page: number): void {
    this.request.unsubscribe();
    this.fetching = true;
    this.failed = false;
    this.request = this.getPage(page)
      .pipe(throwIfEmpty())
      .subscribe({
        next: (entries) => {
          this.recentlyConsultAppts = page === 1 ? entries : [...this.recentlyConsultAppts, ...entries];
          this.page = page;
          this.last = entries.length < PER_PAGE;
          this.fetching = false;
        },
        error: () => {
          this.fetching = false;
          this.failed = true;
        },
      });
  }
}
