import { feedbackForm } from '../../../sandbox/data/forms/feedback';
import { messageForm } from '../../../sandbox/data/forms/message';
import { videoVisitForm } from '../../../sandbox/data/forms/video-visit';
import type { FormTopic } from '../../app/forms/model/form.types';
import type { ClinicalFormParams } from '../../app/forms/model/renderer.types';
import { language } from '../demo-data';
import { datesForm } from './dates-form';

export interface FormEntry {
  title: string;
  params: () => ClinicalFormParams;
  /** Other inputs of `app-clinicalform`. */
  inputs?: Record<string, unknown>;
}

const PATIENT = { patientId: 'U1', patientName: 'Nora Al-Harbi', dob: '1988-04-12', gender: 'F', facilityId: '10' };

const plain = (id: string, topics: FormTopic[]): ClinicalFormParams => ({
  concept: { id, noteContent: { topics } },
  patient: PATIENT,
});

/** By their place in the address. */
export const FORMS: Record<string, FormEntry> = {
  feedback: { title: 'Feedback', params: () => plain('GENFB', feedbackForm()) },
  dates: { title: 'Dates, files and drawings', params: () => plain('DATES', datesForm()) },
  message: { title: 'A message to a doctor', params: () => plain('PATDOCCHAT', messageForm()) },
  questionnaire: { title: 'Before a video visit', params: () => plain('VCQ1', videoVisitForm(language)) },
};
