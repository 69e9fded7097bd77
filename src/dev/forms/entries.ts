import { feedbackForm } from '../../../sandbox/data/forms/feedback';
import { messageForm } from '../../../sandbox/data/forms/message';
import { videoVisitForm } from '../../../sandbox/data/forms/video-visit';
import type { FormTopic } from '../../app/forms/model/form.types';
import type { ClinicalFormParams } from '../../app/forms/model/renderer.types';
import { language } from '../demo-data';
import { DOSAGE_RULES, choicesForm } from './choices';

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
  choices: {
    title: 'Choices and doses',
    params: () => {
      const { concept, patient } = plain('CHOICES', choicesForm());
      const frequencyApplicable = [
        { Freqcode: 'OD', Freqdesc: 'Once a day' },
        { Freqcode: 'BD', Freqdesc: 'Twice a day' },
      ];
      const routeApplicable = [{ routecode: 'PO', routedesc: 'By mouth' }];
      return {
        concept: { ...concept, frequencyApplicable, routeApplicable },
        patient,
        prescriptionRules: DOSAGE_RULES,
      };
    },
  },
  feedback: { title: 'Feedback', params: () => plain('GENFB', feedbackForm()) },
  message: { title: 'A message to a doctor', params: () => plain('PATDOCCHAT', messageForm()) },
  questionnaire: { title: 'Before a video visit', params: () => plain('VCQ1', videoVisitForm(language)) },
};
