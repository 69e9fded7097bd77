import { Injectable } from '@angular/core';
import { environment } from '../environment';
import type { Coordinate, MapsLibrary, PlacePrediction } from './maps.types';

export type GeocodeRequest = { location: { lat: number; lng: number } } | { placeId: string };

export interface GeocodeResult {
  formatted_address: string;
  address_components: { short_name: string; long_name: string; types: string[] }[];
  /** As numbers, whatever form the library uses. */
  location: { lat: number; lng: number };
}

export interface PinnedMap {
  /** Moves the pin there, and the map with it. */
  show(point: { lat: number; lng: number }): void;
  end(): void;
}

/** A map of about two kilometres. */
const ZOOM = 15;

/** The online maps and place-search service, there once a key has come with the configuration. */
@Injectable({ providedIn: 'root' })
export class MapsPort {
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

  private get library(): MapsLibrary | undefined {
    return (globalThis as { google?: { maps?: MapsLibrary } }).google?.maps;
  }

  /** Null when the service answers with any other status than "OK"; fails without the library. */
  async geocode(request: GeocodeRequest): Promise<GeocodeResult[] | null> {
    const library = await this.loaded();
    return new Promise((resolve) => {
      const answered = new library.Geocoder().geocode(request, (results, status) => {
        if (status !== 'OK' || !results) return resolve(null);
        resolve(results.map((result) => ({ ...result, location: asNumbers(result.geometry.location) })));
      });
      // Some versions also reject the promise that they return.
      if (answered instanceof Promise) answered.catch(() => resolve(null));
    });
  }

  /** Places whose names fit the text. Fails without the library, and when the service refuses. */
  async predictions(input: string, country?: string): Promise<PlacePrediction[]> {
    const { AutocompleteSuggestion } = (await this.loaded()).places;
    const { suggestions } = await AutocompleteSuggestion.fetchAutocompleteSuggestions({
      input,
      includedRegionCodes: country ? [country] : undefined,
    });
    return suggestions.flatMap(({ placePrediction: place }) =>
      place
        ? {
            place_id: place.placeId,
            description: place.text.text,
            structured_formatting: {
              main_text: place.mainText?.text ?? place.text.text,
              secondary_text: place.secondaryText?.text ?? '',
            },
          }
        : [],
    );
  }

  /** Draws a map with a pin that the patient can drag; `title` names the pin. Fails without the library. */
  async draw(
    element: HTMLElement,
    point: { lat: number; lng: number },
    title: string,
    dropped: (point: { lat: number; lng: number }) => void,
  ): Promise<PinnedMap> {
    const { Map, Marker, Animation } = await this.loaded();
    const map = new Map(element, {
      center: point,
      zoom: ZOOM,
      mapTypeId: 'roadmap',
      mapTypeControl: false,
      zoomControl: true,
      scaleControl: true,
      streetViewControl: true,
      fullscreenControl: true,
    });
    const pin = new Marker({ map, position: point, draggable: true, animation: Animation.DROP, title });
    pin.addListener('dragend', ({ latLng }) => latLng && dropped(asNumbers(latLng)));
    return {
      show: (next) => {
        pin.setPosition(next);
        map.panTo(next);
      },
      end: () => pin.setMap(null),
    };
  }

  private async loaded(): Promise<MapsLibrary> {
    if (!this.library && this.key) await this.load(this.key);
    if (!this.library) throw new Error('The maps service is not loaded.');
    return this.library;
  }
}

function asNumbers({ lat, lng }: { lat: Coordinate; lng: Coordinate }) {
  return {
    lat: typeof lat === 'function' ? lat() : lat,
    lng: typeof lng === 'function' ? lng() : lng,
  };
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
