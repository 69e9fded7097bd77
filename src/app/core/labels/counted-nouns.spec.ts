import { withCountedNouns } from './counted-nouns';

it.each([
  ['en', '1 minutes', '1 minute'],
  ['en', '12 minutes', '12 minutes'],
  ['en', 'In 1 days and 1,001 points', 'In 1 day and 1,001 points'],
  ['en', '1 session(s) remaining', '1 session remaining'],
  ['en', '1 Physicians', '1 Physicians'],
  ['ar', '١ دقيقة', 'دقيقة واحدة'],
  ['ar', '(٢ ساعة و٥ دقيقة)', '(ساعتان و٥ دقائق)'],
  ['ar', '١٥ أطباء', '١٥ طبيبًا'],
  ['ar', '١٠٠ يومًا', '١٠٠ يوم'],
  ['ar', '٢٫٥ ساعات', '٢٫٥ ساعة'],
  ['ar', '٦ خانة', '٦ خانات'],
  ['ar', '١٬٠٠٣ نقطة تنتهي', '١٬٠٠٣ نقاط تنتهي'],
  ['ar', '3 جلسات متبقية', '3 جلسات متبقية'],
  ['ur', '2 دقيقة', '2 دقيقة'],
])('%s: "%s" is told as "%s"', (language, text, told) => {
  expect(withCountedNouns(text, language)).toBe(told);
});
