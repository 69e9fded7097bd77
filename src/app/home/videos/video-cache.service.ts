import { Injectable } from '@angular/core';
import { openDB, type IDBPDatabase } from 'idb';

/** The number or text that the server has given to the video. */
export type VideoId = string | number;

interface CachedVideo {
  id: VideoId;
  blob: Blob;
}

/** Keeps whole videos on the device, beyond the app's end. Each operation fails where there is no database. */
@Injectable({ providedIn: 'root' })
export class VideoCacheService {
  private readonly dbName = 'videoCache';
  private readonly storeName = 'videos';

  async getVideo(id: VideoId): Promise<Blob | null> {
    const record = (await this.using((database) => database.get(this.storeName, id))) as CachedVideo | undefined;
    return record?.blob ?? null;
  }

  async storeVideo(id: VideoId, blob: Blob): Promise<void> {
    await this.using((database) => database.put(this.storeName, { id, blob } satisfies CachedVideo));
  }

  private async using<T>(work: (database: IDBPDatabase) => Promise<T>): Promise<T> {
    const database = await openDB(this.dbName, undefined, {
      upgrade: (made) => void made.createObjectStore(this.storeName, { keyPath: 'id' }),
    });
    try {
      return await work(database);
    } finally {
      // An open database would hold up its removal by another window.
      database.close();
    }
  }
}
