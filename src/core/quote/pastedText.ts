import { ROW_BREAK } from "./textPieces";

/** Limits for a text box, because displaying longer texts freezes the panel for seconds. */
const BOX_HOLDS = { letters: 1_000_000, rows: 20_000 };

/** Sheet in which the user pastes an earlier quote ("Import") or a list of items ("Paste a list"). */
export interface PastedState {
  readonly kind: "import" | "list";
  readonly text: string;
  /** True if the clipboard's text was too long, so that the text box started empty. */
  readonly isTooLong: boolean;
  /** Summary of the quote in the chosen picture. Null without a picture. A picture is imported instead of the text. */
  readonly picture: string | null;
  /** Whether closing the sheet would lose something that the user has typed or chosen. */
  readonly holdsWork: boolean;
}

export interface PastingIntents {
  typePasted(text: string): void;
  /** Removes the picture, so that the text is imported instead. */
  putPictureAside(): void;
  /** Discards the text and the picture. */
  closePasted(): void;
}

/**
 * Maximum length of most texts in an imported quote, in UTF-16 units. Kept low because every keystroke sends all these
 * texts to the page.
 */
export const LONGEST_IN_QUOTE = 500;

export function fitsBox(text: string): boolean {
  const { letters, rows } = BOX_HOLDS;
  return text.length <= letters && text.split(ROW_BREAK, rows + 1).length <= rows;
}
