import type { Practitioner } from '../../src/app/core/master/master.types.ts';
import { localized, type Text } from '../text.ts';
import { listed } from './prices.ts';

export const WEEKDAYS = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'] as const;
export type Weekday = (typeof WEEKDAYS)[number];

/** Full hours; the last time begins half an hour before `to`. "CL2" is the adult clinic. */
type Shift = [clinicCode: 'CL1' | 'CL2', from: number, to: number];

export interface Doctor {
  name: Text;
  /** Shown under the name. */
  title: Text;
  /** Goes on from the name, as one sentence. */
  about: Text;
  speciality: string;
  /** Facility ids. */
  at: string[];
  days: Weekday[];
  /** A further day at one of the facilities. */
  alsoOn?: { day: Weekday; at: string };
  /** Patients are only squeezed in on this day, which the app calls force booking. */
  extraDay?: Weekday;
  shifts: Shift[];
  controls?: Practitioner['schedulerControls'];
  /** Percentage that the platform takes off this doctor's charges. */
  discount?: string;
}

const WORKING_WEEK: Weekday[] = ['sun', 'mon', 'tue', 'wed', 'thu'];
const MORNING: Shift = ['CL1', 9, 13];
const DAYTIME: Shift = ['CL1', 10, 16];
const EVENING: Shift = ['CL1', 16, 21];

const clinicOnly = (fee: number) => ({ consultType: 'HOSP', charge: listed(fee) });
const alsoByVideo = (fee: number, byVideo: number) => ({ charge: listed(fee), videoConsultCharge: listed(byVideo) });

