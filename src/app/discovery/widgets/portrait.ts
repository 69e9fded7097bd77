import type { Practitioner } from '../../core/master/master.types';

export function portraitOf(doctor: Practitioner): string {
  return doctor.resourceAvatarURL || './assets/icon/dummy_pract.svg';
}
