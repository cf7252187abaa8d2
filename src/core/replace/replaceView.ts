/** Replace lines, over the composer. */
export interface ReplaceSheetState {
  readonly lines: readonly ReplaceLineState[];
  /** Over the picks. */
  readonly replacementTitle: string;
  readonly picks: readonly ReplacePickState[];
  readonly query: string;
  readonly placeholder: string;
  readonly results: readonly ReplaceItemState[];
  /** What Enter picks, for whoever listens. */
  readonly first: string;
  /** Something was searched for, in vain. */
  readonly noMatches: boolean;
  readonly blocker: string | null;
  /** What Apply will do. Empty while there is a blocker. */
  readonly summary: string;
  readonly error: string | null;
  readonly applyTitle: string;
  readonly applyDisabled: boolean;
  /** Apply waits for Books' rates, and nothing can be changed. */
  readonly locked: boolean;
  /** Escape would drop it. */
  readonly holdsWork: boolean;
}

interface ReplaceItemState {
  readonly id: string;
  /** The SKU, or the name of what has none. */
  readonly label: string;
  readonly name: string;
}

export interface ReplaceLineState extends ReplaceItemState {
  /** The label, with the line's place where another line has the same. */
  readonly whose: string;
  readonly ticked: boolean;
  readonly quantity: string;
  readonly total: string;
}

export interface ReplacePickState {
  readonly id: string;
  readonly label: string;
  /** Null where the label says it. */
  readonly name: string | null;
  readonly price: string;
  /** Its line will need a rate. */
  readonly unpriced: boolean;
  readonly quantity: string;
}

export interface ReplaceIntents {
  openReplace(lineID: string): void;
  closeReplace(): void;
  tickReplaceLine(lineID: string, on: boolean): void;
  searchReplacement(text: string): void;
  pickReplacement(itemID: string): void;
  /** Of what has been typed by now, whose results the page may not have yet. */
  pickFirstReplacement(): void;
  unpickReplacement(itemID: string): void;
  setReplacementQuantity(itemID: string, text: string): void;
  applyReplace(): void;
}
