import type { ApiResponse } from './api-response.types';

/** The reply that means "done", and what the caller gets of it. */
export interface Expected<T> {
  isMet: (reply: unknown) => boolean;
  take: (reply: unknown) => T;
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** A record with something in it. */
export function isFilled(value: unknown): boolean {
  return isRecord(value) && Object.keys(value).length > 0;
}

function data<T>(fits: (data: Partial<T> | null | undefined) => unknown): Expected<T> {
  return {
    isMet: (reply) => isRecord(reply) && reply['status'] === 'SUCCESS' && !!fits(reply['data'] as T),
    take: (reply) => (reply as ApiResponse<T>).data,
  };
}

/** What an operation expects of its reply. All but the last two want the status "SUCCESS"; the first four yield `data`. */
export const expects = {
  /** For a step that makes nothing. */
  success: <T = unknown>() => data<T>(() => true),

  /** A record; each named field has a value. */
  record: <T>(...fields: (keyof T & string)[]) =>
    data<T>((record: unknown) => isRecord(record) && fields.every((field) => record[field])),

  list: <Item>() => data<Item[]>(Array.isArray),

  /** Whatever passes the test. */
  data,

  /** The same, but yields the whole reply. */
  whole: <T>({ isMet }: Expected<T>): Expected<ApiResponse<T>> => ({ isMet, take: (reply) => reply as ApiResponse<T> }),

  /** A list that some servers send without the envelope. */
  listOrBare: <Item>(isList: (value: unknown) => boolean = Array.isArray): Expected<Item[]> => ({
    isMet: (reply) => isList(reply) || data(isList).isMet(reply),
    take: (reply) => (Array.isArray(reply) ? (reply as Item[]) : (reply as ApiResponse<Item[]>).data),
  }),

  /** For an operation whose reply is no envelope: the test alone decides. Yields the reply. */
  bare: <T>(fits: (reply: Partial<T>) => unknown): Expected<T> => ({
    isMet: (reply) => typeof reply === 'object' && reply !== null && !!fits(reply),
    take: (reply) => reply as T,
  }),
};
