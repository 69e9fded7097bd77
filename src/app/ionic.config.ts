/** One look on every device: the large page titles exist in this mode only. */
export const IONIC_CONFIG = { useSetInputAPI: true, mode: 'ios', backButtonText: '' } as const;
