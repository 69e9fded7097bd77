/** Runs in every new document. Until the app shows its pages, its short waits take a tenth of their time. */
export function shortenStart(): void {
  // Longer ones are time limits, which a busy machine must not reach.
  const LONGEST_WAIT_MS = 1500;
  let hasStarted = false;
  const isStarting = () => {
    hasStarted ||= !!document.querySelector('ion-router-outlet');
    return !hasStarted && !!document.querySelector('app-root');
  };
  for (const name of ['setTimeout', 'setInterval'] as const) {
    const schedule = window[name].bind(window);
    const shortened = (handler: TimerHandler, delay = 0, ...rest: unknown[]) =>
      schedule(handler, isStarting() && delay <= LONGEST_WAIT_MS ? delay / 10 : delay, ...rest);
    Object.assign(window, { [name]: shortened });
  }
}
