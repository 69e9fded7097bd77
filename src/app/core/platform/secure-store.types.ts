/** Texts that only this app on this device can read. */
export interface SecureTexts {
  readAll(): Promise<Map<string, string>>;
  /** All of them or, in a browser, none. */
  write(texts: ReadonlyMap<string, string>): Promise<void>;
  remove(keys: readonly string[]): Promise<void>;
}
