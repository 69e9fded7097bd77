/** A failure that is still on the screen; `isConnected` tells for how long. */
export function failureToast(): HTMLElement {
  const toast = Object.assign(document.createElement('ion-toast'), { dismiss: () => toast.remove() });
  toast.className = 'ion-color-danger';
  document.body.append(toast);
  return toast;
}
