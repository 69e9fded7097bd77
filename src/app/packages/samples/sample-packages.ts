import type { LocalizedText } from '../../core/master/master.types';

// All that the sample pages show. No server stands behind them, and their texts are English in every language.

export interface SamplePackage {
  code: string;
  name: LocalizedText;
  detail: {
    locale: string;
    description: string;
    imageURL: string;
    /** HTML */
    packageContent: string;
    /** With its currency. */
    packagePrice: string;
    currency: string;
  }[];
  about?: string;
  tests?: number;
  consultations?: number;
}

/** What is booked: the package's name and price. */
export interface SampleBooking {
  packageName: string;
  packagePrice: string;
}

const ABOUT =
  'Come to the clinic on the ground floor ten minutes before your time. The visit takes about an hour, and the results are in your health records on the next day.';

function sample(
  code: string,
  name: string,
  packagePrice: string,
  picture: string,
  contents: string[],
  counts: Partial<SamplePackage> = {},
): SamplePackage {
  const packageContent = `<ul>${contents.map((content) => `<li>${content}</li>`).join('')}</ul>`;
  const imageURL = `./assets/art/${picture}.svg`;
  return {
    code,
    name: [{ locale: 'en', name }],
    detail: [{ locale: 'en', description: name, imageURL, packageContent, packagePrice, currency: 'SAR' }],
    about: ABOUT,
    ...counts,
  };
}

export const SAMPLE_PACKAGES: SamplePackage[] = [
  sample('S1', 'Basic check', 'SAR 299.00', 'clinic-visit', ['Blood count', 'Blood sugar', 'Blood pressure'], {
    tests: 3,
    consultations: 1,
  }),
  sample('S2', 'Check with a doctor', 'SAR 449.00', 'doctor', ['Blood count', 'Cholesterol', 'Doctor’s review']),
  sample('S2', 'Check by video', 'SAR 399.00', 'video-visit', ['Blood count', 'Cholesterol', 'Video consultation']),
  sample('S3', 'Family check', 'SAR 899.00', 'clinic-visit', [
    'Two adults and two children',
    'Blood count',
    'Eye test',
  ]),
];

export const SAMPLE_LOCATION = 'Voran Palm Gate';
