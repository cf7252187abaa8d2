/*
 * Computes the panel's footer from the app's current state, without storing or changing anything.
 * Whether the quote is presented decides most of it: the composer gets its own hints, the undo
 * offer and the estimated total, while the search gets hints for its mode and the source of its
 * records. Hints are small records with a rank, and those used in several places are shared
 * constants.
 */
import { DocumentKind } from "../../core/documents/documentKind";
import type { Footer, Hint } from "../../core/panel/panelView";
import { SearchMode } from "../../core/panel/searchMode";
import type { QuoteNews, UndoOffer } from "../../core/quote/quoteView";
import { ZohoService } from "../../core/zoho/plandrelZoho";
import type { AppModel } from "../appModel";
import type { QuoteModel } from "../quote/quoteModel";

/**
 * Hint for the arrow keys that select a result. Hidden early if there isn't enough room, because users try these keys
 * anyway.
 */
const SELECT = hint("↑↓", "Select", 7);
/**
 * Hint for the keys that change the search mode. Hidden first if there isn't enough room, because it disappears during
 * typing anyway.
 */
const MODE = hint("←→", "Mode", 8);
const TOTAL = hint("Ctrl+0", "Total", 2);
const COPY_DETAILS = hint("Enter", "Copy details", 3);
const COPY_LINK = hint("Ctrl+Alt+C", "Copy link", 3);
const ITEM_HINTS = [SELECT, hint("Alt+Enter", "Add item", 1), hint("Alt+Shift+Enter", "Remove one", 6)];
/**
 * The set compares objects by identity. A hint made by another call of `hint` isn't found here,
 * even with the same keys and label, so lists must use the constants themselves.
 */
const NEED_NO_RECORD: ReadonlySet<Hint> = new Set([MODE, TOTAL]);

export function footer(app: AppModel): Footer {
  const { toast, quote } = app;
  return {
    toast: toast.text,
    toastFailed: toast.isFailure,
    toastRuns: toast.text?.endsWith("…") ?? false,
    toastTurn: toast.turn,
    undo: quote.isPresented ? undoOffer(app) : null,
    hints: quote.isPresented ? composerHints(app) : searchHints(app),
    right: quote.isPresented ? `Estimated total · ${quote.price(quote.totals.total)}` : source(app),
    rightIsTotal: quote.isPresented,
    quoteNews: quoteNews(quote),
  };
}

function quoteNews(quote: QuoteModel): QuoteNews {
  const { draft, totals, said, importing } = quote;
  // A total of 0 counts as no total, so it is never announced as an amount.
  const sum = totals.total ? `Estimated total ${quote.price(totals.total)}.` : "No estimated total yet.";
  // "No estimated total yet" would sound as if a quote that is stored or still loading had failed.
  const isNews = said.count > 0 && draft.lines.length > 0 && !importing.isLoadingQuote;
  return { ...said, total: isNews ? sum : "" };
}

function undoOffer({ quote, search }: AppModel): UndoOffer | null {
  const { offersUndo, undoTitle, redoTitle } = quote.edits;
  // With "b30" typed in the search and something other than the quote changed last, this is false.
  const hasKeys = quote.isChangedLast || search.records.query === "";
  // Null means that there is nothing to redo. A title with `disabled` set means that there is, but
  // not at this moment.
  const redo = redoTitle === null ? null : { title: redoTitle, disabled: !quote.canRedo };
  return offersUndo ? { hasKeys, title: undoTitle, disabled: !quote.canUndo, redo } : null;
}

function composerHints({ items, quote: { creation } }: AppModel): readonly Hint[] {
  return [
    ...(items.selected ? ITEM_HINTS : []),
    hint("Ctrl+Shift+C", "Copy text", 4),
    ...(creation.createdQuoteURL ? [COPY_LINK] : []),
    hint("Ctrl+Alt+P", "Picture", 5),
    hint("Ctrl+Enter", creation.inBooks() === "yes" ? "Open in Quotes" : "Create & open", 2),
  ];
}

function searchHints({ connection: { canSearch, zoho }, search: { mode, records } }: AppModel): readonly Hint[] {
  if (!canSearch) return [];
  // Added only if `zoho` is set, so the demo's footer has neither of these hints.
  const inZoho = [...(mode === "quotes" ? [COPY_LINK] : []), hint("Ctrl+Enter", "Open in Zoho", 4)];
  const changesMode = records.query === ""; // In a typed text, the arrow keys move the cursor.
  const hints = [SELECT, ...modeHints(mode), ...(zoho ? inZoho : []), ...(changesMode ? [MODE] : [])];
  // Without a selected record, only hints that work without one stay. For "no such thing" in the
  // items mode, `hints` is Select, Add to quote and Total, and only Total is left.
  return records.selectedID === null ? hints.filter(each => NEED_NO_RECORD.has(each)) : hints;
}

function modeHints(mode: SearchMode): readonly Hint[] {
  if (mode === "items") return [hint("Alt+Enter", "Add to quote", 1), TOTAL];
  if (mode === "quotes") return [COPY_DETAILS, hint("Alt+Enter", "Load quote", 1)];
  return mode === "customers" ? [hint("Alt+Enter", "Use for quote", 1), COPY_DETAILS, TOTAL] : [COPY_DETAILS];
}

/**
 * The higher the rank, the sooner a hint gives way when room is short: Mode with 8 goes before
 * Select with 7. Must stay a function declaration, because the constants at the top call it while
 * the module loads.
 */
function hint(keys: string, label: string, rank: number): Hint {
  return { keys, label, rank };
}

function source({ search: { mode, records } }: AppModel): string {
  if (records.isSyncing) return `Syncing ${SearchMode.title(mode).toLowerCase()}…`;
  // Modes without a document kind, such as items and customers, count as Zoho Inventory. Invoices
  // lead to Zoho Books.
  const kind = SearchMode.documentKind(mode);
  return `Tessan · ${ZohoService.title(kind ? DocumentKind.service(kind) : "inventory")}`;
}
