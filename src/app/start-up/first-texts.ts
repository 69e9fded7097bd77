import type { LocaleLabels } from '../core/master/master.types';

/** What a very first start can say without the server's texts, where the built-in ones are English or missing. */
export const FIRST_TEXTS: LocaleLabels[] = [
  {
    locale: 'en',
    labels: {
      'ERRORMODAL#UNAUTHORIZED#HEADER#MSG': 'Your session has ended',
      'ERRORMODAL#UNAUTHORIZED#SUBHEADER#MSG': 'Sign in again to continue.',
      'ERRORMODAL#UNAUTHORIZED#FOOTER#LABEL': 'Sign in again',
      'INTERCEPT#ERROR#NORES': 'We could not reach the server. Check your connection and try again.',
      'INTERCEPT#ERROR#TOOMANYREQ': 'Too many requests. Wait a moment, then try again.',
    },
  },
  {
    locale: 'ar',
    labels: {
      'ERRORMODAL#CONTENTERROR#HEADER#MSG': 'تعذّر الوصول إلى الخادم',
      'ERRORMODAL#CONTENTERROR#SUBHEADER#MSG': 'أعد فتح التطبيق بعد قليل',
      'ERRORMODAL#NONETWORK#HEADER#MSG': 'لا يوجد اتصال بالإنترنت',
      'ERRORMODAL#NONETWORK#SUBHEADER#MSG': 'تحقق من اتصالك بالإنترنت',
      'ERRORMODAL#NONETWORK#FOOTER#LABEL': 'حاول مرة أخرى',
      'ERRORMODAL#OOPS#HEADER#MSG': 'عذرًا',
      'ERRORMODAL#OOPS#SUBHEADER#MSG': 'حدث خطأ ما، حاول مرة أخرى',
      'ERRORMODAL#OOPS#FOOTER#LABEL': 'العودة إلى الرئيسية',
      'ERRORMODAL#UNAUTHORIZED#HEADER#MSG': 'انتهت جلستك',
      'ERRORMODAL#UNAUTHORIZED#SUBHEADER#MSG': 'سجّل الدخول مجددًا للمتابعة.',
      'ERRORMODAL#UNAUTHORIZED#FOOTER#LABEL': 'تسجيل الدخول مجددًا',
      'INTERCEPT#ERROR#NORES': 'تعذّر الاتصال بالخادم. تحقق من اتصالك ثم أعد المحاولة.',
      'INTERCEPT#ERROR#TOOMANYREQ': 'طلبات كثيرة في وقت قصير. انتظر قليلًا ثم أعد المحاولة.',
      lbl_back: 'رجوع',
    },
  },
];
