/*
 * Lists the forms in which a user can type, grouped by the part of the panel that shows them, and
 * merges the groups into one table by name. Most are built by the shared factories; those tied to
 * a quote or an invoice spell out their own steps. Opening usually goes to the record first and
 * starts the form only if it isn't there yet, so that repeating it keeps typed text. The owners
 * are records of the test shop that are in the state a form needs, such as paid invoices for
 * refunds. The pasted list needs helpers of its own, because its rows exist only after a review.
 */
import type { CoverName } from "../../app/panel/covers";
import type { ListPaneRow } from "../../core/cabinetList/review/listView";
import type { DocumentDetail } from "../../core/documents/documentsView";
import type { SearchMode } from "../../core/panel/searchMode";
import { closeNotePlace } from "../../core/paymentLinks/paymentLinksView";
import { holdReasonPlace } from "../../core/pickups/holdReason";
import { closeFormPlace } from "../../core/refunds/refundView";
import { overridePlace } from "../../core/salesOrders/overrideReason";
import { FIND_PLACE } from "../../core/salesOrders/salesOrdersView";
import { reviewFormPlace } from "../../core/squareSales/squareSalesView";
import { listRequests } from "../../main/cabinetList/listRequests";
import type { Seller } from "./seller";
import {
  detail,
  editor,
  type Form,
  figure,
  goTo,
  kept,
  keptBeside,
  message,
  ofComposer,
  picked,
  words,
} from "./typingDayForm";
import { ITEMS, ORDERED, PACKED, PAIR, SOLD, UNPAID } from "./typingDayShop";

interface Forms {
  readonly [name: string]: Form;
}

/** Sections of a document's pane. Each is null for documents that don't have it. */
type SectionName = {
  [Name in keyof DocumentDetail]: null extends DocumentDetail[Name]
    ? NonNullable<DocumentDetail[Name]> extends object
      ? Name
      : never
    : never;
}[keyof DocumentDetail];

/**
 * Marks a part as having no form to test. `PLACES` requires an entry for each cover and section,
 * so a new one doesn't compile until someone decides what it holds.
 */
const NOTHING_TO_WRITE: Forms = {};
/**
 * The row entries below refer to these lines by position: 0 gets a new count, 1 is left out and 2
 * gets another item. `inRow` finds rows by these texts, so no line may be part of another.
 */
const LIST = ["2 B30_WS", "3 W3030_WS", "1 TK8_WS"] as const;

/**
 * Needs a form for each search mode, or it doesn't compile. The fields are passed on as they
 * stand, so dotted ones must match names that the intent knows; 801 in the last one is the ID of
 * the receipt in the shop's sales returns.
 */
const EDITED: { readonly [Mode in SearchMode]: Form } = {
  items: editor("items", "updateItemEdit", ["name", "description"]),
  customers: editor("customers", "updateCustomerEdit", ["company", "lastName", "billing.city"]),
  quotes: editor("quotes", "updateRecordEdit", ["reference", "notes", "billing.city"]),
  retainerInvoices: editor("retainerInvoices", "updateRecordEdit", ["reference", "notes"]),
  salesOrders: editor("salesOrders", "updateRecordEdit", ["reference", "notes", "shipping.city"]),
  invoices: editor("invoices", "updateRecordEdit", ["reference", "terms", "shipping.city"]),
  packages: editor("packages", "updatePackageEdit", ["notes"]),
  creditNotes: editor("creditNotes", "updateRecordEdit", ["reference", "notes"]),
  paymentsReceived: editor("paymentsReceived", "updatePaymentEdit", ["reference", "notes"]),
  salesReturns: editor("salesReturns", "updateSalesReturnEdit", ["reason", "receipt.801.notes"]),
};

/**
 * Names such as "edit quotes". The same table stands under four places, but merging by name leaves
 * each form in `FORMS` once.
 */
const EDITORS = Object.fromEntries(Object.entries(EDITED).map(([mode, form]) => [`edit ${mode}`, form]));

