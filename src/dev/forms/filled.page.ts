import { Component } from '@angular/core';

import { consultationNote } from '../../../sandbox/data/forms/consultation-note';
import { feedbackForm } from '../../../sandbox/data/forms/feedback';
import { messageForm } from '../../../sandbox/data/forms/message';
import { videoVisitForm } from '../../../sandbox/data/forms/video-visit';
import type { FormSection, FormTopic } from '../../app/forms/model/form.types';
import { FormPreviewComponent } from '../../app/forms/preview/form-preview.component';
import { PageComponent } from '../../app/shared/widgets/page.component';
import { language } from '../demo-data';

const drawing = (markup: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 120">${markup}</svg>`)}`;
const SIGNATURE = drawing(
  '<path d="M20 80c30-70 40-60 30-10s30-40 40-30-10 40 10 30 20-40 30-20 0 30 20 20 30-20 60-10" fill="none" stroke="#14302f" stroke-width="3"/>',
);
const PHOTO = drawing(
  '<rect width="240" height="120" fill="#f6e3cd"/><circle cx="120" cy="60" r="26" fill="#b23a26"/>',
);

/** Answers by field code. */
function fill(topics: FormTopic[], answers: Record<string, Partial<FormSection> | string | number | boolean>) {
  for (const section of topics.flatMap(({ sections }) => sections ?? [])) {
    const answer = answers[section.domainCode ?? ''];
    Object.assign(section, typeof answer === 'object' ? answer : { selected: answer });
  }
  return topics;
}

const QUESTIONNAIRE = fill(videoVisitForm(language), {
  SYMPTOMS: 'Cough,Headache,Tiredness',
  WHY: 'I have had a dry cough since last week.\nAt night it keeps me awake.',
  SINCE: '2026-03-05T00:00:00.000Z',
  NEWS: language === 'ar' ? 'لا جديد.' : 'Nothing new.',
  LASTS: '20 minutes',
  PAIN: 4,
  TEMP: '37.4',
  WEIGHT: 70,
  HEIGHT: 175,
  BMI: { selected: 22.857142857, selectedInterpretation: language === 'ar' ? 'طبيعي' : 'Normal' },
  CREA: 62,
  KIDNEYS: { selected: 119.77, selectedInterpretation: language === 'ar' ? 'طبيعية' : 'Normal' },
  BPSYS: 128,
  SMOKE: 'No',
  MEDS: 'Yes',
  DRUG: { selected: 'Paracetamol', selectedMaster: { code: 'PARA', name: 'Paracetamol' } },
  DOSE: '2#_#TAB',
  OFTEN: 'When needed',
  LASTTAKEN: '2026-03-12T08:30:00+03:00',
  GAD1: 'Several days',
  GAD2: 'Not at all',
  FILES: {
    selectedFile: [
      { uri: PHOTO, type: 'pic', uploaded: false, relativePath: 'file.pdf' },
      { uri: 'data:application/pdf;base64,JVBERi0=', type: 'pdf', uploaded: false, relativePath: 'file.pdf' },
    ],
  },
  PHNO: '+966500000001',
  PTEMAIL: 'nora@example.com',
  SUMMARY: '<p><b>Reason:</b> dry cough</p><p><b>Body mass index:</b> 22.86</p>',
  CONSENT: true,
  SIGNATURE: { selectedPic: SIGNATURE },
});

const MESSAGE = fill(messageForm(), {
  SUBJECT: 'A medicine',
  TEXT: 'May I take the tablets in the morning instead?',
  FILES: { selected: ['/files/forms/10/U1/box.pdf'] },
});

const note = (authorName: string | undefined, selected: string): FormTopic => ({
  id: selected,
  type: 'addendum',
  topic: 'Add a note here',
  displayOption: 'E',
  sections: [
    {
      type: 'addendum',
      codify: 'N',
      question: [{ locale: 'en', text: 'Addendum' }],
      addendum: true,
      authorName,
      authoredDate: '2026-03-14T07:05:00Z',
      selected,
    },
  ],
});

/** Forms as they are read back. */
@Component({
  selector: 'app-filled-page',
  imports: [FormPreviewComponent, PageComponent],
  template: `
    <app-page heading="Filled forms">
      @for (form of forms; track form.title) {
        <h2 class="v-section">{{ form.title }}</h2>
        <app-form-preview [topics]="form.topics" [showTopicTitle]="!form.isMessage" />
      }
    </app-page>
  `,
})
export class FilledPage {
  protected readonly forms = [
    { title: 'A message to a doctor', topics: MESSAGE, isMessage: true },
    { title: 'Before a video visit', topics: QUESTIONNAIRE },
    { title: 'Feedback', topics: fill(feedbackForm(), { STARS: 3, BETTER: 'Waiting time,The app', CALLBACK: false }) },
    { title: 'Consultation note', topics: consultationNote(language).noteContent?.topics },
    {
      title: 'Notes added later',
      topics: [note('Dr. Reem Al-Zahrani', 'Seen on Monday, better.'), note(undefined, 'Lost picture'), lostPicture()],
    },
  ];
}

function lostPicture(): FormTopic {
  const selected = '/files/forms/10/U1/drawing.png';
  return { id: 'PIC', topic: 'A drawing on the server', sections: [{ type: 'draw', codify: 'N', selected }] };
}
