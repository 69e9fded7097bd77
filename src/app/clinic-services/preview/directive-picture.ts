import { LABORATORY } from '../data/durations';

export function directivePicture(code: string): string {
  return `assets/icon/addservice/${code === LABORATORY ? 'lab2' : 'radiology'}.svg`;
}