export const DOCTORS: Record<string, Doctor> = {
  D1: {
    name: { en: 'Dr. Reem Al-Zahrani', ar: 'د. ريم الزهراني' },
    title: { en: 'Family physician', ar: 'طبيبة أسرة' },
    about: {
      en: 'looks after whole families, and keeps late hours for those who work by day.',
      ar: 'ترعى أفراد الأسرة جميعًا، وتستقبل في المساء من يشغلهم العمل نهارًا.',
    },
    speciality: 'FAM',
    at: ['10', '20', '30'],
    days: [...WORKING_WEEK, 'sat'],
    alsoOn: { day: 'fri', at: '20' },
    shifts: [MORNING, ['CL2', 16, 24]],
    controls: { subSpecialities: ['DIAB', 'TRAV'] },
  },
  D2: {
    name: { en: 'Dr. Khalid Al-Dosari', ar: 'د. خالد الدوسري' },
    title: { en: 'Senior family physician', ar: 'استشاري طب أسرة' },
    about: {
      en: 'has cared for older patients and those with long-term illness for thirty years.',
      ar: 'يرعى كبار السن وأصحاب الأمراض المزمنة منذ ثلاثين عامًا.',
    },
    speciality: 'FAM',
    at: ['10'],
    days: ['sun', 'tue', 'thu'],
    shifts: [MORNING],
    controls: { ...clinicOnly(240), directBooking: 'false' },
  },
  D3: {
    name: { en: 'Dr. Omar Al-Subaie', ar: 'د. عمر السبيعي' },
    title: { en: 'Dermatologist', ar: 'طبيب جلدية' },
    about: {
      en: 'treats acne, eczema and hair loss by video.',
      ar: 'يعالج حب الشباب والإكزيما وتساقط الشعر عبر الاستشارة بالفيديو.',
    },
    speciality: 'DERM',
    at: ['10'],
    days: WORKING_WEEK,
    shifts: [MORNING, ['CL1', 19, 23]],
    controls: { consultType: 'VIDEO' },
  },
  D4: {
    name: { en: 'Dr. Salma Al-Ghamdi', ar: 'د. سلمى الغامدي' },
    title: { en: 'Cardiologist', ar: 'طبيبة قلب' },
    about: {
      en: 'treats high blood pressure and irregular heartbeat, and sees patients after heart surgery.',
      ar: 'تعالج ارتفاع ضغط الدم واضطراب نبض القلب، وتتابع المرضى بعد جراحات القلب.',
    },
    speciality: 'CARD',
    at: ['20', '40'],
    days: WORKING_WEEK,
    shifts: [MORNING, ['CL2', 14, 17]],
    controls: { consultType: 'HOSP' },
    discount: '10',
  },
  D5: {
    name: { en: 'Dr. Faisal Al-Mutlaq', ar: 'د. فيصل المطلق' },
    title: { en: 'Family physician', ar: 'طبيب أسرة' },
    about: {
      en: 'takes time to listen, explains each step in plain words and follows up by message after the visit.',
      ar: 'يصغي إلى المريض ويشرح كل خطوة بكلمات واضحة، ويتابع بالرسائل بعد الزيارة.',
    },
    speciality: 'FAM',
    at: ['10'],
    days: WORKING_WEEK,
    extraDay: 'sat',
    shifts: [MORNING, ['CL2', 16, 20]],
    controls: {
      ...alsoByVideo(240, 150),
      discountCharge: listed(180),
      locationCharges: [{ charges: listed(240), discountCharge: listed(180) }],
    },
  },
  D6: {
    name: { en: 'Dr. Huda Al-Qahtani', ar: 'د. هدى القحطاني' },
    title: { en: 'Paediatrician', ar: 'طبيبة أطفال' },
    about: {
      en: 'follows children from their first vaccinations to their teens.',
      ar: 'تتابع نمو الأطفال من تطعيماتهم الأولى حتى سن المراهقة.',
    },
    speciality: 'PAED',
    at: ['10', '20'],
    days: [...WORKING_WEEK, 'fri'],
    shifts: [MORNING, EVENING],
    controls: alsoByVideo(150, 120),
  },
  D7: {
    name: { en: 'Dr. Lama Al-Rashid', ar: 'د. لمى الراشد' },
    title: { en: 'Dentist', ar: 'طبيبة أسنان' },
    about: {
      en: 'does check-ups, fillings and root canals, and is gentle with nervous patients.',
      ar: 'تجري الفحص الدوري والحشوات وعلاج الجذور، وتراعي من يخشون عيادة الأسنان.',
    },
    speciality: 'DENT',
    at: ['10'],
    days: ['sun', 'mon', 'wed', 'thu', 'sat'],
    shifts: [DAYTIME],
    controls: clinicOnly(160),
  },
  D8: {
    name: { en: 'Dr. Tariq Mansour', ar: 'د. طارق منصور' },
    title: { en: 'Orthodontist', ar: 'أخصائي تقويم أسنان' },
    about: {
      en: 'fits braces and clear aligners for teenagers and adults.',
      ar: 'يركّب التقويم الثابت والشفاف لليافعين والكبار.',
    },
    speciality: 'DENT',
    at: ['10', '20'],
    days: ['mon', 'tue', 'thu', 'fri'],
    shifts: [EVENING],
    controls: clinicOnly(220),
  },
  D9: {
    name: { en: 'Dr. Anjali Menon', ar: 'د. أنجالي مينون' },
    title: { en: 'Children’s dentist', ar: 'طبيبة أسنان أطفال' },
    about: {
      en: 'makes a child’s first visit to the dentist an easy one.',
      ar: 'تجعل زيارة الطفل الأولى لعيادة الأسنان تجربة سهلة.',
    },
    speciality: 'DENT',
    at: ['20'],
    days: ['sun', 'tue', 'wed', 'sat'],
    shifts: [MORNING],
    controls: clinicOnly(140),
  },
  D10: {
    name: { en: 'Dr. Abdullah Al-Shammari', ar: 'د. عبدالله الشمري' },
    title: { en: 'Orthopaedic surgeon', ar: 'استشاري جراحة عظام' },
    about: {
      en: 'replaces knees and hips, and advises on when surgery can wait.',
      ar: 'يجري عمليات استبدال الركبة والورك، ويوضح للمريض متى يمكن تأجيل الجراحة.',
    },
    speciality: 'ORTH',
    at: ['10', '40'],
    days: ['sun', 'tue', 'wed'],
    shifts: [MORNING],
    controls: clinicOnly(300),
  },
  D11: {
    name: { en: 'Dr. Yasser Idris', ar: 'د. ياسر إدريس' },
    title: { en: 'Sports injury specialist', ar: 'أخصائي إصابات رياضية' },
    about: {
      en: 'treats torn ligaments and sore shoulders, and plans the way back to sport.',
      ar: 'يعالج تمزق الأربطة وآلام الكتف، ويضع خطة العودة إلى الرياضة.',
    },
    speciality: 'ORTH',
    at: ['10'],
    days: ['mon', 'wed', 'thu', 'fri', 'sat'],
    shifts: [EVENING],
    controls: alsoByVideo(200, 140),
  },
  D12: {
    name: { en: 'Dr. Maha Al-Juhani', ar: 'د. مها الجهني' },
    title: { en: 'Spine specialist', ar: 'أخصائية عمود فقري' },
    about: {
      en: 'treats back and neck pain, in most cases without surgery.',
      ar: 'تعالج آلام الظهر والرقبة، دون جراحة في أغلب الحالات.',
    },
    speciality: 'ORTH',
    at: ['20'],
    days: ['sun', 'mon', 'tue', 'thu'],
    shifts: [DAYTIME],
    controls: alsoByVideo(260, 180),
  },
  D13: {
    name: { en: 'Dr. Amal Al-Tamimi', ar: 'د. أمل التميمي' },
    title: { en: 'Senior obstetrician', ar: 'استشارية نساء وولادة' },
    about: {
      en: 'accompanies mothers from the first scan to the weeks after the birth.',
      ar: 'ترافق الأم من أول فحص للحمل حتى أسابيع ما بعد الولادة.',
    },
    speciality: 'GYN',
    at: ['10'],
    days: WORKING_WEEK,
    shifts: [['CL2', 9, 14]],
    controls: {
      ...alsoByVideo(280, 190),
      addNotesForClinic: localized({
        en: 'Please bring your pregnancy record and earlier scans.',
        ar: 'يرجى إحضار سجل الحمل وصور الفحوص السابقة.',
      }),
    },
  },
  D14: {
    name: { en: 'Dr. Dina Haddad', ar: 'د. دينا حداد' },
    title: { en: 'Gynaecologist', ar: 'طبيبة أمراض نساء' },
    about: {
      en: 'offers screening, and advice on family planning and the menopause.',
      ar: 'تقدم فحوص الكشف المبكر واستشارات تنظيم الأسرة وسن انقطاع الطمث.',
    },
    speciality: 'GYN',
    at: ['10', '20'],
    days: ['mon', 'tue', 'wed', 'fri', 'sat'],
    shifts: [['CL2', 15, 21]],
    controls: alsoByVideo(200, 150),
  },
  D15: {
    name: { en: 'Dr. Samira Osman', ar: 'د. سميرة عثمان' },
    title: { en: 'Fertility specialist', ar: 'أخصائية خصوبة' },
    about: {
      en: 'guides couples through tests and treatment when a child is slow to come.',
      ar: 'ترافق الزوجين في رحلة الفحص والعلاج عند تأخر الإنجاب.',
    },
    speciality: 'GYN',
    at: ['20', '40'],
    days: ['sun', 'wed', 'thu'],
    shifts: [['CL2', 10, 16]],
    controls: clinicOnly(320),
  },
  D16: {
    name: { en: 'Dr. Majed Al-Amri', ar: 'د. ماجد العمري' },
    title: { en: 'Ear, nose and throat surgeon', ar: 'جرّاح أنف وأذن وحنجرة' },
    about: {
      en: 'treats blocked sinuses, tonsils and snoring.',
      ar: 'يعالج التهاب الجيوب الأنفية واللوزتين والشخير.',
    },
    speciality: 'ENT',
    at: ['10', '40'],
    days: ['sun', 'mon', 'wed', 'thu'],
    shifts: [DAYTIME],
    controls: clinicOnly(230),
  },
  D17: {
    name: { en: 'Dr. Rana Khoury', ar: 'د. رنا خوري' },
    title: { en: 'Hearing and balance specialist', ar: 'أخصائية سمع واتزان' },
    about: {
      en: 'tests hearing at every age, and treats dizziness and ringing ears.',
      ar: 'تفحص السمع لجميع الأعمار، وتعالج الدوار وطنين الأذن.',
    },
    speciality: 'ENT',
    at: ['10'],
    days: ['tue', 'wed', 'thu', 'fri', 'sat'],
    shifts: [EVENING],
    controls: alsoByVideo(190, 130),
  },
  D18: {
    name: { en: 'Dr. Imran Siddiqui', ar: 'د. عمران صديقي' },
    title: { en: 'Ear, nose and throat doctor', ar: 'طبيب أنف وأذن وحنجرة' },
    about: {
      en: 'sees children with ear infections, and adults with hay fever or a hoarse voice.',
      ar: 'يعالج التهابات الأذن عند الأطفال، وحساسية الأنف وبحة الصوت عند الكبار.',
    },
    speciality: 'ENT',
    at: ['20'],
    days: ['sun', 'mon', 'tue', 'fri', 'sat'],
    shifts: [EVENING],
    controls: alsoByVideo(170, 120),
  },
  D19: {
    name: { en: 'Dr. Ghada Al-Sulami', ar: 'د. غادة السلمي' },
    title: { en: 'Clinical dietitian', ar: 'أخصائية تغذية علاجية' },
    about: {
      en: 'plans meals for diabetes and weight loss around what the family really eats.',
      ar: 'تضع خططًا غذائية للسكري وإنقاص الوزن تناسب مائدة الأسرة.',
    },
    speciality: 'NUTR',
    at: ['10', '20'],
    days: ['sun', 'mon', 'tue', 'wed', 'sat'],
    shifts: [DAYTIME],
    controls: alsoByVideo(120, 90),
  },
  D20: {
    name: { en: 'Dr. Ziad Nasser', ar: 'د. زياد ناصر' },
    title: { en: 'Sports dietitian', ar: 'أخصائي تغذية رياضية' },
    about: {
      en: 'advises on eating for training, for recovery and while fasting.',
      ar: 'يقدم الإرشاد الغذائي لفترات التمرين والتعافي والصيام.',
    },
    speciality: 'NUTR',
    at: ['10'],
    days: ['mon', 'wed', 'thu', 'fri'],
    shifts: [EVENING],
    controls: alsoByVideo(130, 100),
  },
};

export function worksOn({ days, alsoOn }: Doctor, day: Weekday, facilityId: string): boolean {
  return days.includes(day) || (alsoOn?.day === day && alsoOn.at === facilityId);
}
