/** What the models ask of the desktop. */
export interface AppPlatform {
  /** Done when the text is on the clipboard. */
  copy(text: string): Promise<void>;
  /** The text on the clipboard, which may be empty. */
  readText(): Promise<string>;
  copyImage(png: Uint8Array): Promise<void>;
  /** Opens a web address in the person's browser, also a very long one. Fails when there is none that can. */
  openURL(address: string): Promise<void>;
}
