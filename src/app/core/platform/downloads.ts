import { Injectable } from '@angular/core';

export interface DownloadRequest {
  url: string;
  title: string;
  description: string;
  mimeType: string;
  /** Listed among the phone's downloads. */
  visible: boolean;
  destination: string;
}

/** Android's downloads. */
@Injectable({ providedIn: 'root' })
export class DownloadsPort {
  /** Resolves to the file's place once it is there. */
  async enqueue(request: DownloadRequest): Promise<string> {
    const { FileTransfer } = await import('@capacitor/file-transfer');
    const done = await FileTransfer.downloadFile({ url: request.url, path: request.destination });
    return done.path ?? request.destination;
  }
}
