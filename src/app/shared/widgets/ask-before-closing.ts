import { inject } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { UnfinishedInput } from '../../core/ui/unfinished-input';

/** How the patient closes a sheet. */
const BY_HAND = ['backdrop', 'gesture'];

/**
 * For a sheet that the patient changes: what isn't saved isn't thrown away without a question. The answer is to be told
 * whether there is any; a sheet without follows the finger.
 */
export function askBeforeClosing(): (isUnsaved: boolean) => void {
  const sheet = inject(IonModalToken);
  const unfinished = inject(UnfinishedInput);
  /** The sheet doesn't wait for the answer itself: the second half of a double tap would wait too, and ask again. */
  const askFirst = async (data: unknown, role = ''): Promise<boolean> => {
    if (!BY_HAND.includes(role)) return true;
    void unfinished.isGivenUp(true).then((isGivenUp) => isGivenUp && sheet.dismiss(data));
    return false;
  };
  return (isUnsaved) => (sheet.canDismiss = isUnsaved ? askFirst : true);
}
