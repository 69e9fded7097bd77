import { Injectable, inject } from '@angular/core';
import { MapsScript } from './maps-script';
import type { Coordinate, LibraryMarker, MapPoint, MapsLibrary, PlacePrediction } from './maps.types';

export type GeocodeRequest = { location: MapPoint } | { placeId: string };

export interface GeocodeResult {
  formatted_address: string;
  address_components: { short_name: string; long_name: string; types: string[] }[];
  /** As numbers, whatever form the library uses. */
  location: MapPoint;
}

export interface PinnedMap {
  /** Moves the pin there, and the map with it. */
  show(point: MapPoint): void;
  end(): void;
}

/** Something on the map that can be chosen. */
export interface MapPlace extends MapPoint {
  /** Names its pin. */
  title: string;
}

export interface PlacesMap extends PinnedMap {
  /** Shows these places in place of the earlier ones, and none is chosen. One that isn't on the map keeps its number. */
  mark(places: readonly (MapPlace | undefined)[]): void;
  /** Brings this place into view; its pin bounces, and has a picture of its own. Without a number none is chosen. */
  choose(index?: number): void;
  /** Brings all points into view. */
  fit(points: readonly MapPoint[]): void;
}

/** What the patient does on the map; it comes from outside the app's zone. */
export interface PlacesMapEvents {
  /** Somewhere between the places. */
  tapped: (point: MapPoint) => void;
  chosen: (index: number) => void;
}

/** A map of about two kilometres. */
const ZOOM = 15;
/** Never nearer than this, in degrees: about 500 m. */
const MIN_SPAN = 0.005;
const PIN_SIZE = 35;
const CHOSEN_PIN_SIZE = 52;
/** The buttons at the right of a map. */
const CONTROLS = 40;

/** The online maps and place-search service. */
@Injectable({ providedIn: 'root' })
export class MapsPort {
  private readonly script = inject(MapsScript);

  /** Null when the service answers with any other status than "OK"; fails without the library. */
  async geocode(request: GeocodeRequest): Promise<GeocodeResult[] | null> {
    const library = await this.script.library();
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
    const { AutocompleteSuggestion } = (await this.script.library()).places;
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
    point: MapPoint,
    title: string,
    dropped: (point: MapPoint) => void,
  ): Promise<PinnedMap> {
    const library = await this.script.library();
    const map = newMap(library, element, point);
    const pin = new library.Marker({ map, position: point, draggable: true, animation: library.Animation.DROP, title });
    pin.addListener('dragend', ({ latLng }) => latLng && dropped(asNumbers(latLng)));
    return {
      show: (next) => {
        pin.setPosition(next);
        map.panTo(next);
      },
      end: () => pin.setMap(null),
    };
  }

  /**
   * Draws a map of places. `show` marks the point around which they lie; `title` names its pin; `icon` is the
   * picture of the others, `chosenIcon` that of the chosen one. Fails without the library.
   */
  async drawPlaces(
    element: HTMLElement,
    point: MapPoint,
    { title, icon, chosenIcon }: { title: string; icon: string; chosenIcon: string },
    hear: PlacesMapEvents,
  ): Promise<PlacesMap> {
    const library = await this.script.library();
    const { Animation, Marker, Size } = library;
    const map = newMap(library, element, point);
    map.addListener('click', ({ latLng }) => latLng && hear.tapped(asNumbers(latLng)));
    let here: LibraryMarker | undefined;
    const picture = { url: icon, scaledSize: new Size(PIN_SIZE, PIN_SIZE) };
    const chosenPicture = { url: chosenIcon, scaledSize: new Size(CHOSEN_PIN_SIZE, CHOSEN_PIN_SIZE) };
    let places: readonly (MapPlace | undefined)[] = [];
    let pins: (LibraryMarker | undefined)[] = [];
    let chosen: LibraryMarker | undefined;

    const choose = (index = -1) => {
      const [place, pin] = [places[index], pins[index]];
      if (pin === chosen) return;
      chosen?.setAnimation(null);
      chosen?.setIcon(picture);
      chosen?.setZIndex(0);
      chosen = pin;
      if (!place || !pin) return;
      if (!matchMedia('(prefers-reduced-motion: reduce)').matches) pin.setAnimation(Animation.BOUNCE);
      pin.setIcon(chosenPicture);
      pin.setZIndex(1);
      const { lat, lng } = place;
      if (!map.getBounds()?.contains({ lat, lng })) map.panTo({ lat, lng });
    };
    const clear = () => {
      choose();
      for (const pin of pins) pin?.setMap(null);
    };

    return {
      choose,
      show: (next) => {
        here ??= new Marker({ map, position: next, animation: Animation.DROP, title });
        here.setPosition(next);
        map.panTo(next);
      },
      mark: (next) => {
        clear();
        places = next;
        pins = next.map((place, index) => {
          if (!place) return undefined;
          const { lat, lng } = place;
          const pin = new Marker({ map, position: { lat, lng }, title: place.title, icon: picture });
          pin.addListener('click', () => hear.chosen(index));
          return pin;
        });
      },
      fit: (points) => {
        if (!points.length) return;
        const [south, north] = span(points.map(({ lat }) => lat));
        const [west, east] = span(points.map(({ lng }) => lng));
        const edge = PIN_SIZE + 8;
        // A pin stands above its point.
        const top = CHOSEN_PIN_SIZE + 8;
        map.fitBounds({ south, north, west, east }, { top, right: CONTROLS + edge, bottom: edge, left: edge });
      },
      end: () => {
        clear();
        here?.setMap(null);
      },
    };
  }
}

function newMap(library: MapsLibrary, element: HTMLElement, center: MapPoint) {
  return new library.Map(element, {
    center,
    zoom: ZOOM,
    mapTypeId: 'roadmap',
    mapTypeControl: false,
    zoomControl: true,
    scaleControl: true,
    streetViewControl: true,
    fullscreenControl: true,
    clickableIcons: false,
  });
}

/** From the least to the greatest. */
function span(values: number[]): [number, number] {
  const [least, greatest] = [Math.min(...values), Math.max(...values)];
  const missing = Math.max(0, MIN_SPAN - (greatest - least)) / 2;
  return [least - missing, greatest + missing];
}

function asNumbers({ lat, lng }: { lat: Coordinate; lng: Coordinate }) {
  return {
    lat: typeof lat === 'function' ? lat() : lat,
    lng: typeof lng === 'function' ? lng() : lng,
  };
}
