/** Access to the clipboard and to the user's browser. */
export interface AppPlatform {
  /** Resolves when the text is on the clipboard. */
  copy(text: string): Promise<void>;
  /** Reads the clipboard. Empty if it contains no text. */
  readText(): Promise<string>;
  copyImage(png: Uint8Array): Promise<void>;
  /** Opens a web address of any length in the user's browser. Rejects if no browser opens it. */
  openURL(address: string): Promise<void>;
}
