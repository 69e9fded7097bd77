import { type HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { delay, of } from 'rxjs';

const ANSWERS: Record<string, () => unknown> = {
  '/workflow/uploadImage': () => ({ filePath: `/files/forms/10/U1/${Date.now()}.png` }),
  '/catalogs/getRecentParams': () => [{ masterCode: 'TEMP', isNumeric: 'Y', resultNum: 37.2 }],
};

/** What forms ask of the platform, answered without a sandbox. */
export const formAnswers: HttpInterceptorFn = (request, next) => {
  const answer = Object.entries(ANSWERS).find(([path]) => request.url.includes(path))?.[1];
  return answer ? of(new HttpResponse({ status: 200, body: answer() })).pipe(delay(600)) : next(request);
};