/** Forms in each part of the panel. Parts that cover others come first. */
const PLACES: { readonly [Place in CoverName | SectionName | "composer"]: Forms } = {
  tour: NOTHING_TO_WRITE,
  palette: NOTHING_TO_WRITE,
  quickLook: NOTHING_TO_WRITE,
  pdf: NOTHING_TO_WRITE,
  picture: NOTHING_TO_WRITE,
  checkouts: NOTHING_TO_WRITE,
  shopifyOrders: NOTHING_TO_WRITE,
  handOff: NOTHING_TO_WRITE, // imports an assistant's quote
  money: NOTHING_TO_WRITE,
  customerEditor: EDITORS,
  itemEditor: EDITORS,
  packageEditor: EDITORS,
  editor: EDITORS,
  message: { email: message("email"), text: message("text") },
  package: {
    "combine quotes": {
      owners: Object.keys(PACKED),
      // Starts the package from the quote and adds its partner, for example 505 for 503. An open
      // package is left alone, because the second intent is a toggle and the typed charge has to
      // stay.
      open: (seller, id) => {
        goTo(seller, "quotes", id);
        if (seller.state.quotePackage) return;
        seller.send("beginPackage");
        seller.send("toggleQuoteInPackage", PACKED[id] ?? "");
      },
      // The ID is that of the draft's anchor, so it comes from the app's model and not from the
      // panel's state.
      shown: ({ quotePackage }, { app }) =>
        quotePackage && { id: app.quotePackage.draft?.anchor.id ?? "", texts: quotePackage },
      entries: {
        charge: figure((seller, text, id) => seller.send("setPackageCharge", id, text)),
        "gift card": words((seller, text) => {
          if (seller.state.quotePackage?.funds) seller.send("setGiftCardNumber", text);
        }),
      },
      unfold: seller => seller.send("refreshPackage"),
      drop: seller => seller.send("closePackage"),
    },
  },
  pickups: {
    "hold a pickup": kept(holdReasonPlace("501"), {
      open: seller => seller.send("showPickups"),
      // The text is read by its place in the unsent texts, so the form counts as shown as soon as
      // the pickups are open.
      isShown: ({ pickups }) => pickups !== null,
      close: seller => seller.send("closePickups"),
    }),
  },
  salesOrders: {
    "find a sales order": kept(FIND_PLACE, {
      open: seller => seller.send("showSalesOrders"),
      isShown: ({ salesOrders }) => salesOrders !== null,
      close: seller => seller.send("closeSalesOrders"),
    }),
  },
  squareSales: {
    "review a Square sale": kept(reviewFormPlace("501"), {
      // Opens the review part straight away, since the kept text belongs to the review of a sale.
      open: seller => seller.send("showSquareSales", "review"),
      isShown: ({ squareSales }) => squareSales !== null,
      close: seller => seller.send("closeSquareSales"),
    }),
  },
  salesHistory: {
    "search past sales": kept("historyFilter", {
      open: seller => seller.send("showSalesHistory"),
      isShown: ({ salesHistory }) => salesHistory !== null,
      close: seller => seller.send("closeSalesHistory"),
    }),
  },
  trim: {
    "toe kick": ofComposer({
      open: seller => seller.send("openTrim", "click"),
      // Undefined while the trim form is closed, which `ofComposer` turns into null.
      shown: ({ quote }) => quote?.trim?.rows,
      entries: { length: figure((seller, text) => seller.send("typeTrimLength", "toe-kick", text)) },
      // Sends the version that is in the state at this moment, or 0 if the form is closed.
      submit: seller => seller.send("setTrimOnQuote", seller.state.quote?.trim?.version ?? 0),
      drop: seller => seller.send("closeTrim"),
    }),
  },
  replace: {
    "replace lines": ofComposer({
      // Replaces the first line. `ofComposer` has added an item to an empty draft by then, so
      // there is a line to take.
      open: seller => seller.send("openReplace", seller.state.quote?.lines[0]?.id ?? ""),
      shown: ({ quote }) => quote?.replace?.picks,
      entries: {
        count: figure((seller, text) => {
          // The quantity is set for a picked item, so the search and the pick must come first.
          // Repeating them for each figure lets the entry run from a form without picks.
          seller.send("searchReplacement", "W3030");
          seller.send("pickReplacement", ITEMS.wall);
          seller.send("setReplacementQuantity", ITEMS.wall, text);
        }),
      },
      submit: seller => seller.send("applyReplace"),
      drop: seller => seller.send("closeReplace"),
    }),
  },
  import: {
    "import a quote": ofComposer({
      open: seller => seller.send("requestQuoteImport"),
      // Importing and pasting a list share `pasted`, and its kind tells which of the two forms is
      // open.
      shown: ({ pasted }) => (pasted?.kind === "import" ? pasted : null),
      entries: { text: words((seller, text) => seller.send("typePasted", text)) },
      drop: seller => seller.send("closePasted"),
    }),
  },
  list: {
    "paste a list": ofComposer({
      open: seller => seller.send("requestPasteList"),
      unfold: reviewList,
      // The list has two stages, the pasted text and the review of its rows, and the review wins
      // if it is there. Rows are turned into sentences so that the texts returned by the row
      // entries can be found in them.
      shown: ({ pasted, quote }) => {
        const review = quote?.list;
        if (review) return { text: review.text, rows: review.rows.map(rowText) };
        return pasted?.kind === "list" ? pasted : null;
      },
      entries: {
        text: words((seller, text) => {
          // Typing changes the pasted text, so a review is closed first. The lines of `LIST`
          // follow the mark, which keeps their rows available to the other entries after the next
          // review.
          if (seller.state.quote?.list) seller.send("closeList");
          seller.send("typePasted", [text, ...LIST].join("\n"));
        }),
        count: figure((seller, text) =>
          inRow(seller, 0, (...row) => seller.send("setListQuantity", row[0], text, row[1])),
        ),
        "left out": picked(`${LIST[1]} is left out`, seller =>
          inRow(seller, 1, (index, seen) => seller.send("setListIncluded", index, false, seen)),
        ),
        item: picked(`${LIST[2]} is HINGE_SC`, seller =>
          inRow(seller, 2, (index, seen) => seller.send("chooseListItem", index, ITEMS.hinge, seen)),
        ),
      },
      submit: seller => seller.send("addList", null, "list:1"),
      drop: seller => {
        // A review may have been started by `unfold` or by a row entry, so it is cancelled as well
        // as the pasted text closed.
        listRequests(seller.app).cancelList(null);
        seller.send("closePasted");
      },
    }),
  },
  describe: {
    "describe a quote": ofComposer({
      open: seller => seller.send("openDescribe"),
      shown: ({ quote }) => quote?.describe?.words,
      entries: { words: words((seller, text) => seller.send("typeWords", text, "description")) },
      // Replaces the default of `ofComposer`: this closes the description and leaves the composer
      // open.
      leave: seller => seller.send("closeDescribe"),
      drop: seller => {
        // Emptied before closing, because closing alone is what `leave` does and that keeps the
        // words.
        seller.send("typeWords", "", "description");
        seller.send("closeDescribe");
      },
    }),
  },
  composer: {
    composer: ofComposer({
      // Nothing more to do: `ofComposer` shows the composer before it calls this.
      open: () => {},
      // Gathers the parts of the composer's state in which typed texts can turn up. Null when the
      // composer is hidden, so the form then counts as not shown.
      shown: ({ quote }) =>
        quote && {
          ...{ picture: quote.picture, lines: quote.lines, newCustomer: quote.newCustomer?.typed },
          ...{ discount: quote.discountText, shipping: quote.shippingText, to: quote.shippingCalculator.destination },
        },
      entries: {
        prospect: words((seller, text) => seller.send("setSheet", "prospectName", text)),
        project: words((seller, text) => seller.send("setSheet", "project", text)),
        count: figure((seller, text) => seller.send("setQuantity", seller.state.quote?.lines[0]?.id ?? "", text)),
        rate: figure((seller, text) => seller.send("setRate", seller.state.quote?.lines[0]?.id ?? "", text)),
        discount: figure((seller, text) => {
          // The kind goes first so that the figure, 100.37 or more, is taken as an amount of
          // money.
          seller.send("setDiscountKind", "amount");
          seller.send("setDiscountText", text);
        }),
        shipping: figure((seller, text) => seller.send("setShippingText", text)),
        destination: words((seller, text) => seller.send("setShippingDestination", text)),
        "new customer": words((seller, text) => {
          // Started only once, so that typing again changes the name in the customer form that is
          // already open.
          if (!seller.state.quote?.newCustomer) seller.send("startNewCustomerQuote");
          seller.send("updateNewCustomer", { lastName: text });
        }),
      },
      drop: seller => seller.send("clearQuote"),
    }),
  },
  square: {
    "payment link": {
      owners: PAIR,
      // The second intent takes no ID and works on the selected quote, so `goTo` must come first.
      // An existing form isn't begun again, which would put its typed amount at risk.
      open: (seller, id) => {
        goTo(seller, "quotes", id);
        if (!detail(seller.state)?.square?.form) seller.send("beginPaymentRequest");
      },
      // Takes the ID from the form itself, so a form that belongs to another quote would show up
      // as a wrong ID.
      shown: state => {
        const form = detail(state)?.square?.form;
        return form ? { id: form.quoteID, texts: form } : null;
      },
      entries: {
        amount: words((seller, text, id) => {
          // Types words such as "Mark-7." and not a figure, so the form is expected to show even
          // an invalid amount as typed. Nothing is sent while a request is busy.
          if (!detail(seller.state)?.square?.form?.busy) seller.send("setPaymentAmount", id, text);
        }),
      },
      submit: (seller, id) => seller.send("requestPayment", id),
      drop: (seller, id) => seller.send("cancelPaymentRequest", id),
    },
    "close a link": keptBeside("quotes", "501", closeNotePlace("501")),
  },
  refund: {
    refund: {
      owners: SOLD,
      // An open editor is kept, so that coming back to the invoice finds the reason typed before.
      open: (seller, id) => {
        goTo(seller, "invoices", id);
        if (!detail(seller.state)?.refund?.editor) seller.send("openRefund", id);
      },
      shown: state => {
        const form = detail(state)?.refund?.editor;
        return form ? { id: form.invoiceID, texts: form } : null;
      },
      entries: {
        reason: words((seller, text, id) => seller.send("refundReason", id, text)),
        quote: words((seller, text, id) => {
          // The quote belongs to an exchange, so the kind is chosen before its text is typed.
          seller.send("refundKind", id, "exchange");
          seller.send("refundQuote", id, text);
        }),
      },
      submit: (seller, id) => seller.send("startRefund", id),
      drop: (seller, id) => seller.send("closeRefund", id),
    },
    "close a refund": keptBeside("invoices", SOLD[0], closeFormPlace("501")),
  },
  salesOrder: {
    "sales order": {
      owners: ORDERED,
      // The check works on the selected quote and is started only without a review, so that fixes
      // typed earlier aren't checked anew on each visit.
      open: (seller, id) => {
        goTo(seller, "quotes", id);
        if (!detail(seller.state)?.salesOrder?.review) seller.send("checkSalesOrder");
      },
      shown: state => {
        const review = detail(state)?.salesOrder?.review;
        // Compares the fixes alone, since they are the part of the review that the user types.
        return review ? { id: review.estimateID, texts: review.fixes } : null;
      },
      entries: {
        email: words((seller, text, id) => seller.send("typeSalesOrderFix", id, "email", text)),
        city: words((seller, text, id) => seller.send("typeSalesOrderFix", id, "billing.city", text)),
      },
      submit: (seller, id) => seller.send("useSalesOrderFixes", id),
      drop: () => {}, // Can't be discarded.
    },
    "override a check": keptBeside("quotes", UNPAID, overridePlace(UNPAID, "retainer")),
  },
  lines: NOTHING_TO_WRITE,
  applications: NOTHING_TO_WRITE,
  receipts: NOTHING_TO_WRITE,
  payments: NOTHING_TO_WRITE,
  send: NOTHING_TO_WRITE,
  checkout: NOTHING_TO_WRITE,
  designs: NOTHING_TO_WRITE,
  squareSale: NOTHING_TO_WRITE,
};

