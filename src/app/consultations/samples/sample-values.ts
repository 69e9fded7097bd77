/** What the sample pages show in the place of real values, in every language. */
export const SAMPLE_HOURS = '08:00 am - 10:00 pm';
export const SAMPLE_WAIT = 12;

export const SAMPLE_CONSULTATION = {
  doctor: 'Dr. Layan Al-Amri',
  speciality: 'Family medicine',
  fee: 80,
  dateTime: '12 Mar 2026, 10:30 am',
  location: 'Online',
  /** Until then a follow-up is free. */
  freeUntil: '26 Mar 2026',
};

export const SAMPLE_PAYMENT = { status: 'PAID', amount: 80, discount: '0%' };
