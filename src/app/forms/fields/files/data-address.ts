/** A stored form may hold any address: only content that lies in the address itself is ever shown. */
export function isPicture(uri: unknown): boolean {
  return typeof uri === 'string' && /^data:image\//i.test(uri);
}

export function isPdf(uri: unknown): boolean {
  return typeof uri === 'string' && /^data:application\/pdf[;,]/i.test(uri);
}
