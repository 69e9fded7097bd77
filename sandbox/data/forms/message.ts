import type { FormTopic } from '../../../src/app/forms/model/form.types.ts';
import { MANDATORY, answer, coded, question, topic } from './fields';

/** What a patient writes to a doctor, and the doctor back. */
export function messageForm(): FormTopic[] {
  return [
    topic('MESSAGE', 'Your message', 'رسالتك', [
      question('segment', 'SUBJECT', 'What is it about?', 'ما موضوع الرسالة؟', {
        answer: [
          answer('My treatment', 'علاجي'),
          answer('A medicine', 'دواء'),
          answer('A test result', 'نتيجة فحص'),
          answer('Something else', 'أمر آخر'),
        ],
      }),
      question('longText', 'TEXT', 'Your message', 'رسالتك', MANDATORY),
      coded('file', 'FILES', 'Attachments', 'المرفقات'),
    ]),
  ];
}
