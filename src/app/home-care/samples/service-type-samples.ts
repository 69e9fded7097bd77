import type { LocalizedText } from '../../core/master/master.types';
import type { ServiceType } from '../consultation/homecare-appointment-details.component';

export interface SampleServiceType extends ServiceType {
  description: LocalizedText;
  /** What the card shows of it. */
  desc?: string;
}

const text = (en: string, ar: string): LocalizedText => [
  { locale: 'en', name: en },
  { locale: 'ar', name: ar },
];

export const SAMPLE_CHIPS = [
  { desc: 'Knee', code: 'KNEE' },
  { desc: 'Back', code: 'BACK' },
  { desc: 'Shoulder', code: 'SHOULDER' },
];

export const SAMPLE_SERVICE_TYPES: SampleServiceType[] = [
  {
    title: text('First assessment', 'التقييم الأول'),
    amount: '250',
    description: text(
      'The therapist looks at how you move, asks about your pain and plans the next visits together with you.',
      'يفحص المعالج حركتك ويسألك عن الألم ويضع معك خطة الزيارات القادمة.',
    ),
  },
  {
    title: text('After a knee operation', 'بعد جراحة الركبة'),
    amount: '220',
    description: text(
      'Exercises that bring back strength and range, step by step, from the second week after the operation on.',
      'تمارين تعيد القوة ومدى الحركة تدريجيًا، ابتداءً من الأسبوع الثاني بعد العملية.',
    ),
  },
  {
    title: text('Back pain', 'آلام الظهر'),
    amount: '200',
    description: text(
      'Hands-on treatment and a short daily routine that eases the pain and keeps it from coming back.',
      'علاج يدوي وتمارين يومية قصيرة تخفف الألم وتمنع عودته.',
    ),
  },
  {
    title: text('Balance for older people', 'التوازن لكبار السن'),
    amount: '180',
    description: text(
      'Training at home against falls, with advice about carpets, light and handrails in your rooms.',
      'تدريب منزلي للوقاية من السقوط، مع نصائح حول السجاد والإضاءة والمقابض في الغرف.',
    ),
  },
  {
    title: text('Breathing exercises', 'تمارين التنفس'),
    amount: '160',
    description: text('For people with asthma or after pneumonia.', 'لمرضى الربو أو بعد الالتهاب الرئوي.'),
  },
];
