import type {
  ClinicalForm,
  FormSection,
  FormTopic,
  LinkedConceptValue,
  PrescriptionRules,
  ReportingCode,
} from '../../../src/app/forms/model/form.types.ts';
import { portrait } from '../../pictures/portrait';
import type { Language } from '../../text.ts';
import { MANDATORY, answer, coded, question, topic } from './fields';

/** What a doctor writes during a visit: the form with the rarest fields. Linked forms name their answers in one language. */
export function consultationNote(language: Language): ClinicalForm {
  const say = sayIn(language);
  return {
    id: 'CONSNOTE',
    label: say('Consultation note', 'ملاحظة الاستشارة'),
    noteCode: 'CONSNOTE',
    careElementType: 'SMRTCNSLT',
    noteControls: { topicDisplayType: 'ROADMAP', allowPrint: 'Y' },
    frequencyApplicable: [
      { Freqcode: 'OD', Freqdesc: say('Once a day', 'مرة في اليوم') },
      { Freqcode: 'BD', Freqdesc: say('Twice a day', 'مرتان في اليوم') },
      { Freqcode: 'PRN', Freqdesc: say('When needed', 'عند الحاجة') },
    ],
    routeApplicable: [{ routecode: 'PO', routedesc: say('By mouth', 'عن طريق الفم') }],
    noteContent: {
      topics: [visit(say), medicine(say), linked(say), results(say), addendum(say)],
    },
  };
}

/** Which dosage types apply, and the units of each. */
export function prescriptionRules(language: Language): PrescriptionRules {
  const say = sayIn(language);
  return {
    applicableDosage: [{ code: 'TABLET', default: true }, { code: 'SYRUP' }],
    tabletUOM: [
      { name: say('tablet', 'قرص'), code: 'TAB', default: true, defaultValue: '1' },
      { name: say('half a tablet', 'نصف قرص'), code: 'HTAB' },
    ],
    syrupUOM: [
      { name: say('ml', 'مل'), code: 'ML', default: true, defaultValue: '5' },
      { name: say('spoon', 'ملعقة'), code: 'SPN' },
    ],
  };
}

type Say = (en: string, ar: string) => string;
const sayIn =
  (language: Language): Say =>
  (en, ar) =>
    language === 'ar' ? ar : en;

function visit(say: Say): FormTopic {
  const weekdays = () => [
    answer('Sunday', 'الأحد'),
    answer('Monday', 'الاثنين'),
    answer('Tuesday', 'الثلاثاء'),
    answer('Wednesday', 'الأربعاء'),
    answer('Thursday', 'الخميس'),
  ];
  return topic('VISIT', 'Visit', 'الزيارة', [
    coded('text', 'SYSPATSRCH', 'Patient number', 'رقم المريض', {}, MANDATORY),
    coded('segment', 'EXERCISE', 'Physiotherapy', 'العلاج الطبيعي', {
      answer: [answer('Once a week', 'مرة في الأسبوع'), answer('Twice a week', 'مرتان في الأسبوع')],
    }),
    coded(
      'segment',
      'EXERCISEDAYS',
      'On which days?',
      'في أي أيام؟',
      {
        multiSelect: true,
        answer: weekdays(),
        restrictions: [
          { value: 'Once a week', noOfSelectionsAllowed: 1, defaults: [answer('Monday', 'الاثنين')] },
          {
            value: 'Twice a week',
            noOfSelectionsAllowed: 2,
            defaults: [answer('Sunday', 'الأحد'), answer('Wednesday', 'الأربعاء')],
          },
        ],
      },
      { conditionalFieldCode: 'EXERCISE' },
    ),
    question('compositeField', 'FOLLOWUP', 'Follow-up after', 'المتابعة بعد', {
      externalEvent: 'BOOK_APPT',
      multipleFields: [
        question('numericInteger', 'FOLLOWUPNO', 'Number', 'العدد', { minValue: 1, maxValue: 52 }),
        question('select', 'FOLLOWUPUNIT', 'Unit', 'الوحدة', {
          answer: [answer('days', 'أيام', { code: 'D' }), answer('weeks', 'أسابيع', { code: 'W' })],
        }),
      ],
      quickSelection: [
        { FOLLOWUPNO: 1, FOLLOWUPUNIT: 'W', displayValue: say('1 week', 'أسبوع واحد') },
        { FOLLOWUPNO: 2, FOLLOWUPUNIT: 'W', displayValue: say('2 weeks', 'أسبوعان') },
      ],
    }),
  ]);
}

