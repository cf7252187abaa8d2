/** What the models can do on the desktop: copy, paste and open web pages. */
export interface AppPlatform {
  /** Resolves when the text is on the clipboard. */
  copy(text: string): Promise<void>;
  /** Reads the clipboard. Empty if it contains no text. */
  readText(): Promise<string>;
  copyImage(png: Uint8Array): Promise<void>;
  /** Opens a web address of any length in the user's browser. Rejects if no browser opens it. */
  openURL(address: string): Promise<void>;
}
