import type { FormAttachment } from '../../model/form.types';

/** A stored form may hold any address: only content that lies in the address itself is ever shown. */
export function isPicture(uri: unknown): boolean {
  return typeof uri === 'string' && /^data:image\//i.test(uri);
}

export function isPdf(uri: unknown): boolean {
  return typeof uri === 'string' && /^data:application\/pdf[;,]/i.test(uri);
}

/** The chosen file's own name, where it is known. Photos are sent as JPEG, whatever they were. */
export function attachmentName({ type, uri }: Pick<FormAttachment, 'type' | 'uri'>, name?: string): string {
  if (type === 'pdf') return name || 'file.pdf';
  if (!name) return 'photo.jpg';
  const isRenamed = /^data:image\/jpeg/i.test(uri) && !/\.jpe?g$/i.test(name);
  return isRenamed ? `${name.replace(/\.[^.]*$/, '')}.jpg` : name;
}
