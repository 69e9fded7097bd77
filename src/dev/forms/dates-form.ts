import { MANDATORY, coded, question, topic } from '../../../sandbox/data/forms/fields';
import type { FormTopic } from '../../app/forms/model/form.types';

/** Every kind of date, with each of its limits, and all that can be attached. */
export function datesForm(): FormTopic[] {
  const ahead = { restrictPastDateEntry: 'Y' };
  return [
    topic('DATES', 'Dates', 'التواريخ', [
      coded('date', 'DOB', 'Date of birth', 'تاريخ الميلاد', {}, MANDATORY),
      question('date', 'SURGERY', 'Day of the operation', 'يوم العملية', ahead),
      coded('dateAndTime', 'CALL', 'When may we call?', 'متى يمكننا الاتصال؟', ahead, MANDATORY),
      question('dateAndTime', 'MEAL', 'Your last meal', 'آخر وجبة'),
      question('time', 'DOSE', 'Time of the last dose', 'وقت آخر جرعة'),
      question('dateTimeSegment', 'CHECK', 'Day of the check', 'يوم الفحص'),
      question('timePeriod', 'LASTS', 'For how long?', 'لكم من الوقت؟'),
    ]),
    topic('FILES', 'Attachments', 'المرفقات', [
      coded('file', 'PHOTOS', 'Photos of the wound', 'صور الجرح', {}, MANDATORY),
      coded('draw', 'SKETCH', 'Where does it hurt?', 'أين موضع الألم؟', {}, MANDATORY),
    ]),
  ];
}
