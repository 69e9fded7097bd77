import type { CityDetail } from '../../src/app/core/requests/registration-masters.types.ts';
import type { Language } from '../text.ts';

type Named = [code: string, en: string, ar: string];

// prettier-ignore
const PLACES: [state: Named, city: Named, ...towns: Named[]][] = [
  [['01', 'Riyadh Region', 'منطقة الرياض'], ['RUH', 'Riyadh', 'الرياض'],
    ['RUH1', 'Al Olaya', 'العليا'], ['RUH2', 'Al Malqa', 'الملقا'], ['RUH3', 'Al Rawdah', 'الروضة']],
  [['01', 'Riyadh Region', 'منطقة الرياض'], ['AKH', 'Al Kharj', 'الخرج'],
    ['AKH1', 'Al Khuzama', 'الخزامى']],
  [['02', 'Makkah Region', 'منطقة مكة المكرمة'], ['JED', 'Jeddah', 'جدة'],
    ['JED1', 'Al Shati', 'الشاطئ'], ['JED2', 'Al Hamra', 'الحمراء']],
  [['02', 'Makkah Region', 'منطقة مكة المكرمة'], ['TIF', 'Taif', 'الطائف'],
    ['TIF1', 'Al Hawiyah', 'الحوية']],
  [['04', 'Eastern Province', 'المنطقة الشرقية'], ['DMM', 'Dammam', 'الدمام'],
    ['DMM1', 'Al Faisaliyah', 'الفيصلية']],
  [['04', 'Eastern Province', 'المنطقة الشرقية'], ['KHB', 'Al Khobar', 'الخبر'],
    ['KHB1', 'Al Aqrabiyah', 'العقربية']],
];

/** One row for each town. */
export function towns(language: Language): CityDetail[] {
  const name = ([, en, ar]: Named) => ({ en, ar })[language];
  return PLACES.flatMap(([state, city, ...all]) =>
    all.map((town) => ({
      townCode: town[0],
      townDesc: name(town),
      cityCode: city[0],
      cityDesc: name(city),
      stateCode: state[0],
      stateDesc: name(state),
    })),
  );
}
