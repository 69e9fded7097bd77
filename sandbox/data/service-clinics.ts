import type { Text } from '../text.ts';

export interface ServiceClinic {
  name: Text;
  /** Whose calendar it is. */
  resourceCode: string;
  resourceClass: string;
}

/** Where services are done without a doctor, by clinic code; each at every facility. */
export const SERVICE_CLINICS: Record<string, ServiceClinic> = {
  SVLAB: { name: { en: 'Laboratory', ar: 'المختبر' }, resourceCode: 'SVLABR', resourceClass: 'E' },
  SVRAD: { name: { en: 'Radiology', ar: 'الأشعة' }, resourceCode: 'SVRADR', resourceClass: 'E' },
  SVCHK: { name: { en: 'Check-ups', ar: 'الفحوص الشاملة' }, resourceCode: 'SVCHKR', resourceClass: 'E' },
};
