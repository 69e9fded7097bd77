import type { FastifyReply } from 'fastify';

import { notFound, type SandboxApi } from '../api.ts';
import { VIDEOS, videoFile } from '../data/videos.ts';
import { findBooked } from '../rules/bookings.ts';
import { statePart } from '../state.ts';

/** How often each video was opened, and the appointments that were booked from it. */
const counts = statePart(() => new Map(VIDEOS.map(({ id }) => [id, { seen: 0, bookings: [] as string[] }])));

/** The provider's short videos, which home shows. */
export function videos(api: SandboxApi): void {
  api.publicPlatform('/content/getActivePromotionalVideos', ({ language, origin }) =>
    VIDEOS.map(({ file, title, controls, ...video }) => ({
      ...video,
      title: title[language],
      src: `${origin}/static/videos/${file}`,
      canbookappointment: controls ? 'Y' : 'N',
      controls,
    })),
  );

  api.publicPlatform('/content/updateVideoSeenCount', ({ state, body }) => {
    const count = countOf(counts(state), body.id);
    count.seen++;
    return count;
  });

  api.platform('/content/updateApptCountonVideo', ({ state, account, body }) => {
    const count = countOf(counts(state), body.id);
    const { appointmentId } = findBooked(state, account, body.apptRefNumber);
    if (!count.bookings.includes(appointmentId)) count.bookings.push(appointmentId);
    return count;
  });

  api.get('/static/videos/:file', ({ params, headers, reply }) => {
    const content = videoFile(params['file']);
    return content ? sendRange(reply.type('video/mp4'), content, headers['range']) : reply.callNotFound();
  });
}

function countOf<T>(all: Map<number, T>, id: unknown): T {
  const count = all.get(Number(id));
  if (!count) throw notFound({ en: 'Video', ar: 'الفيديو' });
  return count;
}

/** Players ask for parts of a file, and some play nothing that comes whole. */
function sendRange(reply: FastifyReply, content: Buffer, range: unknown): Buffer | FastifyReply {
  reply.header('accept-ranges', 'bytes');
  const [, from = '', to = ''] = /^bytes=(\d*)-(\d*)$/.exec(String(range)) ?? [];
  if (!from && !to) return content;
  const last = content.length - 1;
  const start = from ? Number(from) : Math.max(0, content.length - Number(to));
  const end = from && to ? Math.min(Number(to), last) : last;
  if (start > end) return reply.code(416).header('content-range', `bytes */${content.length}`).send();
  reply.code(206).header('content-range', `bytes ${start}-${end}/${content.length}`);
  return content.subarray(start, end + 1);
}