function medicine(say: Say): FormTopic {
  return topic('MEDICINE', 'Medicine', 'الدواء', [
    coded('segment', 'PRESDOSAGETYPE', 'Dosage type', 'شكل الدواء', {
      answer: [answer('Tablet', 'أقراص'), answer('Syrup', 'شراب'), answer('Injection', 'حقنة')],
    }),
    question('compositeField', 'PRESDOSE', 'Dose', 'الجرعة', {
      multipleFields: [
        question('numericInteger', 'DOSE1', 'Amount', 'المقدار', { minValue: 1, maxValue: 100 }),
        question('select', 'DOSE2', 'Unit', 'الوحدة', { answer: [answer('mg', 'ملغ', { code: 'MG' })] }),
      ],
      quickSelection: [{ DOSE1: 500, DOSE2: 'MG', displayValue: say('500 mg', '٥٠٠ ملغ') }],
    }),
    coded('segment', 'PRESFRQ', 'How often?', 'كم مرة؟', { answer: [], reportingFieldYn: 'Y' }),
    coded('segment', 'PRESROUTE', 'How is it taken?', 'كيف يؤخذ؟', { answer: [] }),
  ]);
}

const ICONS: Partial<Record<string, number>> = {
  PRES: 3,
  ORDERS: 1,
  DIAGNOSIS: 9,
  REFERRAL: 8,
  XREFERRAL: 8,
  EARLIER: 6,
};

