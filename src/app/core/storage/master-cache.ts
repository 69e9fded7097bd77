import { Injectable, inject } from '@angular/core';
import { catchError, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import type { MasterDataEntry, MasterDataHeader } from '../master/master.types';
import { AppStorageService } from './app-storage.service';

/** Master data as the device keeps it between starts. */
@Injectable({ providedIn: 'root' })
export class MasterCache {
  private readonly storage = inject(AppStorageService);

  /** Null when nothing readable is stored. */
  getHeaders(): Observable<MasterDataHeader[] | null> {
    return this.storage.getFromAppStorage('APP_MASTER_HEADERS').pipe(
      map((text) => readList<MasterDataHeader>(text)),
      catchError(() => of(null)),
    );
  }

  getContents(): Observable<MasterDataEntry[] | null> {
    return this.storage.getFromLocalStorage<string>('APP_MASTER_CONTENT').pipe(
      map((text) => readList<MasterDataEntry>(text)),
      catchError(() => of(null)),
    );
  }

  setHeaderData(headers: MasterDataHeader[]): Promise<boolean> {
    return this.storage.setToAppStorage('APP_MASTER_HEADERS', JSON.stringify(headers));
  }

  /** False when the device has no room for it. */
  setContentData(entries: MasterDataEntry[]): boolean {
    return this.storage.setToLocalStorage('APP_MASTER_CONTENT', JSON.stringify(entries));
  }
}

function readList<T>(text: string | null): T[] | null {
  const value = text ? (JSON.parse(text) as unknown) : null;
  return Array.isArray(value) ? (value as T[]) : null;
}
