import type { FormTopic } from '../../../src/app/forms/model/form.types.ts';
import type { Language } from '../../text.ts';
import { MANDATORY, answer, coded, question, topic } from './fields';

type Sign = [code: string, en: string, ar: string, answers: [en: string, ar: string][]];

const SIGNS: Sign[] = [
  [
    'REDNESS',
    'How red is the skin around it?',
    'ما مدى احمرار الجلد حوله؟',
    [
      ['Not red', 'غير محمر'],
      ['A little', 'قليلًا'],
      ['Very red', 'شديد الاحمرار'],
    ],
  ],
  [
    'SWELLING',
    'Is it swollen?',
    'هل يوجد تورم؟',
    [
      ['Not swollen', 'لا يوجد تورم'],
      ['Slightly', 'تورم بسيط'],
      ['Badly', 'تورم شديد'],
    ],
  ],
  [
    'DISCHARGE',
    'Does anything come out of it?',
    'هل يخرج منه شيء؟',
    [
      ['Dry', 'جاف'],
      ['Clear fluid', 'سائل شفاف'],
      ['Pus', 'صديد'],
    ],
  ],
];

/** What a patient reports of a healing wound, as a task of the care plan. */
export function woundCheckForm(language: Language): FormTopic[] {
  const isArabic = language === 'ar';
  const instructions = question('longText', 'HOWTO', 'Before you begin', 'قبل أن تبدأ', {
    selected: isArabic
      ? 'اغسل يديك، وارفع الضماد برفق، وانظر إلى الجرح في ضوء جيد.'
      : 'Wash your hands, lift the dressing gently and look at the wound in good light.',
  });
  const staffNotes = question('longText', 'STAFF', 'Notes for the nurse', 'ملاحظات للممرضة', {
    selected: 'Stitches come out on day 10.',
  });
  const signs = SIGNS.map(([code, en, ar, answers]) =>
    question('radio', code, en, ar, {
      ...MANDATORY,
      answer: answers.map(([english, arabic], score) => answer(english, arabic, { score })),
    }),
  );

  const warnings = coded('check', 'ALSO', 'Have you noticed any of these?', 'هل لاحظت أيًا مما يلي؟', {
    multiSelect: true,
    answer: [
      answer('Fever or chills', 'حمى أو قشعريرة', { score: 2 }),
      answer('More pain than yesterday', 'ألم أشد من أمس', { score: 1 }),
      answer('A bad smell', 'رائحة كريهة', { score: 2 }),
    ],
  });

  return [
    topic('INSTRUCTIONS', 'Instructions', 'التعليمات', [instructions], { displayOption: 'V' }),
    topic('STAFF', 'For the staff', 'للموظفين', [staffNotes], { displayOption: 'H' }),
    topic(
      'WOUND',
      'Your wound',
      'جرحك',
      [
        question('dateTimeSegment', 'CHECKED', 'When did you look at it?', 'متى فحصته؟'),
        coded(
          'numericDecimal',
          'TEMP',
          'Your temperature in °C',
          'درجة حرارتك بالمئوية',
          { minValue: 34, maxValue: 43, stepCounter: 0.1 },
          { defaultOnFormLoad: true },
        ),
        ...signs,
        warnings,
        coded('file', 'PHOTO', 'A photo of the wound', 'صورة الجرح', {}, MANDATORY),
        question('draw', 'SKETCH', 'Draw where it hurts', 'ارسم موضع الألم'),
      ],
      {
        results: [
          { value: 'Healing', name: isArabic ? 'يلتئم' : 'Healing', from: 0, to: 2, scoreDomainCode: 'WOUND' },
          {
            value: 'COMM01',
            name: isArabic ? 'يجب أن يراه طبيب' : 'A doctor should see it',
            from: 3,
            to: 11,
            scoreDomainCode: 'WOUND',
          },
        ],
      },
    ),
  ];
}
