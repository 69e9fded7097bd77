/** When tests run: a Tuesday morning at the clinics, far from the end of a month and from clock changes. */
export const WORKING_MORNING = '2027-05-11T07:01:00Z';

const TrueDate = Date;

/** Goes on from this time; timers stay true. Answers with what `moveDate` needs to do the same in a page. */
export function moveClock(to: string): number {
  globalThis.Date = TrueDate;
  const milliseconds = Date.parse(to) - Date.now();
  moveDate(milliseconds);
  return milliseconds;
}

/** Runs in pages too, so it uses nothing from outside. */
export function moveDate(milliseconds: number): void {
  const TrueDate = Date;
  const now = () => TrueDate.now() + milliseconds;
  globalThis.Date = new Proxy(TrueDate, {
    apply: () => new TrueDate(now()).toString(),
    construct: (_, given, made) => Reflect.construct(TrueDate, given.length ? given : [now()], made) as Date,
    get: (_, name) => (name === 'now' ? now : (Reflect.get(TrueDate, name) as unknown)),
  });
}
