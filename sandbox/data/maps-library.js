// Sent to the browser as it stands: the few calls of the online maps and place-search library that the app makes.
(() => {
  const PLACES = [
    ['palm-gate', 'Palm Gate Road', 'Al Nakheel', 'Riyadh', 'SAU', 24.7136, 46.6753],
    ['dawn-square', 'Dawn Square', 'Al Fajr', 'Riyadh', 'SAU', 24.7743, 46.7386],
    ['cedar-street', 'Cedar Street', 'Al Arz', 'Riyadh', 'SAU', 24.6877, 46.7219],
    ['garden-lane', 'Garden Lane', 'Al Rawdah', 'Riyadh', 'SAU', 24.7338, 46.7653],
    ['harbour-road', 'Harbour Road', 'Al Corniche', 'Jeddah', 'SAU', 21.5433, 39.1728],
    ['lake-road', 'Lake Road', 'Marine Ward', 'Kochi', 'IND', 9.9312, 76.2673],
  ].map(([id, street, district, city, country, lat, lng]) => ({ id, street, district, city, country, lat, lng }));

  const textOf = ({ street, district, city }) => [street, district, city].join(', ');
  const component = (name, ...types) => ({ types, short_name: name, long_name: name });
  const distance = (a, b) => Math.hypot(a.lat - b.lat, a.lng - b.lng);

  class Geocoder {
    geocode({ placeId, location }, answer) {
      const place = location
        ? [...PLACES].sort((a, b) => distance(a, location) - distance(b, location))[0]
        : PLACES.find(({ id }) => id === placeId);
      setTimeout(() => {
        if (!place) return answer(null, 'ZERO_RESULTS');
        const result = {
          place_id: place.id,
          formatted_address: textOf(place),
          address_components: [
            component(place.street, 'route'),
            component(place.district, 'administrative_area_level_3', 'political'),
            component(place.city, 'locality', 'political'),
          ],
          geometry: { location: { lat: () => place.lat, lng: () => place.lng } },
        };
        return answer([result], 'OK');
      });
    }
  }

  const AutocompleteSuggestion = {
    async fetchAutocompleteSuggestions({ input, includedRegionCodes }) {
      const wanted = input.trim().toLowerCase();
      const found = PLACES.filter(
        (place) =>
          textOf(place).toLowerCase().includes(wanted) &&
          // Two letters or three, in either case.
          (!includedRegionCodes || includedRegionCodes.some((code) => place.country.startsWith(code.toUpperCase()))),
      );
      return {
        suggestions: found.map((place) => ({
          placePrediction: {
            placeId: place.id,
            text: { text: textOf(place) },
            mainText: { text: place.street },
            secondaryText: { text: `${place.district}, ${place.city}` },
          },
        })),
      };
    },
  };

  globalThis.google = { maps: { Geocoder, places: { AutocompleteSuggestion } } };
})();
