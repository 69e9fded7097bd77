import { cameraOutline, closeOutline, imagesOutline } from 'ionicons/icons';

import type { PictureSource } from '../../core/platform/camera';
import type { ListedAction } from './action-list.modal';

/** Where a picture of a document can come from. The last entry only closes the sheet. */
export const PICTURE_SOURCES: (ListedAction & { source?: PictureSource })[] = [
  { text: 'UPLDOC#ACTION#LABEL#LIBRARY', icon: imagesOutline, source: 'PHOTOLIBRARY' },
  { text: 'UPLDOC#ACTION#LABEL#CAMERA', icon: cameraOutline, source: 'CAMERA' },
  { text: 'UPLDOC#ACTION#LABEL#CANCEL', icon: closeOutline },
];
