import { Injectable, inject } from '@angular/core';
import { catchError, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { MasterDataEntry, MasterDataHeader } from '../master/master.types';
import { AppStorageService } from './app-storage.service';

export interface StoredEntry extends MasterDataEntry {
  /** Not in what an earlier app has stored, which kept codes as numbers that replies now bring as texts. */
  hasTextCodes?: true;
}

/** Master data as the device keeps it between starts. */
@Injectable({ providedIn: 'root' })
export class MasterCache {
  private readonly storage = inject(AppStorageService);

  /** Null when nothing readable is stored. */
  getHeaders(): Observable<MasterDataHeader[] | null> {
    return this.storage.getFromAppStorage('APP_MASTER_HEADERS').pipe(
      map(readHeaders),
      catchError(() => of(null)),
    );
  }

  getContents(): Observable<StoredEntry[] | null> {
    return this.storage.getFromLocalStorage<unknown>('APP_MASTER_CONTENT').pipe(
      switchMap((list) => (list ? of(list) : this.getOverflow())),
      map((list) => (Array.isArray(list) ? (list as StoredEntry[]) : null)),
    );
  }

  setHeaderData(headers: MasterDataHeader[]): Promise<boolean> {
    return this.storage.setToAppStorage('APP_MASTER_HEADERS', JSON.stringify(headers));
  }

  /** False when the device has no room for it. */
  setContentData(entries: MasterDataEntry[]): Promise<boolean> {
    const stored = entries.map((entry): StoredEntry => ({ ...entry, hasTextCodes: true }));
    return this.storage.setToLargeStorage('APP_MASTER_CONTENT', stored);
  }

  /** A first start has no headers, and needn't wait for a database in which nothing lies. */
  private getOverflow(): Observable<unknown> {
    return this.getHeaders().pipe(
      switchMap((headers) => (headers ? this.storage.getFromOverflow('APP_MASTER_CONTENT') : of(null))),
    );
  }
}

function readHeaders(text: string | null): MasterDataHeader[] | null {
  const headers = text ? (JSON.parse(text) as unknown) : null;
  return Array.isArray(headers) ? (headers as MasterDataHeader[]) : null;
}
