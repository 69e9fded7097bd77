import type { FastifyReply } from 'fastify';

import type { SandboxState } from './state.ts';

export type Headers = Record<string, string | string[] | undefined>;

export interface SandboxCall {
  /** The state as it is now; a reset replaces it, so don't keep it between calls. */
  state: SandboxState;
  // What a client sends is unknown until the handler has looked at it.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  body: any;
  query: Record<string, string | undefined>;
  params: Record<string, string>;
  headers: Headers;
  reply: FastifyReply;
}

/** What it returns is sent; `reply.code(…)` and `reply.type(…)` set the rest. */
export type SandboxHandler = (call: SandboxCall) => unknown;

/** Handed to each area, which registers its operations with it. */
export interface SandboxApi {
  get(path: string, handler: SandboxHandler): void;
  post(path: string, handler: SandboxHandler): void;
}
