import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { provideMemoryStore } from '../../../testing/memory-store';
import { provideServer, server } from '../../../testing/server';
import { type PromotionalVideo, PromotionalVideos } from './promotional-videos';
import { VideoCacheService, type VideoId } from './video-cache.service';

const LIST = '/content/getActivePromotionalVideos';
const file = (type = 'video/mp4') => new Blob(['film'], { type });
const video = (id: VideoId, displaypriority?: number, src = `https://films.example/${id}.mp4`): PromotionalVideo => ({
  id,
  src,
  displaypriority,
});

function setUp(device?: Map<VideoId, Blob>) {
  const cache = {
    getVideo: async (id: VideoId) => device?.get(id) ?? null,
    storeVideo: async (id: VideoId, blob: Blob) => void device?.set(id, blob),
  };
  TestBed.configureTestingModule({
    providers: [
      provideServer(),
      provideMemoryStore(),
      provideRouter([]),
      { provide: NavController, useValue: {} },
      ...(device ? [{ provide: VideoCacheService, useValue: cache }] : []),
    ],
  });
  let made = 0;
  URL.createObjectURL = () => `blob:${++made}`;
  const log = vi.spyOn(console, 'debug').mockReturnValue();
  const videos = TestBed.inject(PromotionalVideos);
  return {
    log,
    videos,
    addresses: () => videos.vidoeList.map((entry) => videos.addressOf(entry)),
    async load(list: PromotionalVideo[]) {
      videos.load$.subscribe({ error: () => undefined });
      await server.answer(LIST, list);
    },
  };
}

describe('the videos', () => {
  it('are fetched one after the other, in their order, and each only once', async () => {
    const device = new Map<VideoId, Blob>([[4, file()]]);
    const { load, videos, addresses } = setUp(device);
    const list = () => [video('3', 3), video(1, 1), video(2, 2), video(4, 4)];
    await load(list());
    expect(videos.vidoeList.map(({ id }) => id)).toEqual([1, 2, '3', 4]);
    await server.fail('1.mp4', null, 404);
    // Each answer is the only open request's.
    const none = () => TestBed.inject(HttpTestingController).expectNone(({ url }) => url.endsWith('3.mp4'));
    none();
    await server.answerWhole('2.mp4', file('application/octet-stream'));
    await server.answerWhole('3.mp4', file());
    await vi.waitFor(() =>
      expect(addresses()).toEqual(['https://films.example/1.mp4', 'https://films.example/2.mp4', 'blob:1', 'blob:2']),
    );
    expect([...device.keys()]).toEqual([4, '3']);

    await load(list());
    await server.answerWhole('1.mp4', file());
    await server.answerWhole('2.mp4', file());
    await vi.waitFor(() => expect(addresses()).toEqual(['blob:3', 'blob:4', 'blob:1', 'blob:2']));
    server.expectIdle();
  });

  it('play from the server where the device has no database', async () => {
    const { load, addresses, log } = setUp();
    await load([video(1), video(2)]);
    await vi.waitFor(() => expect(log).toHaveBeenCalledTimes(2));
    server.expectIdle();
    expect(addresses()).toEqual(['https://films.example/1.mp4', 'https://films.example/2.mp4']);
  });

  it('have addresses of the web alone', async () => {
    const { load, addresses } = setUp();
    await load([video(1, 1, 'javascript:alert(1)'), video(2, 2, 'data:video/mp4,x'), video(3, 3, '/films/3.mp4')]);
    expect(addresses()).toEqual([null, null, `${location.origin}/films/3.mp4`]);
  });

  it('stay when a later answer is empty or a failure', async () => {
    const { load, videos } = setUp();
    await load([video(1)]);
    await load([]);
    videos.load$.subscribe({ error: () => undefined });
    await server.fail(LIST);
    expect(videos.vidoeList).toHaveLength(1);
  });
});
