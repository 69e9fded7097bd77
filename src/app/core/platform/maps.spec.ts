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
