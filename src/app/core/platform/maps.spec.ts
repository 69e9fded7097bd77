import { TestBed } from '@angular/core/testing';
import { MapsPort } from './maps';
import { MapsScript } from './maps-script';
import type { MapPoint } from './maps.types';

const suggest = vi.fn();
const library = { places: { AutocompleteSuggestion: { fetchAutocompleteSuggestions: suggest } } };

afterEach(() => vi.unstubAllGlobals());

it('fetches a library that the start has lost, and never calls a refusal an empty list', async () => {
  const scripts: HTMLScriptElement[] = [];
  vi.spyOn(document.head, 'append').mockImplementation((script) => void scripts.push(script as HTMLScriptElement));
  const maps = TestBed.inject(MapsPort);
  const started = TestBed.inject(MapsScript).load('key');
  scripts[0].onerror?.('lost');
  await expect(started).rejects.toThrow();

  const searched = maps.predictions('palm');
  vi.stubGlobal('google', { maps: library });
  suggest.mockResolvedValueOnce({ suggestions: [] }).mockRejectedValueOnce(new Error('refused'));
  scripts[1].onload?.(new Event('load'));
  await expect(searched).resolves.toEqual([]);
  await expect(maps.predictions('palm')).rejects.toThrow();
});

it('shows places in place of the earlier ones; the chosen one alone bounces, and looks otherwise', async () => {
  const map = {
    addListener: vi.fn(),
    panTo: vi.fn(),
    fitBounds: vi.fn(),
    getBounds: () => ({ contains: ({ lat }: MapPoint) => lat < 9 }),
  };
  class Marker {
    static made: Marker[] = [];
    animation: number | null = null;
    isShown = true;
    picture?: string;
    tap?: () => void;
    constructor(readonly options: { title: string }) {
      Marker.made.push(this);
    }
    addListener(_event: string, hear: () => void) {
      this.tap = hear;
    }
    setAnimation(animation: number | null) {
      this.animation = animation;
    }
    setIcon({ url }: { url: string }) {
      this.picture = url;
    }
    setZIndex() {}
    setPosition() {}
    setMap() {
      this.isShown = false;
    }
  }
  const make = (made: object) =>
    function () {
      return made;
    };
  const maps = { Map: make(map), Marker, Size: make({}), Animation: { BOUNCE: 1, DROP: 2 } };
  vi.stubGlobal('google', { maps });
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  const chosen = vi.fn();
  const texts = { title: 'You', icon: 'pin.svg', chosenIcon: 'chosen.svg' };
  const drawn = await TestBed.inject(MapsPort).drawPlaces(document.body, { lat: 1, lng: 1 }, texts, {
    tapped: vi.fn(),
    chosen,
  });
  const place = (title: string) => ({ title, lat: 1, lng: 1 });
  const shown = () => Marker.made.filter(({ isShown }) => isShown).map(({ options }) => options.title);

  drawn.show({ lat: 1, lng: 1 });
  drawn.mark([place('A'), undefined, place('C')]);
  Marker.made[2].tap?.();
  expect(chosen).toHaveBeenCalledWith(2);
  drawn.choose(0);
  drawn.choose(2);
  const looks = () => Marker.made.slice(1).map(({ animation, picture }) => [animation, picture]);
  expect(looks()).toEqual([
    [null, 'pin.svg'],
    [1, 'chosen.svg'],
  ]);
  expect(map.panTo).toHaveBeenCalledOnce();
  drawn.choose(1);
  expect(looks()[1]).toEqual([null, 'pin.svg']);
  drawn.mark([{ ...place('D'), lat: 9 }]);
  drawn.choose(0);
  expect(map.panTo).toHaveBeenLastCalledWith({ lat: 9, lng: 1 });
  expect(shown()).toEqual(['You', 'D']);
  // One point alone would bring the map as near as it goes.
  drawn.fit([{ lat: 1, lng: 1 }]);
  expect(map.fitBounds.mock.lastCall?.[0]).toEqual({ south: 0.9975, north: 1.0025, west: 0.9975, east: 1.0025 });
});
