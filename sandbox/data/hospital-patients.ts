import { yearsAgo } from '../clock.ts';
import type { Patient } from './accounts.ts';
import { DEMO_ACCOUNT } from './demo-account.ts';
import { citizen } from './demographics.ts';

/** Found by the number under which the hospital holds it. The hospital may not know the relationship. */
export type HospitalPatient = Omit<Patient, 'relationshiptype'> & { mobile: string; relationshiptype?: string };

/** Patients who were registered at a desk and can be linked to an account. */
export function createHospitalPatients(): HospitalPatient[] {
  return [
    {
      mobile: DEMO_ACCOUNT.mobile,
      uhid: 'PG-241106',
      personid: 'P1006',
      facilityid: '10',
      name: { en: 'Layan Al-Harbi', ar: 'ليان الحربي' },
      relationshiptype: 'DAU',
      dob: yearsAgo(9, '01-12'),
      gender: 'F',
      ...citizen('1169305742', 'STU', 'S'),
    },
    {
      mobile: DEMO_ACCOUNT.mobile,
      uhid: 'PG-187352',
      personid: 'P1007',
      facilityid: '10',
      name: { en: 'Turki Al-Harbi', ar: 'تركي الحربي' },
      dob: yearsAgo(37, '01-03'),
      gender: 'M',
      ...citizen('1065827431', 'EMP', 'M'),
    },
    {
      mobile: '500000003',
      uhid: 'PG-330418',
      personid: 'P3002',
      facilityid: '10',
      name: { en: 'Majed Al-Dosari', ar: 'ماجد الدوسري' },
      relationshiptype: 'SEL',
      dob: yearsAgo(31, '01-21'),
      gender: 'M',
      ...citizen('1088146529', 'EMP', 'S'),
    },
    {
      mobile: '500000008',
      uhid: 'PG-150932',
      personid: 'P8001',
      facilityid: '10',
      name: { en: 'Hessa Al-Qahtani', ar: 'حصة القحطاني' },
      dob: yearsAgo(72, '01-02'),
      gender: 'F',
      ...citizen('1000000002', 'HOM', 'W'),
    },
    {
      mobile: '500000008',
      uhid: 'PG-162275',
      personid: 'P8002',
      facilityid: '10',
      name: { en: 'Nasser Al-Qahtani', ar: 'ناصر القحطاني' },
      dob: yearsAgo(41, '01-17'),
      gender: 'M',
      ...citizen('1052914768', 'SLF', 'M'),
    },
  ];
}
