import { getMoment } from '../../core/util/dates';
import type { FormPatient } from '../model/form.types';

type Reader = (patient: FormPatient) => string | number | undefined;

/** What a formula may ask about the patient: a linked one, or that of a care task. */
const SYSTEM_VALUES: Partial<Record<string, Reader>> = {
  '|SYSAGE|': ({ dob, patientInfo }) => {
    const born = getMoment(dob || patientInfo?.dob || null);
    return born.isValid() ? getMoment().diff(born, 'years') : undefined;
  },
  '|SYSGENDER|': ({ gender, patientInfo }) => gender || patientInfo?.sex || undefined,
};

export const isSystemValue = (name: string): boolean => name in SYSTEM_VALUES;

/** Nothing when it isn't known: that is no 0. */
export function systemValue(name: string, patient: FormPatient | undefined): string | number | undefined {
  return patient && SYSTEM_VALUES[name]?.(patient);
}
