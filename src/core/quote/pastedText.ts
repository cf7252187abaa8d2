import { ROW_BREAK } from "./textPieces";

/** More would hold the panel up for seconds while a box lays it out, and is far more than any quote or list has. */
const BOX_HOLDS = { letters: 1_000_000, rows: 20_000 };

/** The sheet for what somebody brings for the quote: an earlier quote in Import, or the text of Paste a list. */
export interface PastedState {
  readonly kind: "import" | "list";
  readonly text: string;
  /** The clipboard had more than a box holds, so that this one began empty. */
  readonly isTooLong: boolean;
  /** What is on Import's quote picture. While there is one it goes before the text. */
  readonly picture: string | null;
  /** There is more in it than what was on the clipboard. */
  readonly holdsWork: boolean;
}

export interface PastingIntents {
  typePasted(text: string): void;
  /** The text counts again. */
  putPictureAside(): void;
  /** Drops what it holds. */
  closePasted(): void;
}

/**
 * In UTF-16 units: for each text of a quote but a line's description, wherever it comes from. All of them go to the page with
 * every letter that is typed.
 */
export const LONGEST_IN_QUOTE = 500;

export function fitsBox(text: string): boolean {
  const { letters, rows } = BOX_HOLDS;
  return text.length <= letters && text.split(ROW_BREAK, rows + 1).length <= rows;
}
