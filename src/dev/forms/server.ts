import { type HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { delay, of } from 'rxjs';

/** Addresses of what was uploaded, by its path. */
const uploads = new Map<string, string>();

const ANSWERS: Record<string, (body: unknown) => unknown> = {
  '/workflow/uploadImage': (body) => {
    const file = (body as FormData).get('upload') as File;
    const filePath = `/files/forms/10/U1/${uploads.size}-${file.name}`;
    uploads.set(filePath, URL.createObjectURL(file));
    return { filePath };
  },
  // Whatever was never uploaded is lost.
  '/events/resolveFileUrl': (body) => (body as { paths: string[] }).paths.map((path) => uploads.get(path) ?? null),
  '/catalogs/getRecentParams': () => [{ masterCode: 'TEMP', isNumeric: 'Y', resultNum: 37.2 }],
  'outpatients/generateBillHtml': () => ({ status: 'SUCCESS', data: { printFormat: '<h1>BL-50931</h1>' } }),
};

/** What forms and bills ask for, answered without a sandbox. */
export const formAnswers: HttpInterceptorFn = (request, next) => {
  const answer = Object.entries(ANSWERS).find(([path]) => request.url.includes(path))?.[1];
  return answer ? of(new HttpResponse({ status: 200, body: answer(request.body) })).pipe(delay(600)) : next(request);
};
