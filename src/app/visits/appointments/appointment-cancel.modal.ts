import { Component, computed, input } from '@angular/core';

import { type Question, QuestionComponent } from '../../core/ui/question.component';

const APPTCANCEL: Question = {
  title: 'CANCELAPPT#SUCCESS#HEADER#CONFIRM#CANCEL',
  text: 'CANCELAPPT#SUCCESS#HEADER#SUCCESS_MSG',
  yes: 'CANCELAPPT#SUCCESS#BUTTON#YES',
  no: 'CANCELAPPT#SUCCESS#BUTTON#NO',
  warns: 'DANGER',
};
const QUESTIONS = {
  APPTCANCEL,
  ALLAPPTCANCEL: { ...APPTCANCEL, text: 'CANCELALLAPPT#SUCCESS#HEADER#SUCCESS_MSG' },
  PACKAGECANCEL: { ...APPTCANCEL, text: 'CANCELPACKAGE#SUCCESS#HEADER#SUCCESS_MSG' },
  ONSPOTCANCEL: {
    title: 'CANCELONSPOT#SUCCESS#HEADER#SUCCESS_MSG',
    text: 'CANCELONSPOT#CONTENT#MESSAGE#CANCEL',
    yes: 'CANCELONSPOT#SUCCESS#BUTTON#YES',
    no: 'CANCELONSPOT#SUCCESS#BUTTON#NO',
    warns: 'DANGER',
  },
  /** Before a second home visit of the same kind. */
  ALERT: {
    title: 'HOMECARE_SERV_LIST#ALERT#EXISTING#TITLE',
    text: 'HOMECARE_SERV_LIST#ALERT#EXISTING#MSG',
    yes: 'HOMECARE_SERV_LIST#ALERT#EXISTING#CONTINUE',
    no: 'HOMECARE_SERV_LIST#ALERT#EXISTING#OTHERPATIENT',
    warns: 'CAUTION',
  },
} satisfies Record<string, Question>;

/** Asks before a cancellation, or before a second visit. Closes with true only when the patient confirms it. */
@Component({
  selector: 'app-appointment-cancel-modal',
  imports: [QuestionComponent],
  template: `<app-question [question]="question()" />`,
})
export class AppointmentCancelModalComponent {
  static readonly dialogLabel = APPTCANCEL.title;

  readonly type = input.required<keyof typeof QUESTIONS>();
  protected readonly question = computed(() => QUESTIONS[this.type()]);
}
