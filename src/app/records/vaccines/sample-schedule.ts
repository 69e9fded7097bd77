import { VACCINE_DOSE_COLUMNS } from '../../core/constants/record-screens';
import type { DoseState, VaccineDose, VaccineRecord, VaccineScheduleEntry } from './vaccine.types';

/* A schedule of nobody: no server tells which vaccines a patient has had. Its texts are label keys. */

/** When and where the doses at each age were given. */
const GIVEN: Partial<Record<string, Partial<VaccineDose>>> = {
  BIRTH: { date: '12-Jan-2025', age: '1 day', place: 'Maternity ward' },
  '2M': { date: '16-Mar-2025', age: '2 months', administeredBy: 'Nurse Huda', place: 'Vaccination room' },
  '4M': { date: '18-May-2025', age: '4 months', administeredBy: 'Nurse Huda', place: '' },
  '6M': { date: '2025-07-13 10:20', age: '6 months', place: 'Vaccination room' },
};

function vaccine(
  drugName: string,
  drugDesc: string,
  insulin: string,
  status: Partial<Record<string, DoseState>>,
): VaccineRecord {
  const columns = VACCINE_DOSE_COLUMNS.filter(({ time }) => status[time]);
  const vaccineDetails = columns.map(({ time, name }) => ({
    VaccineType: name,
    vaccineStatus: status[time]!,
    period: status[time] === 'C' ? '' : name,
    ...{ date: '', age: '', administeredBy: '', place: '' },
    ...(status[time] === 'C' && GIVEN[time]),
  }));
  return { drugName, drugDesc, insulin, dosageRecords: { status }, vaccineDetails };
}

export const SAMPLE_VACCINES: VaccineRecord[] = [
  vaccine('Hepatitis B', 'Protects the liver', 'I', { BIRTH: 'C', '2M': 'C', '4M': 'C', '6M': 'C' }),
  vaccine('Rotavirus', 'Against severe diarrhoea', 'D', { '2M': 'C', '4M': 'C', '6M': 'E' }),
  vaccine('Polio', 'Against paralysis', 'D', { '6M': 'C', '12M': 'D', '18M': 'U' }),
  vaccine('Measles, mumps and rubella', 'Against three childhood diseases', 'I', { '12M': 'D', '18M': 'U', '6Y': 'U' }),
  vaccine('Chickenpox', 'Against the itching rash', 'I', { '18M': 'U', '6Y': 'U' }),
];

/** The same doses by age. */
export const SAMPLE_SCHEDULE: VaccineScheduleEntry[] = VACCINE_DOSE_COLUMNS.flatMap(({ time, name }) =>
  SAMPLE_VACCINES.flatMap(({ drugName, insulin, dosageRecords }) => {
    const status = dosageRecords.status[time];
    return status ? { time: name, drugName, insulin, status } : [];
  }),
);
