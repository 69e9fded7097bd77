export interface ScannerTexts {
  title: string;
  /** What to hold before the camera. */
  hint: string;
  close: string;
  /** Of the lamp's button on a phone. */
  lightOn: string;
  lightOff: string;
}
