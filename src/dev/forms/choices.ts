import { MANDATORY, answer, coded, question, topic } from '../../../sandbox/data/forms/fields';
import type { FormTopic, PrescriptionRules } from '../../app/forms/model/form.types';

const meals = () => [
  answer('Breakfast', 'الفطور'),
  answer('Lunch', 'الغداء'),
  answer('Dinner', 'العشاء'),
  answer('Snacks', 'وجبات خفيفة'),
];

/** Every way to choose, and a dose whose units follow the kind of medicine. */
export function choicesForm(): FormTopic[] {
  const diet = coded('segment', 'DIET', 'Which diet do you follow?', 'أي حمية تتبع؟', {
    answer: [answer('None', 'لا شيء'), answer('One meal a day', 'وجبة واحدة يوميًا'), answer('Fasting', 'صيام')],
  });
  const eaten = coded('segment', 'MEALS', 'Which meals do you eat?', 'ما الوجبات التي تتناولها؟', {
    multiSelect: true,
    answer: meals(),
    restrictions: [
      { value: 'None', noOfSelectionsAllowed: 4, defaults: meals().slice(0, 3) },
      { value: 'One meal a day', noOfSelectionsAllowed: 1, defaults: meals().slice(2, 3) },
      { value: 'Fasting', noOfSelectionsAllowed: 2, defaults: [] },
    ],
  });
  const dosage = coded('segment', 'PRESDOSAGETYPE', 'Kind of medicine', 'نوع الدواء', {
    answer: [answer('Tablets', 'أقراص'), answer('Syrup', 'شراب'), answer('Injection', 'حقنة')],
  });
  return [
    topic('CHOICES', 'Choices', 'خيارات', [
      diet,
      { ...eaten, conditionalFieldCode: 'DIET' },
      question('segment', 'ALLERGIES', 'Which allergies do you have?', 'ما أنواع الحساسية لديك؟', {
        multiSelect: true,
        customizeAnswer: 'Y',
        answer: [answer('Nuts', 'المكسرات'), answer('Penicillin', 'البنسلين')],
      }),
      question('check', 'TRANSPORT', 'How do you come to the clinic?', 'كيف تأتي إلى العيادة؟', {
        ...MANDATORY,
        answer: [answer('By car', 'بالسيارة'), answer('On foot', 'سيرًا على الأقدام')],
      }),
      question('toggle', 'HELP', 'I need help with the stairs', 'أحتاج إلى مساعدة على الدرج'),
      question('rating', 'SLEEP', 'How well do you sleep?', 'ما مدى جودة نومك؟'),
    ]),
    topic('DOSE', 'Prescription', 'وصفة', [
      dosage,
      question('compositeField', 'DOSE', 'Dose', 'الجرعة', {
        ...MANDATORY,
        multipleFields: [
          question('numericInteger', 'DOSE1', 'Amount', 'المقدار'),
          question('select', 'DOSE2', 'Unit', 'الوحدة'),
        ],
      }),
      coded('segment', 'PRESFRQ', 'How often?', 'كم مرة؟'),
      coded('segment', 'PRESROUTE', 'How is it taken?', 'كيف يؤخذ؟'),
    ]),
  ];
}

export const DOSAGE_RULES: PrescriptionRules = {
  applicableDosage: [{ code: 'TABLETS', default: true }, { code: 'SYRUP' }],
  tabletsUOM: [{ name: 'tablet', code: 'TAB', default: true, defaultValue: 1 }],
  syrupUOM: [
    { name: 'ml', code: 'ML', default: true, defaultValue: '5' },
    { name: 'spoon', code: 'SPN' },
  ],
};
