import type { FormTopic } from '../../../src/app/forms/model/form.types.ts';
import { MANDATORY, answer, coded, question, topic } from './fields';

/* Short forms in which the tasks of a care plan are recorded. */

export function bloodSugarForm(): FormTopic[] {
  return [
    topic('SUGAR', 'Blood sugar', 'سكر الدم', [
      coded(
        'numericDecimal',
        'GLU',
        'Your blood sugar in mmol/L',
        'سكر الدم بوحدة mmol/L',
        { minValue: 1, maxValue: 30, stepCounter: 0.1 },
        MANDATORY,
      ),
      question('longText', 'NOTE', 'Anything to add?', 'هل تود إضافة شيء؟'),
    ]),
  ];
}

export function asthmaForm(): FormTopic[] {
  const often = () => [
    answer('Never', 'أبدًا'),
    answer('Once or twice', 'مرة أو مرتين'),
    answer('More often', 'أكثر من ذلك'),
  ];
  return [
    topic('WEEK', 'Your week', 'أسبوعك', [
      question('radio', 'NIGHTS', 'How often did you wake up at night?', 'كم مرة استيقظت ليلًا؟', {
        ...MANDATORY,
        answer: often(),
      }),
      question('radio', 'PUFFS', 'How often did you need the blue inhaler?', 'كم مرة احتجت إلى البخاخ الأزرق؟', {
        ...MANDATORY,
        answer: often(),
      }),
    ]),
  ];
}

/** For what needs no more than a tick and a word. */
export function doneForm(en: string, ar: string): FormTopic[] {
  return [
    topic('DONE', en, ar, [
      question('radio', 'DONE', 'Done?', 'هل أنجزته؟', {
        ...MANDATORY,
        answer: [answer('Yes', 'نعم'), answer('Not yet', 'ليس بعد')],
      }),
      question('longText', 'NOTE', 'Anything to add?', 'هل تود إضافة شيء؟'),
    ]),
  ];
}
