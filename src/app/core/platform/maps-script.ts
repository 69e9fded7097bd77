import { Injectable } from '@angular/core';
import { environment } from '../environment';
import type { MapsLibrary } from './maps.types';

/** The library of the online maps, there once a key has come with the configuration. */
@Injectable({ providedIn: 'root' })
export class MapsScript {
  private script?: Promise<void>;
  private key?: string;

  /** Adds the library to the page, once; a failed attempt is repeated when the library is needed. */
  load(key: string): Promise<void> {
    this.key = key;
    this.script ??= addScript(key).catch((failure: unknown) => {
      this.script = undefined;
      throw failure;
    });
    return this.script;
  }

  async library(): Promise<MapsLibrary> {
    if (!heldLibrary() && this.key) await this.load(this.key);
    const library = heldLibrary();
    if (!library) throw new Error('The maps service is not loaded.');
    return library;
  }
}

function heldLibrary(): MapsLibrary | undefined {
  return (globalThis as { google?: { maps?: MapsLibrary } }).google?.maps;
}

function addScript(key: string): Promise<void> {
  const address = new URL(environment.MAPS_SCRIPT_URL);
  address.search = new URLSearchParams({ v: '3', key, libraries: 'places' }).toString();
  return new Promise((resolve, reject) => {
    const script = document.createElement('script');
    script.src = address.href;
    script.onload = () => resolve();
    script.onerror = () => {
      script.remove();
      reject(new Error('The maps service could not be loaded.'));
    };
    document.head.append(script);
  });
}
