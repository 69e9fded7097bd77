import { Injectable, inject } from '@angular/core';
import { catchError, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { AppStorageService } from '../storage/app-storage.service';

export interface SearchGroup {
  resultGroup: string;
  icon?: string;
  [field: string]: unknown;
}
export interface SearchOption {
  name: string;
  id?: string;
  searchValue?: unknown;
  localArray?: unknown;
  [field: string]: unknown;
}
export interface SearchHistoryEntry {
  resultGroup: string;
  name: string;
  icon?: string;
  searchValue?: unknown;
  localArray?: unknown;
  selectedOption: SearchOption;
  id?: string;
}

/** What the patient chose from earlier searches for doctors and clinics, newest first. */
@Injectable({ providedIn: 'root' })
export class SearchHistory {
  private readonly storage = inject(AppStorageService);

  getDiscoverySearch(): Observable<SearchHistoryEntry[]> {
    return this.storage.getFromAppStorage('APP_SEARCH_STRING').pipe(
      map((text) => (text ? (JSON.parse(text) as SearchHistoryEntry[]) : [])),
      catchError(() => of([])),
    );
  }

  /** A choice that is known already keeps its place. */
  updateDiscoverySearch(group: SearchGroup, option: SearchOption): void {
    const { resultGroup, icon } = group;
    const { name, searchValue, localArray } = option;
    const entry: SearchHistoryEntry = { resultGroup, name, icon, searchValue, localArray, selectedOption: option };
    if (resultGroup === 'practitioner') entry.id = option.id;
    this.getDiscoverySearch().subscribe((history) => {
      const known = history.some((earlier) => earlier.resultGroup === resultGroup && earlier.name === name);
      void this.storage.setToAppStorage('APP_SEARCH_STRING', JSON.stringify(known ? history : [entry, ...history]));
    });
  }
}
