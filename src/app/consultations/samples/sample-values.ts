/** What the sample pages show in the place of real values, in every language. */
export const SAMPLE_HOURS = '08:00 AM - 10:00 PM';
export const SAMPLE_WAIT = 12;

export const SAMPLE_CONSULTATION = {
  doctor: 'Dr. Layan Al-Amri',
  speciality: 'Family medicine',
  fee: 80,
  dateTime: '12 Mar 2026, 10:30 AM',
  location: 'Online',
  /** Until then a follow-up is free. */
  freeUntil: '26 Mar 2026',
};

export const SAMPLE_PAYMENT = { status: 'PAID', amount: 80, discount: '0%' };
