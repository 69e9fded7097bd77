import { BusyOverlay } from './busy-overlay';

describe('BusyOverlay', () => {
  let onScreen: number;
  let created: number;
  let overlay: BusyOverlay;

  beforeEach(() => {
    vi.useFakeTimers();
    onScreen = created = 0;
    const later = (ms: number) => new Promise<void>((done) => setTimeout(done, ms));
    overlay = new BusyOverlay(async () => {
      created++;
      await later(50);
      return {
        present: () => later(20).then(() => void onScreen++),
        dismiss: () => later(20).then(() => void onScreen--),
      };
    });
  });

  it('shows one for overlapping requests, until the last has ended', async () => {
    overlay.start();
    overlay.start();
    await vi.advanceTimersByTimeAsync(100);
    overlay.stop();
    await vi.advanceTimersByTimeAsync(100);
    expect([created, onScreen]).toEqual([1, 1]);
    overlay.stop();
    await vi.advanceTimersByTimeAsync(100);
    expect(onScreen).toBe(0);
  });

  it('leaves nothing behind when the request ends before the overlay exists', async () => {
    overlay.start();
    overlay.stop();
    await vi.advanceTimersByTimeAsync(200);
    expect(onScreen).toBe(0);
  });

  it('shows again for a request that starts while the last overlay goes', async () => {
    overlay.start();
    await vi.advanceTimersByTimeAsync(100);
    overlay.stop();
    overlay.start();
    await vi.advanceTimersByTimeAsync(200);
    expect(onScreen).toBe(1);
  });

  it('outlives an overlay that fails', async () => {
    const failing = new BusyOverlay(() => Promise.reject(new Error('no overlay')));
    failing.start();
    await vi.advanceTimersByTimeAsync(10);
    expect(() => failing.stop()).not.toThrow();
  });
});
