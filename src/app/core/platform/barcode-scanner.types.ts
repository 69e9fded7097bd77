export interface ScannerTexts {
  title: string;
  /** What to hold before the camera. */
  hint: string;
  close: string;
}
