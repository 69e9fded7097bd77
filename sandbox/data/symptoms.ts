import type { SymptomSearchResult } from '../../src/app/discovery/data/discovery.types.ts';
import { localized, type Text } from '../text.ts';

/** Each with the specialities that treat it. */
export const SYMPTOMS: SymptomSearchResult[] = [
  symptom({ en: 'Fever', ar: 'حمى' }, 'FAM', 'PAED'),
  symptom({ en: 'Cough', ar: 'سعال' }, 'FAM', 'PAED', 'ENT'),
  symptom({ en: 'Chest pain', ar: 'ألم في الصدر' }, 'CARD'),
  symptom({ en: 'Back pain', ar: 'ألم في الظهر' }, 'ORTH', 'FAM'),
  symptom({ en: 'Toothache', ar: 'ألم في الأسنان' }, 'DENT'),
  symptom({ en: 'Sore throat', ar: 'التهاب الحلق' }, 'ENT', 'FAM'),
  symptom({ en: 'Rash', ar: 'طفح جلدي' }, 'DERM'),
  symptom({ en: 'Blurred vision', ar: 'تشوش الرؤية' }, 'EYE'),
];

function symptom(name: Text, ...applicableSpecialities: string[]): SymptomSearchResult {
  return { names: localized(name), conceptControls: { controls: { applicableSpecialities } } };
}
