import type { FormTopic } from '../../src/app/forms/model/form.types.ts';
import type { Language, Text } from '../text.ts';
import { asthmaForm, bloodSugarForm, doneForm } from './forms/care-tasks';
import { woundCheckForm } from './forms/wound-check';

/** What helps with a task. */
export interface TaskHelp {
  guidelines?: Text;
  reason?: Text;
  /** Id of a video. */
  video?: string;
  /** Title of an instruction sheet, and what stands in it, which is English in every language. */
  sheet?: [title: Text, ...lines: string[]];
  picture?: true;
}

export interface PlannedTask {
  title: Text;
  group: Text;
  /** On which days it is due, from today; those before today are done. */
  days: number[];
  time: string;
  /** Done today already. */
  isDone?: true;
  /** Each recording makes a new task, and this one stays. */
  isRepeatable?: true;
  form?: (language: Language) => FormTopic[];
  /** The answers of the days that are done, by the question's code. */
  recorded?: Record<string, unknown>[];
  help?: TaskHelp;
  /** Shows something instead of asking: readings or reports by code, or the prescriptions. */
  shows?: { readings: string[] } | { reports: true } | 'prescriptions';
}

export interface StoredPlan {
  number: number;
  uhid: string;
  name: Text;
  /** From today. */
  from: number;
  to?: number;
  isPast?: true;
  tasks: PlannedTask[];
}

const DAILY: Text = { en: 'Every day', ar: 'كل يوم' };
const WEEKLY: Text = { en: 'Every week', ar: 'كل أسبوع' };
const ONCE: Text = { en: 'Once', ar: 'مرة واحدة' };

export const CARE_PLANS: StoredPlan[] = [
  {
    number: 51,
    uhid: 'PG-204817',
    name: { en: 'Diabetes care', ar: 'رعاية السكري' },
    from: -40,
    to: 60,
    tasks: [
      {
        title: { en: 'Record blood sugar', ar: 'سجّل سكر الدم' },
        group: DAILY,
        days: [-14, -7, -4, -1, 0],
        time: '08:00',
        form: bloodSugarForm,
        recorded: [8.9, 8.1, 8.3, 7.8].map((GLU) => ({ GLU })),
        help: {
          guidelines: {
            en: 'Measure before breakfast. Wash your hands first, and use the side of a fingertip.',
            ar: 'قِس قبل الإفطار. اغسل يديك أولًا واستخدم جانب طرف الإصبع.',
          },
          reason: {
            en: 'Your doctor adjusts the tablets by these values.',
            ar: 'يضبط طبيبك جرعة الأقراص وفق هذه القيم.',
          },
          video: 'sugar-1',
          sheet: [
            { en: 'How to measure blood sugar', ar: 'طريقة قياس سكر الدم' },
            '1. Wash your hands.',
            '2. Prick the side of a fingertip.',
            '3. Read the value.',
          ],
          picture: true,
        },
      },
      {
        title: { en: 'Check your feet', ar: 'افحص قدميك' },
        group: DAILY,
        days: [-7, 0],
        time: '21:00',
        isDone: true,
        form: () => doneForm('Your feet', 'قدماك'),
        recorded: [{ DONE: 'Yes' }, { DONE: 'Yes' }],
      },
      {
        title: { en: 'Yearly eye check', ar: 'فحص العين السنوي' },
        group: ONCE,
        days: [12],
        time: '10:00',
        form: () => doneForm('Your eyes', 'عيناك'),
      },
      {
        title: { en: 'Your readings', ar: 'قراءاتك' },
        group: DAILY,
        days: [0],
        time: '08:00',
        shows: { readings: ['GLU', 'SYS', 'DIA'] },
      },
      {
        title: { en: 'Your laboratory reports', ar: 'تقارير المختبر' },
        group: DAILY,
        days: [0],
        time: '08:00',
        shows: { reports: true },
      },
      { title: { en: 'Your medicines', ar: 'أدويتك' }, group: DAILY, days: [0], time: '08:00', shows: 'prescriptions' },
    ],
  },
  {
    number: 52,
    uhid: 'PG-118203',
    name: { en: 'Asthma control', ar: 'السيطرة على الربو' },
    from: -90,
    tasks: [
      {
        title: { en: 'Weekly asthma questions', ar: 'أسئلة الربو الأسبوعية' },
        group: WEEKLY,
        days: [2],
        time: '18:00',
        isRepeatable: true,
        form: asthmaForm,
        help: {
          guidelines: { en: 'Think of the last seven days.', ar: 'فكّري في الأيام السبعة الماضية.' },
        },
      },
    ],
  },
  {
    number: 53,
    uhid: 'PG-118203',
    name: { en: 'Back to sport', ar: 'العودة إلى الرياضة' },
    from: -400,
    to: -310,
    isPast: true,
    tasks: [
      {
        title: { en: 'Walk for half an hour', ar: 'المشي نصف ساعة' },
        group: DAILY,
        days: [-330, -320],
        time: '17:00',
        form: () => doneForm('Your walk', 'المشي'),
        recorded: [{ DONE: 'Yes' }, { DONE: 'Yes' }],
      },
    ],
  },
  {
    number: 54,
    uhid: 'PG-204818',
    name: { en: 'After your operation', ar: 'بعد العملية' },
    from: -9,
    to: 30,
    tasks: [
      {
        title: { en: 'Wound check', ar: 'فحص الجرح' },
        group: WEEKLY,
        days: [0],
        time: '12:00',
        form: woundCheckForm,
        help: { reason: { en: 'So that we see an infection early.', ar: 'لنكتشف أي التهاب مبكرًا.' } },
      },
    ],
  },
  {
    number: 55,
    uhid: 'PG-310077',
    name: { en: 'A strong back', ar: 'ظهر قوي' },
    from: -20,
    to: 40,
    tasks: [
      {
        title: { en: 'Back exercises', ar: 'تمارين الظهر' },
        group: DAILY,
        days: [0],
        time: '19:00',
        form: () => doneForm('Your exercises', 'تمارينك'),
      },
    ],
  },
];
