/**
 * One look on every device: the large page titles exist in this mode only. Ionic listens for the back button only on
 * phones by itself, and browser tests press it too.
 */
export const IONIC_CONFIG = {
  useSetInputAPI: true,
  mode: 'ios',
  backButtonText: '',
  hardwareBackButton: true,
} as const;
