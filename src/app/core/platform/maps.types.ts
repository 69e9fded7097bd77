/** A place as the address searches list it. */
export interface PlacePrediction {
  place_id: string;
  description: string;
  structured_formatting: { main_text: string; secondary_text: string };
}

interface Text {
  text: string;
}
type Coordinate = number | (() => number);

/** The calls of the maps library that this app makes. */
export interface MapsLibrary {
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
