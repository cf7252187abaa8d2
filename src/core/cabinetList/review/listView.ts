import type { ReviewSerial } from "../../assistants/assistantsView";
import type { ListStatus } from "../item/listReading";
import type { ListPdf, ListPicture } from "../pictures/listPicture";

/** State of "Paste a list" in the quote composer. */
export interface QuoteListState {
  /** Null while no list is under review. */
  readonly list: ListPaneState | null;
  /** Error message if the text couldn't be matched, or the list couldn't be added. */
  readonly listError: string | null;
  /** Increases with each list added to the quote, which tells the sheet to close. */
  readonly listAdded: number;
  readonly pasteListDisabled: boolean;
  readonly listPicture: ListPictureState;
}

/** State of reading a list from a picture or PDF with the AI. */
export interface ListPictureState {
  readonly canRead: boolean;
  /** Says which AI reads pictures and what is sent to it, or why none is available. */
  readonly about: string;
  /** Progress message while a picture or PDF is being read. Null when idle. */
  readonly reading: string | null;
  /** Result of the last picture or PDF. Null if there is none. */
  readonly message: string | null;
  readonly failed: boolean;
  /** Increases with each reading that found lines. The lines are then part of the list's text. */
  readonly count: number;
}

/** Matched list under review, as the pane displays it. */
export interface ListPaneState {
  /** ID of the sheet that matched the list. Only that sheet can add it. */
  readonly opening: string;
  /** Pasted text, including the splits and joins made during the review. */
  readonly text: string;
  /** Increases whenever a row index may refer to a different line. Actions sent with an older revision are ignored. */
  readonly revision: number;
  readonly rows: readonly ListPaneRow[];
  /** Rows of the pasted text that name no item. */
  readonly ignored: readonly { readonly row: number; readonly text: string }[];
  /** "2 rows aren't items", or empty. */
  readonly ignoredTitle: string;
  readonly assembled: boolean;
  /** Explanation if the list asks for both assembled and RTA cabinets. Null if it doesn't. */
  readonly assemblyNote: string | null;
  readonly productLines: readonly string[];
  /** Empty if no product line is chosen. */
  readonly productLine: string;
  readonly subtotal: string;
  /** "1 line priced · 2 to pick · 1 left out" */
  readonly summary: string;
  /** Text for screen readers about the rows that were settled last. Not repeated when the user returns to the list. */
  readonly settled: string;
  /** More texts for screen readers about the list. Each is read out when it changes. */
  readonly news: readonly string[];
  readonly counts: { readonly [Mark in ListMark]: number };
  readonly addTitle: string;
  readonly addDisabled: boolean;
  /** True while the list is being added, which includes asking for prices. The list can't be changed meanwhile. */
  readonly adding: boolean;
  readonly error: string | null;
  readonly quoteLineCount: number;
  /** True if the list will replace the quote's lines, false if it will be added to them. */
  readonly replacing: boolean;
  readonly search: ListSearchState | null;
  /** True if closing the list would lose decisions or text of the user. */
  readonly holdsWork: boolean;
  readonly assist: ListAssistState;
}

/** State of the AI's help with lines that have no item. */
export interface ListAssistState {
  /** Label of the button that asks the AI. Null if there is nothing to ask, or no AI is available. */
  readonly title: string | null;
  /** Explains how to set up the AI. Null if it is available or there is nothing to ask. */
  readonly setup: string | null;
  /** Progress message while the AI is answering. Null when idle. */
  readonly asking: string | null;
  readonly message: string | null;
  readonly failed: boolean;
}

/** Status of a row. "picked" means that the user chose its item, "suggested" that the AI did. */
export type ListMark = ListStatus | "picked" | "suggested";

export interface ListPaneRow {
  /** Stays the same during the whole review, even if the row moves. */
  readonly id: number;
  /** Current position among the rows. Actions refer to the row by this index. */
  readonly index: number;
  /** Number of the pasted row. Several items may come from one row. */
  readonly row: number;
  readonly text: string;
  /** Summary for screen readers: "line 7, “B20”, 1 B21_WS, $208.00". */
  readonly spoken: string;
  readonly mark: ListMark;
  readonly statusLabel: string;
  readonly note: string | null;
  readonly quantity: string;
  /** True if the list may mean a different quantity. `note` says why. */
  readonly isQuantityDoubtful: boolean;
  readonly included: boolean;
  /** Item that the row adds to the quote. Null if there is none yet. */
  readonly choice: ListItemState | null;
  /** Formatted total of the row, or a dash if the item or its price is missing. */
  readonly lineTotal: string;
  readonly candidates: readonly ListCandidate[];
  /** Full text of the pasted row, with which the split editor starts. */
  readonly pasted: string;
  /** Text in the split editor. Null while the editor is closed. */
  readonly split: string | null;
  /** Number of the next pasted row, which can be joined to this row. Null for the last row. */
  readonly next: number | null;
  /** Changes that the AI suggests: lines into which to split the row, and whether to join it with the next row. */
  readonly suggestedSplit: readonly string[] | null;
  readonly suggestedJoin: boolean;
}

export interface ListItemState {
  readonly sku: string;
  readonly name: string;
  readonly price: string;
}

export interface ListCandidate extends ListItemState {
  readonly id: string;
  readonly chosen: boolean;
}

/** Search in the catalog for the item of one row. */
export interface ListSearchState {
  readonly index: number;
  readonly query: string;
  readonly results: readonly ListCandidate[];
  /** Number of results, such as "3 items". Empty until the user types something. */
  readonly found: string;
}

/**
 * Actions of the user on a pasted list. `seen` is the revision that the page displayed: with an outdated one, the
 * action is ignored.
 */
export interface ListIntents {
  /** Opens the sheet with the clipboard's text. */
  requestPasteList(): void;
  /** Returns from the review to the pasted text. */
  closeList(): void;
  chooseListItem(index: number, id: string, seen: number): void;
  /** Ignores text that isn't a valid quantity. */
  setListQuantity(index: number, typed: string, seen: number): void;
  setListIncluded(index: number, included: boolean, seen: number): void;
  setListAssembled(assembled: boolean): void;
  setListProductLine(productLine: string): void;
  /** A null index closes the search, even with an outdated `seen`. */
  searchList(index: number | null, query: string, seen: number): void;
  setListReplacing(replacing: boolean): void;
  /** Stores the text in the split editor. Null closes the editor. */
  setListSplit(index: number, text: string | null, seen: number): void;
  /** Replaces the whole pasted row with the pieces. */
  splitListLine(index: number, pieces: readonly string[], seen: number): void;
  joinListLine(index: number, seen: number): void;
  addList(serial: ReviewSerial, opening: string): void;
  /** Asks the AI about the lines without an item. */
  askListAssistant(): void;
  cancelListAssist(): void;
  readListPicture(picture: ListPicture): void;
  readListPdf(pdf: ListPdf): void;
  /** Stops reading a picture or PDF. Pages that were already read are kept. */
  cancelListPicture(): void;
}

/** Requests that return a result to the page. `opening` identifies one opening of the sheet, with 1 to 64 characters. */
export interface ListRequests {
  /** Returns an error message if the text couldn't be matched, or null. */
  matchList(text: string, serial: ReviewSerial, opening: string): string | null;
  /** Returns false while the list is being added. The sheet then has to stay open. */
  cancelList(serial: ReviewSerial): boolean;
}
