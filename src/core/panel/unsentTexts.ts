/** By the place of each in the panel, such as "close refund RF-1". */
export type UnsentTexts = Readonly<Record<string, string>>;

export interface UnsentIntents {
  /** An empty text is forgotten. */
  keepUnsent(place: string, text: string): void;
}
