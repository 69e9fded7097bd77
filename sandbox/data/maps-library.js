// Sent to the browser as it stands: the few calls of the online maps and place-search library that the app makes.
// Streets are a bent grid that never ends; the plan beside this file draws it, once the first map asks for one.
(() => {
  const PLACES = [
    [24.7136, 46.6753, 'SA', 'palm-gate', 'Palm Gate Road, Al Nakheel, Riyadh', 'طريق بوابة النخيل, النخيل, الرياض'],
    [24.7743, 46.7386, 'SA', 'dawn-square', 'Dawn Square, Al Fajr, Riyadh', 'ميدان الفجر, الفجر, الرياض'],
    [24.6877, 46.7219, 'SA', 'cedar-street', 'Cedar Street, Al Arz, Riyadh', 'شارع الأرز, الأرز, الرياض'],
    [24.7338, 46.7653, 'SA', 'garden-lane', 'Garden Lane, Al Rawdah, Riyadh', 'درب الحديقة, الروضة, الرياض'],
    [21.5433, 39.1728, 'SA', 'harbour-road', 'Harbour Road, Al Corniche, Jeddah', 'طريق الميناء, الكورنيش, جدة'],
    [25.3548, 49.5866, 'SA', 'lake-road', 'Lake Road, Al Nuzha, Al Ahsa', 'طريق البحيرة, النزهة, الأحساء'],
  ].map(([lat, lng, country, id, en, ar]) => ({ lat, lng, country, id, en: en.split(', '), ar: ar.split(', ') }));
  const STREETS = {
    en: 'Orchard Lantern Pearl Falcon Saffron Olive Jasmine Harvest Copper Oasis Amber Meadow'.split(' '),
    ar: 'البستان الفانوس اللؤلؤ الصقر الزعفران الزيتون الياسمين الحصاد النحاس الواحة العنبر المرج'.split(' '),
  };
  /** No address is known further away from any place. */
  const FAR_KM = 15;
  /** A side of a square of the grid: 800 m in Riyadh. The whole earth is 1. */
  const SIDE = 2.2e-5;

  const language = () => (document.documentElement.lang === 'ar' ? 'ar' : 'en');
  const valueOf = (at) => (typeof at === 'function' ? at() : at);
  const numbers = ({ lat, lng }) => ({ lat: valueOf(lat), lng: valueOf(lng) });
  const project = ({ lat, lng }) => {
    const sine = Math.sin((lat * Math.PI) / 180);
    return [(lng + 180) / 360, 0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)];
  };
  const kilometres = (a, b) =>
    111.2 * Math.hypot(a.lat - b.lat, (a.lng - b.lng) * Math.cos(((a.lat + b.lat) * Math.PI) / 360));
  const nearest = (point) => {
    const [place] = [...PLACES].sort((a, b) => kilometres(a, point) - kilometres(b, point));
    return kilometres(place, point) <= FAR_KM ? place : undefined;
  };

  /** From 0 to 1, the same for the same numbers. */
  const chance = (i, j, of) => {
    const wave = Math.sin(i * 127.1 + j * 311.7 + of * 74.7) * 43758.5453;
    return wave - Math.floor(wave);
  };
  // Each place lies on the road that runs past it, and names it.
  const roads = new Map();
  const straight = new Map();
  for (const place of PLACES) {
    const [x, y] = project(place).map((at) => at / SIDE);
    const row = Math.round(y);
    roads.set(row, place);
    for (const column of [Math.floor(x) - 1, Math.floor(x), Math.floor(x) + 1, Math.floor(x) + 2])
      straight.set(`${column} ${row}`, y);
  }
  const corner = (i, j) => [
    (i + 0.36 * (chance(i, j, 1) - 0.5)) * SIDE,
    (straight.get(`${i} ${j}`) ?? j + 0.36 * (chance(i, j, 2) - 0.5)) * SIDE,
  ];
  const streetName = (isRow, line) => {
    const names = STREETS[language()];
    const name = names[(((line * 5 + (isRow ? 0 : 7)) % names.length) + names.length) % names.length];
    if (isRow && roads.has(line)) return roads.get(line)[language()][0];
    return language() === 'ar' ? `شارع ${name}` : `${name} Street`;
  };
  const streetAt = (point) => {
    const [x, y] = project(point);
    const [i, j] = [Math.floor(x / SIDE), Math.floor(y / SIDE)];
    const between = ([x1, y1], [x2, y2], along, at) =>
      along ? y1 + ((at - x1) / (x2 - x1)) * (y2 - y1) : x1 + ((at - y1) / (y2 - y1)) * (x2 - x1);
    const lines = [j - 1, j, j + 1, j + 2].map((row) => ({
      name: [true, row],
      away: Math.abs(between(corner(i, row), corner(i + 1, row), true, x) - y),
    }));
    for (const column of [i - 1, i, i + 1, i + 2])
      lines.push({
        name: [false, column],
        away: Math.abs(between(corner(column, j), corner(column, j + 1), false, y) - x),
      });
    return streetName(...lines.sort((a, b) => a.away - b.away)[0].name);
  };

  const listed = (names) => names.join(language() === 'ar' ? '، ' : ', ');
  const component = (name, ...types) => ({ types, short_name: name, long_name: name });
  const geometry = ({ lat, lng }) => ({ location: { lat: () => lat, lng: () => lng } });
  const answerFor = (id, { lat, lng }, [street, quarter, city]) => ({
    place_id: id,
    formatted_address: listed([street, quarter, city]),
    address_components: [
      component(street, 'route'),
      component(quarter, 'administrative_area_level_3', 'political'),
      component(city, 'locality', 'political'),
    ],
    geometry: geometry({ lat, lng }),
  });

  class Geocoder {
    geocode({ placeId, location }, answer) {
      setTimeout(() => {
        const point = location && numbers(location);
        const place = point ? nearest(point) : PLACES.find(({ id }) => id === placeId);
        if (place) {
          const [street, ...rest] = place[language()];
          const names = [point ? streetAt(point) : street, ...rest];
          return answer([answerFor(place.id, point ?? place, names)], 'OK');
        }
        if (!point) return answer(null, 'ZERO_RESULTS');
        const text = `${point.lat.toFixed(5)}, ${point.lng.toFixed(5)}`;
        const nowhere = { formatted_address: text, address_components: [], geometry: geometry(point) };
        return answer([nowhere], 'OK');
      });
    }
  }

  const AutocompleteSuggestion = {
    async fetchAutocompleteSuggestions({ input, includedRegionCodes }) {
      const wanted = input.trim().toLowerCase();
      const found = PLACES.filter(
        ({ en, ar, country }) =>
          [en, ar].some((names) => names.join(', ').toLowerCase().includes(wanted)) &&
          // Of two letters; three find nothing.
          (!includedRegionCodes || includedRegionCodes.some((code) => code.toUpperCase() === country)),
      );
      return {
        suggestions: found.map((place) => {
          const [street, ...rest] = place[language()];
          return {
            placePrediction: {
              placeId: place.id,
              text: { text: listed([street, ...rest]) },
              mainText: { text: street },
              secondaryText: { text: listed(rest) },
            },
          };
        }),
      };
    },
  };

  const PLAN = new URL('plan.js', document.currentScript.src);
  const grid = { SIDE, PLACES, project, chance, corner, streetName, language };

  const hit = ({ lat, lng }) => ({ latLng: { lat: () => lat, lng: () => lng } });

  class Map_ {
    constructor(element, { center, zoom }) {
      this.plan = import(PLAN).then(({ Plan }) => new Plan(element, numbers(center), zoom, grid));
      void this.plan.then((plan) => (this.drawn = plan));
    }
    addListener(event, hear) {
      if (event === 'click') void this.plan.then((plan) => (plan.tapped = (point) => hear(hit(point))));
    }
    getBounds() {
      return this.drawn && { contains: (point) => this.drawn.shows(numbers(point)) };
    }
    panTo(point) {
      void this.plan.then((plan) => plan.panTo(numbers(point)));
    }
    fitBounds(box, padding) {
      void this.plan.then((plan) => plan.fit(box, padding));
    }
  }

  class Marker {
    constructor({ map, position, title, draggable, icon }) {
      this.pin = map.plan.then((plan) => plan.addPin(numbers(position), { title, draggable, icon }));
    }
    addListener(event, hear) {
      void this.pin.then((pin) => {
        if (event === 'dragend') pin.dropped = (point) => hear(hit(point));
        if (event === 'click') pin.element.onclick = () => hear({});
      });
    }
    setPosition(point) {
      void this.pin.then((pin) => pin.moveTo(numbers(point)));
    }
    setAnimation(animation) {
      void this.pin.then((pin) => pin.element.classList.toggle('bounces', animation === Animation.BOUNCE));
    }
    setIcon(icon) {
      void this.pin.then((pin) => pin.showIcon(icon));
    }
    setZIndex(index) {
      void this.pin.then((pin) => (pin.element.style.zIndex = index));
    }
    setMap() {
      void this.pin.then((pin) => pin.remove());
    }
  }

  class Size {
    constructor(width, height) {
      Object.assign(this, { width, height });
    }
  }

  const Animation = { BOUNCE: 1, DROP: 2 };
  const places = { AutocompleteSuggestion };
  globalThis.google = { maps: { Animation, Geocoder, Map: Map_, Marker, Size, places, grid } };
})();
