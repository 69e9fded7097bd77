import type { RecentPractitioner } from '../../core/master/master.types';
import { LoadPages } from '../../shared/widgets/load-state/load-pages';

const PER_PAGE = 20;

/** The doctors seen before. */
export class RecentList extends LoadPages<RecentPractitioner[]> {
  recentlyConsultAppts: RecentPractitioner[] = [];

  protected hasContent(): boolean {
    return this.recentlyConsultAppts.length > 0;
  }

  protected take(page: number, entries: RecentPractitioner[]): void {
    this.recentlyConsultAppts = page === 1 ? entries : [...this.recentlyConsultAppts, ...entries];
    this.page = page;
    this.last = entries.length < PER_PAGE;
  }
}
