import { timeOf } from '../../core/util/device-clock';
import type { ListedDoctor } from '../chooser.types';

const MOST = 5;

/** The doctors whom the patient visited last, newest visit first. */
export function lastSeen(doctors: ListedDoctor[]): ListedDoctor[] {
  return doctors
    .filter((doctor) => doctor.lastVisitDate)
    .sort((a, b) => timeOf(b.lastVisitDate) - timeOf(a.lastVisitDate))
    .slice(0, MOST);
}
