/** Content of the dialog that replaces lines of a quote with other items. */
export interface ReplaceSheetState {
  readonly lines: readonly ReplaceLineState[];
  /** Heading above the picked items. */
  readonly replacementTitle: string;
  readonly picks: readonly ReplacePickState[];
  readonly query: string;
  readonly placeholder: string;
  readonly results: readonly ReplaceItemState[];
  /** Tells screen readers which item Enter picks. */
  readonly first: string;
  /** True if the search found nothing. False while the search field is empty. */
  readonly noMatches: boolean;
  readonly blocker: string | null;
  /** What replacing will do: "Replaces 2 × B36 with 2 × B18." Empty while `blocker` has a message. */
  readonly summary: string;
  readonly error: string | null;
  readonly applyTitle: string;
  readonly applyDisabled: boolean;
  /** True while the replacement waits for rates from Books. */
  readonly locked: boolean;
  /** True if Escape would discard the user's choices. */
  readonly holdsWork: boolean;
}

interface ReplaceItemState {
  readonly id: string;
  /** SKU, or the name if there is no SKU. */
  readonly label: string;
  readonly name: string;
}

export interface ReplaceLineState extends ReplaceItemState {
  /** SKU or name of the quote line. If several lines share it, the position is added: "B30 in line 2". */
  readonly distinctTitle: string;
  readonly ticked: boolean;
  readonly quantity: string;
  readonly total: string;
}

export interface ReplacePickState {
  readonly id: string;
  readonly label: string;
  /** Name of the item, shown beside its SKU. Null if the item has only one of the two. */
  readonly name: string | null;
  readonly price: string;
  /** True if the item has no rate, so that the user has to enter it on the quote. */
  readonly unpriced: boolean;
  readonly quantity: string;
}

export interface ReplaceIntents {
  openReplace(lineID: string): void;
  closeReplace(): void;
  tickReplaceLine(lineID: string, on: boolean): void;
  searchReplacement(text: string): void;
  pickReplacement(itemID: string): void;
  /** Picks the first result for the text typed so far, even if the page hasn't received that result yet. */
  pickFirstReplacement(): void;
  unpickReplacement(itemID: string): void;
  setReplacementQuantity(itemID: string, text: string): void;
  applyReplace(): void;
}
