import type { IonRouterOutlet } from '@ionic/angular';

/** What is used here of Ionic's own record of a page. */
interface View {
  url: string;
  ref: { destroy(): void };
  unlistenEvents(): void;
}

/** Closes the page with this address, if it lies beneath the one on top: the way back leads to the next one. */
export function closeBeneath(outlet: IonRouterOutlet | null, address: string): void {
  const views: View[] = outlet?.['stackCtrl'].views ?? [];
  const index = views.slice(0, -1).findIndex(({ url }) => url === address);
  if (index < 0) return;
  const [view] = views.splice(index, 1);
  view.ref.destroy();
  view.unlistenEvents();
}
