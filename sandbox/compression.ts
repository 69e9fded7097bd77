import { Readable } from 'node:stream';
import { createGzip, gzip } from 'node:zlib';
import { promisify } from 'node:util';

import type { FastifyInstance } from 'fastify';

const TEXT = /json|text|javascript|svg/;
const SMALL = 1000;

/** Sends texts compressed, as the real servers do, so that measured loading times mean something. */
export function compressTexts(server: FastifyInstance): void {
  server.addHook('onSend', async (request, reply, payload) => {
    const wanted =
      reply.statusCode === 200 &&
      request.method !== 'HEAD' &&
      String(request.headers['accept-encoding']).includes('gzip') &&
      TEXT.test(String(reply.getHeader('content-type')));
    if (!wanted) return payload;
    const isStream = payload instanceof Readable;
    if (!isStream && (typeof payload !== 'string' || payload.length < SMALL)) return payload;
    reply.header('content-encoding', 'gzip').header('vary', 'accept-encoding').removeHeader('content-length');
    return isStream ? payload.pipe(createGzip()) : promisify(gzip)(payload as string);
  });
}
