import { readFileSync } from 'node:fs';

import type { Text } from '../text.ts';

export interface SandboxVideo {
  id: number;
  /** In `sandbox/data/videos`; `scripts/make-videos.mjs` makes them. */
  file: string;
  title: Text;
  displaypriority: number;
  /** "H": a visit to the doctor at the clinic; else by video. */
  controls?: { appointmentType: string; resourceId: string; facility: string; speciality: string };
}

/** As somebody has entered them; the app brings them into their order. */
export const VIDEOS: SandboxVideo[] = [
  {
    id: 2,
    file: 'skin.mp4',
    title: {
      en: 'Skin and sun: Dr. Omar answers your questions',
      ar: 'البشرة والشمس: د. عمر يجيب عن أسئلتكم',
    },
    displaypriority: 2,
    controls: { appointmentType: 'V', resourceId: 'D3', facility: '10', speciality: 'DERM' },
  },
  {
    id: 3,
    file: 'walking.mp4',
    title: { en: 'Ten minutes of walking a day', ar: 'عشر دقائق من المشي كل يوم' },
    displaypriority: 3,
  },
  {
    id: 1,
    file: 'children.mp4',
    title: {
      en: 'Your child’s first check-up, with Dr. Huda',
      ar: 'الفحص الأول لطفلك مع د. هدى',
    },
    displaypriority: 1,
    controls: { appointmentType: 'H', resourceId: 'D6', facility: '10', speciality: 'PAED' },
  },
];

export function videoFile(name: string | undefined): Buffer | undefined {
  const video = VIDEOS.find(({ file }) => file === name);
  return video && readFileSync(new URL(`./videos/${video.file}`, import.meta.url));
}
