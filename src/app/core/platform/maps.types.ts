/** A place as the address searches list it. */
export interface PlacePrediction {
  place_id: string;
  description: string;
  structured_formatting: { main_text: string; secondary_text: string };
}

interface Text {
  text: string;
}
/** A number, or a call that gives it, as the versions of the library have it. */
export type Coordinate = number | (() => number);

interface Point {
  lat: number;
  lng: number;
}
interface LibraryMap {
  panTo(point: Point): void;
}

/** The calls of the maps library that this app makes. */
export interface MapsLibrary {
  Map: new (
    element: HTMLElement,
    options: {
      center: Point;
      zoom: number;
      mapTypeId: 'roadmap';
      mapTypeControl: boolean;
      zoomControl: boolean;
      scaleControl: boolean;
      streetViewControl: boolean;
      fullscreenControl: boolean;
    },
  ) => LibraryMap;
  Marker: new (options: { map: LibraryMap; position: Point; draggable: boolean; animation: number; title: string }) => {
    addListener(event: 'dragend', hear: (drop: { latLng?: { lat: Coordinate; lng: Coordinate } }) => void): unknown;
    setPosition(point: Point): void;
    setMap(map: null): void;
  };
  Animation: { DROP: number };
  Geocoder: new () => {
    geocode(
      request: object,
      answer: (
        results:
          | {
              formatted_address: string;
              address_components: { short_name: string; long_name: string; types: string[] }[];
              geometry: { location: { lat: Coordinate; lng: Coordinate } };
            }[]
          | null,
        status: string,
      ) => void,
    ): unknown;
  };
  places: {
    AutocompleteSuggestion: {
      fetchAutocompleteSuggestions(request: { input: string; includedRegionCodes?: string[] }): Promise<{
        suggestions: {
          placePrediction: { placeId: string; text: Text; mainText?: Text; secondaryText?: Text } | null;
        }[];
      }>;
    };
  };
}
