import { MapsPort } from './maps';

const suggest = vi.fn();
const library = { places: { AutocompleteSuggestion: { fetchAutocompleteSuggestions: suggest } } };

afterEach(() => vi.unstubAllGlobals());

it('fetches a library that the start has lost, and never calls a refusal an empty list', async () => {
  const scripts: HTMLScriptElement[] = [];
  vi.spyOn(document.head, 'append').mockImplementation((script) => void scripts.push(script as HTMLScriptElement));
  const maps = new MapsPort();
  const started = maps.load('key');
  scripts[0].onerror?.('lost');
  await expect(started).rejects.toThrow();

  const searched = maps.predictions('palm');
  vi.stubGlobal('google', { maps: library });
  suggest.mockResolvedValueOnce({ suggestions: [] }).mockRejectedValueOnce(new Error('refused'));
  scripts[1].onload?.(new Event('load'));
  await expect(searched).resolves.toEqual([]);
  await expect(maps.predictions('palm')).rejects.toThrow();
});

it('shows places in place of the earlier ones, tells of one, and lets its pin alone bounce', async () => {
  const news = { setContent: vi.fn<(text: HTMLElement) => void>(), open: vi.fn(), close: vi.fn() };
  const map = { addListener: vi.fn(), panTo: vi.fn(), fitBounds: vi.fn() };
  class Marker {
    static made: Marker[] = [];
    animation: number | null = null;
    isShown = true;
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
    setPosition() {}
    setMap() {
      this.isShown = false;
    }
  }
  const make = (made: object) =>
    function () {
      return made;
    };
  const maps = { Map: make(map), Marker, InfoWindow: make(news), Size: make({}), Animation: { BOUNCE: 1, DROP: 2 } };
  vi.stubGlobal('google', { maps });
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  const chosen = vi.fn();
  const texts = { title: 'You', icon: 'pin.svg' };
  const drawn = await new MapsPort().drawPlaces(document.body, { lat: 1, lng: 1 }, texts, { tapped: vi.fn(), chosen });
  const place = (title: string) => ({ title, text: '<b>1</b> Palm Street', lat: 1, lng: 1 });
  const shown = () => Marker.made.filter(({ isShown }) => isShown).map(({ options }) => options.title);

  drawn.show({ lat: 1, lng: 1 });
  drawn.mark([place('A'), undefined, place('C')]);
  Marker.made[2].tap?.();
  expect(chosen).toHaveBeenCalledWith(2);
  drawn.choose(0);
  drawn.choose(2);
  expect(Marker.made.map(({ animation }) => animation)).toEqual([null, null, 1]);
  expect(news.setContent.mock.lastCall?.[0].innerHTML).toBe('C\n&lt;b&gt;1&lt;/b&gt; Palm Street');
  drawn.choose(1);
  expect([Marker.made[2].animation, news.close.mock.calls.length]).toEqual([null, 2]);
  drawn.mark([place('D')]);
  expect(shown()).toEqual(['You', 'D']);
  // One point alone would bring the map as near as it goes.
  drawn.fit([{ lat: 1, lng: 1 }]);
  expect(map.fitBounds.mock.lastCall?.[0]).toEqual({ south: 0.9975, north: 1.0025, west: 0.9975, east: 1.0025 });
});