/** All forms, by the names used in the log. */
export const FORMS: Forms = Object.assign({}, ...Object.values(PLACES));

/**
 * Starts matching the pasted text to items. Without a pasted list, or with an empty one, it does
 * nothing and a review that is already there stays.
 */
function reviewList(seller: Seller): void {
  const { pasted } = seller.state;
  if (pasted?.kind === "list" && pasted.text !== "") listRequests(seller.app).matchList(pasted.text, null, "list:1");
}

/** Calls `act` with the row's index and the list's revision. */
function inRow(seller: Seller, line: number, act: (index: number, seen: number) => void): void {
  // Fills in the lines only if the text is empty. A text typed by the entry above already ends
  // with them and must not be overwritten.
  if (seller.state.pasted?.text === "") seller.send("typePasted", LIST.join("\n"));
  reviewList(seller);
  const review = seller.state.quote?.list;
  // Looks for the text and not the position, because a typed mark stands above the lines: after
  // "Mark-7." the line "2 B30_WS" comes second. `line` must be from 0 to 2.
  const row = review?.rows.find(({ text }) => text.includes(LIST[line] ?? ""));
  // Index and revision come from the same review, so the intent names the row as it was seen.
  // Without a review or a matching row, `act` isn't called.
  if (review && row) act(row.index, review.revision);
}

/**
 * The wording must agree with the `picked` entries: "3 W3030_WS is left out" has to be the start
 * of this sentence. The quantity comes last so that a typed count can be found too.
 */
function rowText({ text, choice, quantity, included }: ListPaneRow): string {
  return `${text} is ${included ? choice?.sku : "left out"}, ${quantity}`;
}
