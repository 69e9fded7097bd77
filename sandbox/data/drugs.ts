import type { DomainCodeEntry } from '../../src/app/forms/model/form.types.ts';
import { localized } from '../text';

type Drug = [en: string, ar: string];

// prettier-ignore
const NAMES: Drug[] = [
  ['Amlodipine 5 mg', 'أملوديبين 5 ملغ'], ['Amoxicillin 500 mg', 'أموكسيسيلين 500 ملغ'],
  ['Aspirin 81 mg', 'أسبرين 81 ملغ'], ['Atorvastatin 20 mg', 'أتورفاستاتين 20 ملغ'],
  ['Azithromycin 250 mg', 'أزيثروميسين 250 ملغ'], ['Bisoprolol 2.5 mg', 'بيسوبرولول 2.5 ملغ'],
  ['Budesonide inhaler', 'بخاخ بوديسونيد'], ['Cetirizine 10 mg', 'سيتريزين 10 ملغ'],
  ['Ciprofloxacin 500 mg', 'سيبروفلوكساسين 500 ملغ'], ['Clopidogrel 75 mg', 'كلوبيدوغريل 75 ملغ'],
  ['Diclofenac gel', 'جل ديكلوفيناك'], ['Empagliflozin 10 mg', 'إمباغليفلوزين 10 ملغ'],
  ['Ferrous sulphate 200 mg', 'كبريتات الحديدوز 200 ملغ'], ['Folic acid 5 mg', 'حمض الفوليك 5 ملغ'],
  ['Furosemide 40 mg', 'فوروسيميد 40 ملغ'], ['Gliclazide 60 mg', 'غليكلازيد 60 ملغ'],
  ['Ibuprofen 400 mg', 'إيبوبروفين 400 ملغ'], ['Insulin glargine', 'إنسولين غلارجين'],
  ['Levothyroxine 50 mcg', 'ليفوثيروكسين 50 مكغ'], ['Lisinopril 10 mg', 'ليزينوبريل 10 ملغ'],
  ['Loratadine 10 mg', 'لوراتادين 10 ملغ'], ['Losartan 50 mg', 'لوسارتان 50 ملغ'],
  ['Metformin 500 mg', 'ميتفورمين 500 ملغ'], ['Montelukast 10 mg', 'مونتيلوكاست 10 ملغ'],
  ['Omeprazole 20 mg', 'أوميبرازول 20 ملغ'], ['Pantoprazole 40 mg', 'بانتوبرازول 40 ملغ'],
  ['Paracetamol 500 mg', 'باراسيتامول 500 ملغ'], ['Salbutamol inhaler', 'بخاخ سالبوتامول'],
  ['Sertraline 50 mg', 'سيرترالين 50 ملغ'], ['Vitamin D 1000 IU', 'فيتامين د 1000 وحدة'],
];

export const DRUGS = NAMES.map(([en, ar], index): DomainCodeEntry => ({
  code: `DR${101 + index}`,
  name: en,
  localeName: localized({ en, ar }, 'text'),
}));
