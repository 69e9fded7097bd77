import { type HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { delay, of } from 'rxjs';

import { getMoment } from '../../app/core/util/dates';

/** Addresses of what was uploaded, by its path. */
const uploads = new Map<string, string>();

const HISTORY = [
  { year: 2026, resultNum: 108, normalcyInd: 'L' },
  { year: 2025, resultNum: 117, normalcyInd: 'L' },
  { year: 2024, resultNum: 129, normalcyInd: 'N' },
].map(({ year, ...one }) => ({
  ...one,
  eventDesc: 'Haemoglobin',
  range: '120-160',
  uom: 'g/L',
  reportDateTime: `${year}-03-05 09:30`,
}));

const FLOWSHEET = [
  { eventDesc: 'Temperature', uom: '°C', rangeLow: 36, rangeHigh: 37.5, values: [37.9, 37.2, 36.8, 36.6] },
  { eventDesc: 'Upper blood pressure', uom: 'mmHg', rangeLow: 90, rangeHigh: 130, values: [118, 122, 116] },
].flatMap(({ values, ...row }) =>
  values.map((resultNum, index) => ({
    ...row,
    resultNum,
    eventClass: 'VIT',
    eventClassDesc: 'Vital signs',
    reportDateTime: getMoment()
      .subtract(index * 4 + 1, 'day')
      .format('YYYY-MM-DD 20:10'),
  })),
);

const ANSWERS: Record<string, (body: unknown) => unknown> = {
  '/workflow/uploadImage': (body) => {
    const file = (body as FormData).get('upload') as File;
    const filePath = `/files/forms/10/U1/${uploads.size}-${file.name}`;
    uploads.set(filePath, URL.createObjectURL(file));
    return { filePath };
  },
  // Whatever was never uploaded is lost.
  '/events/resolveFileUrl': (body) => (body as { paths: string[] }).paths.map((path) => uploads.get(path) ?? null),
  'visits/getReportComponentHistory': () => ({ status: 'SUCCESS', data: HISTORY }),
  'visits/getReportsForPatient': () => ({ status: 'SUCCESS', data: FLOWSHEET }),
  '/catalogs/getRecentParams': () => [{ masterCode: 'TEMP', isNumeric: 'Y', resultNum: 37.2 }],
  'outpatients/generateBillHtml': () => ({ status: 'SUCCESS', data: { printFormat: '<h1>BL-50931</h1>' } }),
};

/** What forms and bills ask for, answered without a sandbox. */
export const formAnswers: HttpInterceptorFn = (request, next) => {
  const answer = Object.entries(ANSWERS).find(([path]) => request.url.includes(path))?.[1];
  return answer ? of(new HttpResponse({ status: 200, body: answer(request.body) })).pipe(delay(600)) : next(request);
};
