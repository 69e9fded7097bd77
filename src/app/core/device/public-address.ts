import { Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { environment } from '../environment';
import { httpClientWithoutInterceptor } from '../http/plain-http';

/** The address under which the internet sees this device; sign-in and Apple Pay send it along. */
@Injectable({ providedIn: 'root' })
export class PublicAddress {
  private readonly http = httpClientWithoutInterceptor();
  private myIP = '';

  /** Asks anew. Null on failure, and then the address known before stays. */
  async getMyip(): Promise<string | null | undefined> {
    try {
      this.myIP = await firstValueFrom(
        this.http.get(environment.PUBLIC_ADDRESS_URL, {
          params: { format: 'text' },
          headers: { 'Content-Type': 'text/plain; charset=utf-8' },
          responseType: 'text',
        }),
      );
      return this.myIP || undefined;
    } catch {
      return null;
    }
  }

  getMyPublicIP(): string {
    return this.myIP;
  }
}
