import type { SandboxCall } from './api.ts';

export interface Part {
  text: string;
  /** Of a file. */
  mediaType?: string;
}

/** The parts of a multipart body, which arrives as text with one character for each byte. */
export function formParts({ body, headers }: Pick<SandboxCall, 'body' | 'headers'>): Partial<Record<string, Part>> {
  const boundary = /boundary="?([^";]+)/.exec(String(headers['content-type']))?.[1];
  const parts: Partial<Record<string, Part>> = {};
  for (const part of String(body).split(`--${boundary}`)) {
    const [, head = '', text = ''] = /^\r\n(.*?)\r\n\r\n(.*)\r\n$/s.exec(part) ?? [];
    const name = /; name="([^"]+)"/.exec(head)?.[1];
    if (!name) continue;
    const [, mediaType] = /content-type: ([^\r\n]+)/i.exec(head) ?? [];
    parts[name] = { text, mediaType };
  }
  return parts;
}
