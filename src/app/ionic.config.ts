/**
 * One look on every device: the large page titles exist in this mode only. Ionic by itself listens for the back button
 * on phones only; in a browser, tests press it.
 */
export const IONIC_CONFIG = {
  useSetInputAPI: true,
  mode: 'ios',
  backButtonText: '',
  hardwareBackButton: true,
} as const;
