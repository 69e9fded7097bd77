import { Toasts } from '../app/core/ui/toasts';

/** A failure that is still on the screen; `isConnected` tells for how long. */
export function failureToast(): HTMLElement {
  const toast = Object.assign(document.createElement('ion-toast'), { dismiss: () => toast.remove() });
  toast.className = 'ion-color-danger';
  document.body.append(toast);
  return toast;
}

/** For a test whose `Toasts` only collect texts. */
export const failuresUntilNow = () => Toasts.prototype.failuresUntilNow();
