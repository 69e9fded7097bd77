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

export interface MapPoint {
  lat: number;
  lng: number;
}
interface Hit {
  latLng?: { lat: Coordinate; lng: Coordinate };
}
interface LibraryMap {
  addListener(event: 'click', hear: (hit: Hit) => void): unknown;
  panTo(point: MapPoint): void;
  /** Nothing until the map is drawn. */
  getBounds(): { contains(point: MapPoint): boolean } | undefined;
  fitBounds(
    box: { north: number; south: number; east: number; west: number },
    padding: { top: number; right: number; bottom: number; left: number },
  ): void;
}
export interface MarkerIcon {
  url: string;
  scaledSize: object;
}

export interface LibraryMarker {
  addListener(event: 'click' | 'dragend', hear: (hit: Hit) => void): unknown;
  setPosition(point: MapPoint): void;
  setAnimation(animation: number | null): void;
  setIcon(icon: MarkerIcon): void;
  setZIndex(index: number): void;
  setMap(map: null): void;
}

/** The calls of the maps library that this app makes. */
export interface MapsLibrary {
  Map: new (
    element: HTMLElement,
    options: {
      center: MapPoint;
      zoom: number;
      mapTypeId: 'roadmap';
      mapTypeControl: boolean;
      zoomControl: boolean;
      scaleControl: boolean;
      streetViewControl: boolean;
      fullscreenControl: boolean;
      /** Shops and the like tell of themselves when tapped. */
      clickableIcons: boolean;
    },
  ) => LibraryMap;
  Marker: new (options: {
    map: LibraryMap;
    position: MapPoint;
    title: string;
    draggable?: boolean;
    animation?: number;
    icon?: MarkerIcon;
  }) => LibraryMarker;
  Size: new (width: number, height: number) => object;
  Animation: { DROP: number; BOUNCE: number };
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
