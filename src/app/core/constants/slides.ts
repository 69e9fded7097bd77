export interface SliderOptions {
  readonly slidesPerView?: number;
  readonly loop?: boolean;
  readonly freeMode?: boolean;
  /** Milliseconds to the next slide. */
  readonly autoplay?: { readonly delay: number };
  readonly allowTouchMove?: boolean;
}
export const SLIDER_OPTIONS = {
  NORMAL: { slidesPerView: 3, loop: false, freeMode: true },
  HEADER: { slidesPerView: 1, loop: true, freeMode: false, autoplay: { delay: 5000 } },
  SPECIALITY: { slidesPerView: 1, loop: true, freeMode: false, autoplay: { delay: 5000 } },
  ONBOARDING: { allowTouchMove: true },
} as const satisfies Record<string, SliderOptions>;

export interface OnboardingSlide {
  readonly id: number;
  readonly imageUrl: string;
  readonly title: string;
  readonly subtitle: string;
}
export const ONBOARDING_SLIDES: readonly OnboardingSlide[] = [
  {
    id: 1,
    imageUrl: '../../../assets/icon/onboarding/1.svg',
    title: 'ONBOARDING#TITLE#SLIDE#TELEMEDICINE',
    subtitle: 'ONBOARDING#SUBTITLE#SLIDE#TELEMEDICINE',
  },
  {
    id: 2,
    imageUrl: '../../../assets/icon/onboarding/2.svg',
    title: 'ONBOARDING#TITLE#SLIDE#SELFCHECKIN',
    subtitle: 'ONBOARDING#SUBTITLE#SLIDE#SELFCHECKIN',
  },
  {
    id: 3,
    imageUrl: '../../../assets/icon/onboarding/3.svg',
    title: 'ONBOARDING#TITLE#SLIDE#APPTBOOK',
    subtitle: 'ONBOARDING#SUBTITLE#SLIDE#APPTBOOK',
  },
  {
    id: 4,
    imageUrl: '../../../assets/icon/onboarding/4.svg',
    title: 'ONBOARDING#TITLE#SLIDE#HEALTHREC',
    subtitle: 'ONBOARDING#SUBTITLE#SLIDE#HEALTHREC',
  },
];