function linked(say: Say): FormTopic {
  const groups: Partial<Record<string, string>> = {
    LAB: say('Laboratory', 'المختبر'),
    RAD: say('Radiology', 'الأشعة'),
  };
  const field = (code: string, en: string, ar: string, more: Partial<FormSection>, directives: string[] = [code]) =>
    coded(
      'directiveLinkedField',
      code,
      en,
      ar,
      {
        directiveIconIndex: ICONS[code],
        directives: directives.map((directiveCode) => ({ directiveCode, directiveName: groups[directiveCode] ?? en })),
      },
      more,
    );
  const reported = (code: string, name: string, displayTxt: string): ReportingCode => ({
    code,
    name,
    values: displayTxt,
    displayTxt,
  });
  const entry = (id: string, conceptName: string, values: ReportingCode[], more: Partial<LinkedConceptValue> = {}) => ({
    id,
    conceptName,
    values,
    parsedValue: values.map(({ displayTxt }) => displayTxt).join(', '),
    ...more,
  });
  const [dose, often] = [say('Dose', 'الجرعة'), say('How often', 'كم مرة')];
  const vitals = {
    _isVital: true,
    _vitalsData: [
      { eventDesc: say('Heart rate', 'نبض القلب'), resultNum: 72, uom: 'bpm', normalcyInd: 'N' },
      { eventDesc: say('Upper blood pressure', 'ضغط الدم الانقباضي'), resultNum: 148, uom: 'mmHg', normalcyInd: 'H' },
    ],
  };

  return topic('LINKED', 'Orders and referrals', 'الطلبات والإحالات', [
    field('PRES', 'Prescription', 'الوصفة', {
      _isPrescription: true,
      selectedValues: [
        entry('DR101', 'Amlodipine 5 mg', [
          reported('PRESDOSE', dose, say('1 tablet', 'قرص واحد')),
          reported('PRESFRQ', often, say('Once a day', 'مرة في اليوم')),
        ]),
        entry('DR127', 'Paracetamol 500 mg', [reported('PRESFRQ', often, say('When needed', 'عند الحاجة'))]),
      ],
    }),
    field('VITALS', 'Vital signs', 'العلامات الحيوية', vitals),
    field('VITALTABLE', 'Vital signs in a table', 'العلامات الحيوية في جدول', {
      ...vitals,
      _isVitalDisplayType: 'TABLE',
    }),
    field(
      'ORDERS',
      'Orders',
      'الطلبات',
      {
        _isOrder: true,
        selectedValues: [
          entry('CBC', say('Complete blood count', 'تعداد الدم الكامل'), [], { directiveCode: 'LAB' }),
          entry(
            'LIPID',
            say('Blood fats', 'دهون الدم'),
            [reported('WHEN', say('When', 'متى'), say('fasting', 'صائمًا'))],
            {
              directiveCode: 'LAB',
            },
          ),
          entry('XCHEST', say('Chest X-ray', 'أشعة الصدر'), [], { directiveCode: 'RAD' }),
        ],
      },
      ['LAB', 'RAD'],
    ),
    field('DIAGNOSIS', 'Diagnosis', 'التشخيص', {
      _isSingleInstance: true,
      selectedValues: [
        entry('DX', say('Diagnosis', 'التشخيص'), [
          reported('DXNAME', say('Name', 'الاسم'), say('High blood pressure', 'ارتفاع ضغط الدم')),
          {
            ...reported('DXNOTE', say('Note', 'ملاحظة'), ''),
            values: say('<b>New</b>', '<b>جديد</b>'),
            _format: 'HTML',
          },
        ]),
      ],
    }),
    field('REFERRAL', 'Referral', 'الإحالة', {
      _isReferral: true,
      _controls: { isReferral: true },
      selectedValues: [
        entry(
          'REF',
          say('Referral', 'إحالة'),
          [reported('WHY', say('Reason', 'السبب'), say('knee pain', 'ألم الركبة'))],
          {
            team: say('Physiotherapy', 'العلاج الطبيعي'),
          },
        ),
      ],
    }),
    field('XREFERRAL', 'Referral to another clinic', 'إحالة إلى عيادة أخرى', {
      _isReferral: true,
      _isCrossReferral: true,
      selectedValues: [
        entry('XREF', say('Referral', 'إحالة'), [], {
          team: say('Cardiology', 'أمراض القلب'),
          _isCrossReferral: {
            facility: { longName: say('Voran Dawn Square', 'فوران ساحة الفجر') },
            apptRefNumber: 'A2041',
            _parsedTxt: '05 March 2027 2:30 pm (A2041)',
            apptData: {
              practitionerName: say('Dr. Salma Al-Ghamdi', 'د. سلمى الغامدي'),
              apptDate: '2027-03-05',
              apptTime: '14:30',
            },
          },
        }),
      ],
    }),
    field('EARLIER', 'Advice', 'النصائح', {
      selectedValues: [
        entry('DIET', say('Less salt', 'تقليل الملح'), [], { directiveCode: 'EARLIER', _copied: true }),
        entry('WALK', say('Walk every day', 'المشي يوميًا'), [], { directiveCode: 'EARLIER' }),
      ],
    }),
  ]);
}

function results(say: Say): FormTopic {
  const url = `data:image/svg+xml,${encodeURIComponent(portrait('D1') ?? '')}`;
  return topic(
    'RESULTS',
    'From the record',
    'من السجل',
    [
      question('photo', 'PHOTOS', 'Photos', 'الصور', { selected: [{ url }] }),
      coded(
        'resultLinked',
        'SUGAR',
        'Blood sugar',
        'سكر الدم',
        { reportingFieldYn: 'Y' },
        {
          selected: [{ resultNum: 5.4, uom: 'mmol/L' }],
        },
      ),
      coded(
        'mergeFields',
        'MERGED',
        'Summary',
        'الملخص',
        { reportingFieldYn: 'Y' },
        {
          selected: say('<p><b>Stable</b> since March</p>', '<p><b>مستقر</b> منذ مارس</p>'),
        },
      ),
    ],
    { displayOption: 'V' },
  );
}

function addendum(say: Say): FormTopic {
  return topic(
    'ADDENDUM',
    'Added note',
    'ملاحظة مضافة',
    [
      question('addendum', 'NOTE', 'Addendum', 'ملحق', {
        addendum: true,
        authorName: say('Dr. Reem Al-Zahrani', 'د. ريم الزهراني'),
        authoredDate: '2026-03-05T14:30:00+03:00',
        selected: say('The patient called: the pain is gone.', 'اتصل المريض: زال الألم.'),
      }),
    ],
    { type: 'addendum', adId: 1772710200000, displayOption: 'V' },
  );
}
