/** Title of each page in both languages, by the folder that the app asks for. */
export const STATIC_PAGES: Record<string, { en: string; ar: string }> = {
  tos: { en: 'Terms of service', ar: 'شروط الخدمة' },
  pp: { en: 'Privacy policy', ar: 'سياسة الخصوصية' },
  rc: { en: 'Refund and cancellation', ar: 'الاسترداد والإلغاء' },
  tetos: { en: 'Terms of video visits', ar: 'شروط الزيارات المرئية' },
};
