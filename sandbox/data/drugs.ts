import type { DomainCodeEntry } from '../../src/app/forms/model/form.types.ts';
import { localized } from '../text';

type Drug = [en: string, ar: string];

// prettier-ignore
const NAMES: Drug[] = [
  ['Amlodipine 5 mg', 'أملوديبين ٥ ملغ'], ['Amoxicillin 500 mg', 'أموكسيسيلين ٥٠٠ ملغ'],
  ['Aspirin 81 mg', 'أسبرين ٨١ ملغ'], ['Atorvastatin 20 mg', 'أتورفاستاتين ٢٠ ملغ'],
  ['Azithromycin 250 mg', 'أزيثروميسين ٢٥٠ ملغ'], ['Bisoprolol 2.5 mg', 'بيسوبرولول ٢٫٥ ملغ'],
  ['Budesonide inhaler', 'بخاخ بوديسونيد'], ['Cetirizine 10 mg', 'سيتريزين ١٠ ملغ'],
  ['Ciprofloxacin 500 mg', 'سيبروفلوكساسين ٥٠٠ ملغ'], ['Clopidogrel 75 mg', 'كلوبيدوغريل ٧٥ ملغ'],
  ['Diclofenac gel', 'جل ديكلوفيناك'], ['Empagliflozin 10 mg', 'إمباغليفلوزين ١٠ ملغ'],
  ['Ferrous sulphate 200 mg', 'كبريتات الحديدوز ٢٠٠ ملغ'], ['Folic acid 5 mg', 'حمض الفوليك ٥ ملغ'],
  ['Furosemide 40 mg', 'فوروسيميد ٤٠ ملغ'], ['Gliclazide 60 mg', 'غليكلازيد ٦٠ ملغ'],
  ['Ibuprofen 400 mg', 'إيبوبروفين ٤٠٠ ملغ'], ['Insulin glargine', 'إنسولين غلارجين'],
  ['Levothyroxine 50 mcg', 'ليفوثيروكسين ٥٠ مكغ'], ['Lisinopril 10 mg', 'ليزينوبريل ١٠ ملغ'],
  ['Loratadine 10 mg', 'لوراتادين ١٠ ملغ'], ['Losartan 50 mg', 'لوسارتان ٥٠ ملغ'],
  ['Metformin 500 mg', 'ميتفورمين ٥٠٠ ملغ'], ['Montelukast 10 mg', 'مونتيلوكاست ١٠ ملغ'],
  ['Omeprazole 20 mg', 'أوميبرازول ٢٠ ملغ'], ['Pantoprazole 40 mg', 'بانتوبرازول ٤٠ ملغ'],
  ['Paracetamol 500 mg', 'باراسيتامول ٥٠٠ ملغ'], ['Salbutamol inhaler', 'بخاخ سالبوتامول'],
  ['Sertraline 50 mg', 'سيرترالين ٥٠ ملغ'], ['Vitamin D 1000 IU', 'فيتامين د ١٠٠٠ وحدة'],
];

export const DRUGS = NAMES.map(([en, ar], index): DomainCodeEntry => ({
  code: `DR${101 + index}`,
  name: en,
  localeName: localized({ en, ar }, 'text'),
}));
