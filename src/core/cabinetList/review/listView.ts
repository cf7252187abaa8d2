import type { ReviewSerial } from "../../assistants/assistantsView";
import type { ListStatus } from "../item/listReading";
import type { ListPdf, ListPicture } from "../pictures/listPicture";

/** What the composer's pane has of Paste a list. */
export interface QuoteListState {
  /** Null while no list is under review. */
  readonly list: ListPaneState | null;
  /** Why the last text wasn't matched, or the last list not added. */
  readonly listError: string | null;
  /** Grows with each list that reaches the quote. The sheet then closes. */
  readonly listAdded: number;
  readonly pasteListDisabled: boolean;
  readonly listPicture: ListPictureState;
}

/** The AI writes out the list in a picture or a PDF. */
export interface ListPictureState {
  readonly canRead: boolean;
  /** Who reads it, and what they are sent. Or why nobody can. */
  readonly about: string;
  /** While it is read. */
  readonly reading: string | null;
  /** What came of the last one. */
  readonly message: string | null;
  readonly failed: boolean;
  /** Grows with each that had lines. These are in the list's text then. */
  readonly count: number;
}

/** A matched list under review. */
export interface ListPaneState {
  /** The sheet that matched it, and the only one that can add it. */
  readonly opening: string;
  /** As it was matched, with the splits and joins since. */
  readonly text: string;
  /** Grows whenever a place among the rows may have become another line's. */
  readonly revision: number;
  readonly rows: readonly ListPaneRow[];
  /** The pasted rows that name no item. */
  readonly ignored: readonly { readonly row: number; readonly text: string }[];
  /** "2 rows aren't items", or empty. */
  readonly ignoredTitle: string;
  readonly assembled: boolean;
  /** Where the list wants some cabinets assembled and others flat. */
  readonly assemblyNote: string | null;
  readonly productLines: readonly string[];
  /** Empty while none is chosen. */
  readonly productLine: string;
  readonly subtotal: string;
  /** "1 line priced · 2 to pick · 1 left out" */
  readonly summary: string;
  /** The rows that were settled last, for whoever listens. It is no news to whoever comes back to the list. */
  readonly settled: string;
  /** What else they hear of the list. Each is read out when it has become another one. */
  readonly news: readonly string[];
  readonly counts: { readonly [Mark in ListMark]: number };
  readonly addTitle: string;
  readonly addDisabled: boolean;
  /** The quote's price list is being asked. Nothing can be changed meanwhile. */
  readonly adding: boolean;
  readonly error: string | null;
  readonly quoteLineCount: number;
  /** The list takes the place of the quote's lines. */
  readonly replacing: boolean;
  readonly search: ListSearchState | null;
  /** Somebody has settled or typed something that would be lost with it. */
  readonly holdsWork: boolean;
  readonly assist: ListAssistState;
}

/** What the AI can do for the lines without an item, or has done. */
export interface ListAssistState {
  /** On the button that asks. Null while there is nothing to ask, or nobody. */
  readonly title: string | null;
  /** Why nobody can be asked, though there is something. */
  readonly setup: string | null;
  /** While the question is under way. */
  readonly asking: string | null;
  readonly message: string | null;
  readonly failed: boolean;
}

/** For a line that the rules left open the person has "picked" an item, or the AI has "suggested" one. */
export type ListMark = ListStatus | "picked" | "suggested";

export interface ListPaneRow {
  /** Its own for as long as the list is under review, wherever it stands. */
  readonly id: number;
  /** Its place among the rows, by which intents name it. */
  readonly index: number;
  /** The number of the pasted row that it was read from. Several may share one. */
  readonly row: number;
  readonly text: string;
  /** All that it says at a glance: "line 7, “B20”, 1 B21_WS, $208.00" */
  readonly spoken: string;
  readonly mark: ListMark;
  readonly statusLabel: string;
  readonly note: string | null;
  readonly quantity: string;
  /** The list may have meant another one, as its note says. */
  readonly isQuantityDoubtful: boolean;
  readonly included: boolean;
  /** What it puts on the quote. */
  readonly choice: ListItemState | null;
  /** A dash without an item or a price. */
  readonly lineTotal: string;
  readonly candidates: readonly ListCandidate[];
  /** The whole pasted row, which a split starts with. */
  readonly pasted: string;
  /** What the person is writing in place of that. Null while nobody splits it. */
  readonly split: string | null;
  /** The number of the pasted row that a join would add. Null for the last. */
  readonly next: number | null;
  /** The lines in which the AI would write it, and whether it takes the next row for the rest of this one. */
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

/** The search of the catalog for one row. */
export interface ListSearchState {
  readonly index: number;
  readonly query: string;
  readonly results: readonly ListCandidate[];
  /** How many, in words. Empty until something is typed. */
  readonly found: string;
}

/** `seen` is the revision that the row was drawn from. With an older one an intent does nothing. */
export interface ListIntents {
  /** Opens the sheet with the clipboard's text. */
  requestPasteList(): void;
  /** Back to the text. */
  closeList(): void;
  chooseListItem(index: number, id: string, seen: number): void;
  /** A text that is no quantity changes nothing. */
  setListQuantity(index: number, typed: string, seen: number): void;
  setListIncluded(index: number, included: boolean, seen: number): void;
  setListAssembled(assembled: boolean): void;
  setListProductLine(productLine: string): void;
  /** A null index closes the search, whatever was seen. */
  searchList(index: number | null, query: string, seen: number): void;
  setListReplacing(replacing: boolean): void;
  /** What is being written in place of the row. Null: nothing any more. */
  setListSplit(index: number, text: string | null, seen: number): void;
  /** The pieces take the place of the row's whole pasted row. */
  splitListLine(index: number, pieces: readonly string[], seen: number): void;
  joinListLine(index: number, seen: number): void;
  addList(serial: ReviewSerial, opening: string): void;
  /** Asks the AI about the lines without an item. */
  askListAssistant(): void;
  cancelListAssist(): void;
  readListPicture(picture: ListPicture): void;
  readListPdf(pdf: ListPdf): void;
  /** What was read of a PDF until then stays. */
  cancelListPicture(): void;
}

/** `opening` names one opening of the sheet, in 1 to 64 characters. */
export interface ListRequests {
  /** Gives why nothing was matched, or null. */
  matchList(text: string, serial: ReviewSerial, opening: string): string | null;
  /** False: the list is being added, and the sheet has to stay. */
  cancelList(serial: ReviewSerial): boolean;
}
