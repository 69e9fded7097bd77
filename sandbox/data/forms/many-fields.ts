import type { FormSection, FormTopic } from '../../../src/app/forms/model/form.types.ts';
import type { Language } from '../../text.ts';
import { answer, coded, question, topic, when, yesNo } from './fields';

const GROUPS = 10;

const levels = () => [answer('Low', 'منخفض'), answer('Medium', 'متوسط'), answer('High', 'مرتفع')];

/** The longest form that a provider may think of: 200 fields in one topic, of every plain type. */
export function manyFieldsForm(language: Language): FormTopic[] {
  const groups = Array.from({ length: GROUPS }, (_, index) => group(index + 1, language));
  return [topic('ALL', 'Yearly check-up', 'الفحص السنوي', groups.flat())];
}

/** The number in `VISITS` changes a formula, and above 5 a condition. */
function group(number: number, language: Language): FormSection[] {
  const name = (code: string) => `${code}${number}`;
  const nth = (title: string) => `${number}. ${title}`;
  const isTracked = when(name('TRACKED'), 'Yes');
  const isArabic = language === 'ar';
  const isEven = number % 2 === 0;
  const tracked = yesNo();
  tracked[0].default = true;

  return [
    coded('numericInteger', name('VISITS'), nth('Visits this year'), nth('الزيارات هذا العام'), { maxValue: 400 }),
    coded('numericDecimal', name('HOURS'), nth('Hours for each'), nth('ساعات كل زيارة'), { stepCounter: 0.5 }),
    question('formula', name('TOTAL'), nth('Hours in all'), nth('مجموع الساعات'), {
      formula: `${name('VISITS')}*${name('HOURS')}`,
      formulaVariables: [name('VISITS'), name('HOURS')],
      results: [
        { value: 'Few', name: isArabic ? 'قليل' : 'Few', to: 10 },
        { value: 'Many', name: isArabic ? 'كثير' : 'Many', from: 10 },
      ],
    }),
    coded(
      'text',
      name('REASON'),
      nth('Why so often?'),
      nth('ما سبب كثرة الزيارات؟'),
      {},
      when(name('VISITS'), 5, 'gt'),
    ),
    coded('radio', name('TRACKED'), nth('Do you keep a diary?'), nth('هل تحتفظ بدفتر يوميات؟'), { answer: tracked }),
    question('text', name('DIARY'), nth('Where do you keep it?'), nth('أين تحتفظ به؟'), isTracked),
    question('longText', name('ENTRY'), nth('Its latest entry'), nth('آخر ما كتبته'), isTracked),
    question('date', name('SINCE'), nth('Since when?'), nth('منذ متى؟'), isTracked),
    question('time', name('AT'), nth('At what time of day?'), nth('في أي وقت من اليوم؟'), isTracked),
    question('timePeriod', name('LASTS'), nth('How long does it take?'), nth('كم يستغرق؟'), isTracked),
    question('rating', name('HELPS'), nth('How much does it help?'), nth('ما مدى فائدته؟'), isTracked),
    coded('segment', name('SLEEP'), nth('Sleep'), nth('النوم'), { answer: levels() }),
    coded('segment', name('PLACES'), nth('Where does it hurt?'), nth('أين الألم؟'), {
      multiSelect: true,
      answer: [
        answer('Head', 'الرأس'),
        answer('Back', 'الظهر'),
        answer('Knees', 'الركبتان'),
        answer('Feet', 'القدمان'),
      ],
    }),
    question('select', name('STRESS'), nth('Stress'), nth('التوتر'), { answer: levels() }),
    question('check', name('SPORT'), nth('Which sports do you do?'), nth('ما الرياضات التي تمارسها؟'), {
      multiSelect: true,
      answer: [answer('Walking', 'المشي'), answer('Swimming', 'السباحة'), answer('Cycling', 'ركوب الدراجة')],
    }),
    question('toggle', name('REMIND'), nth('Remind me next year'), nth('ذكرني العام المقبل')),
    question('radio', name('DIET'), nth('Do you follow a diet?'), nth('هل تتبع حمية؟'), { answer: yesNo() }),
    coded(isEven ? 'numericDecimalRange' : 'numericIntegerRange', name('ENERGY'), nth('Your energy'), nth('نشاطك'), {
      minValue: 0,
      maxValue: 10,
    }),
    question(isEven ? 'dateTimeSegment' : 'dateAndTime', name('NEXT'), nth('Your next visit'), nth('زيارتك القادمة')),
    question('caption', name('END'), 'Thank you. There is a little more below.', 'شكرًا لك. بقي القليل في الأسفل.'),
  ];
}
