/*
 * Builds panel states for making sales orders out of quotes, both in the section of a quote's
 * record and in the sheet that lists the quotes. Reviews are put together from issue cards and
 * fixes and collected in REVIEWS, and reviewIn shows any of them in either place. LISTS holds the
 * sheet's looks without a review, as changes laid over SHEET. Labels, counts and footers are
 * written out and not computed, so whoever changes an issue or an entry has to change the texts
 * that count them.
 */
import type { PanelState } from "../../core/panel/panelView";
import { AddressFields } from "../../core/records/addressFields";
import type {
  FixState,
  IssueCard,
  ReviewState,
  SalesOrderRow,
  SalesOrderSection,
  SalesOrdersState,
} from "../../core/salesOrders/salesOrdersView";
import { demoShowing } from "./recordStates";

const LONG_NAME = "Abernathy-Featherstonehaugh Custom Kitchens, Baths and Fine Millwork of Greater Columbus, LLC";

/**
 * Starts from an open error that has no fix and can't be overridden, with the id as its title. The
 * changes are spread last, so a card states only what sets it apart.
 */
function issue(id: string, changes: Partial<IssueCard>): IssueCard {
  return {
    id,
    level: "error",
    kind: "Error · stops the order",
    title: id,
    summary: "",
    detail: [],
    hint: "Tap to fix",
    fixes: [],
    isSettled: false,
    acknowledged: null,
    override: null,
    ...changes,
  };
}

/**
 * Turns an error card into a warning. acknowledged is false here and null in an error: false means
 * that somebody can still take note of it, and null that there is nothing to acknowledge.
 */
const WARNING = { level: "warning", kind: "Warning · review", acknowledged: false } as const;

/**
 * One card can carry several fixes. Their names are keys of FIXES, where the form for each is
 * found.
 */
const CONTACT = issue("contact", {
  title: "Customer's email and phone",
  summary: "The customer has no phone.",
  fixes: ["email", "phone"],
});
const SHIPPING = issue("shipping", {
  title: "Shipping address",
  summary: "The customer has no shipping address.",
  fixes: ["shipping"],
});
const DELIVERY = issue("delivery", {
  title: "Delivery method",
  summary: "Nobody has chosen how the customer gets the order.",
  fixes: ["deliveryMethod"],
});
const SHIPMENT = issue("shipment", {
  title: "Shipment date",
  summary: "The warehouse needs to know by when to pack.",
  fixes: ["shipmentDate"],
});
const CHARGE = issue("charge", {
  ...WARNING,
  title: "Shipping charge",
  summary: "The order is delivered for nothing.",
  detail: ["Charge for the delivery, or take note that it is free."],
  fixes: ["shippingCharge"],
});
/**
 * Has no fix at all, only an override. The review called group reuses the card with the other kind
 * of override.
 */
const RETAINER = issue("retainer", {
  title: "Retainer",
  summary: "The customer hasn't paid a retainer.",
  hint: "Tap for more",
  override: "person",
});

/**
 * By default a plain text field that can be saved. An address, a list of options or an earliest
 * date, where given, makes it another kind of field.
 */
function fix(label: string, changes: Partial<FixState> = {}): FixState {
  return {
    label,
    text: "",
    address: null,
    options: null,
    earliest: null,
    canShipToBilling: false,
    save: "Use this",
    canSave: true,
    note: null,
    ...changes,
  };
}

/**
 * Shared by the fixes that are saved to the customer. The others keep "Use this" and have no note.
 */
const CONTACT_FIX = { save: "Save to customer", note: "Updates Ann Smith in Zoho Books for you." };
const HOME = {
  ...{ attention: "Ann Smith", address: "482 Maple Street", street2: "Suite 4" },
  ...{ city: "Columbus", state: "OH", zip: "43215", country: "USA" },
};
/**
 * Holds a form for every fix that the cards, notes and passed checks name, whether or not a given
 * review shows it. Phone, delivery method and shipment date have nothing entered yet, so they
 * can't be saved. The shipping address is empty too, but it can be taken from the billing address.
 */
const FIXES: ReviewState["fixes"] = {
  email: fix("Email", { ...CONTACT_FIX, text: "ann@mail.example" }),
  phone: fix("Phone", { ...CONTACT_FIX, canSave: false }),
  billing: fix("Billing address", { ...CONTACT_FIX, address: HOME }),
  shipping: fix("Shipping address", { ...CONTACT_FIX, address: AddressFields.empty, canShipToBilling: true }),
  deliveryMethod: fix("Delivery method", {
    options: ["Pickup", "Own truck", "Scioto Freight"].map(title => ({ value: title, title })),
    canSave: false,
  }),
  shipmentDate: fix("Expected shipment date", { earliest: "2026-01-05", canSave: false }),
  shippingCharge: fix("Shipping charge (USD)", { text: "0.00" }),
  tax: fix("Sales tax for this order", {
    options: [
      { value: "", title: "The quote's own tax" },
      { value: "2102", title: "Ohio Sales Tax (7.5%)" },
    ],
  }),
};

/**
 * The reviews, the section and the sheet's quote share this id, so that they all speak of the same
 * quote.
 */
const ID = "501";
/**
 * The review that the others are derived from: every stage passes, no issue is open and the order
 * can be submitted. Its two notes differ on purpose, one strong and without a fix, the other with
 * a fix and a label for its button. Of the passed checks only the billing address can still be
 * changed.
 */
const READY: ReviewState = {
  estimateID: ID,
  number: "QT-000123",
  badge: { level: "pass", text: "Ready" },
  summary: "Ann Smith · $1,250.00 · 12 lines · checked 5 min ago",
  stages: ["Retainer", "Customer", "Delivery", "Tax", "Order"].map(title => ({ title, level: "pass" })),
  issues: [],
  notes: [
    {
      id: "lines",
      isStrong: true,
      title: "Lines",
      summary: "The order has lines that aren't items in Zoho Books.",
      detail: ["Finished end panel, cut to size"],
      fixes: [],
      fixLabel: null,
    },
    {
      id: "tax",
      isStrong: false,
      title: "Sales tax",
      summary: "The order has a tax of its own.",
      detail: [],
      fixes: ["tax"],
      fixLabel: "Change",
    },
  ],
  passed: [
    { id: "retainer", title: "Retainer", summary: "RET-00012 is paid.", fix: null },
    { id: "billing", title: "Billing address", summary: "482 Maple Street, Columbus, OH, 43215, USA", fix: "billing" },
  ],
  fixes: FIXES,
  submitted: null,
  footer: "All clear. Submitting creates the sales order in Zoho Books.",
  submitLabel: "Submit sales order",
  canSubmit: true,
  canRecheck: true,
  busy: null,
  notice: null,
};

/**
 * Keeps the notes, passed checks and fixes of READY. The footer's 4 errors are the contact,
 * shipping, delivery and shipment cards; the charge is a warning and isn't counted. The stages
 * show each level, with null for one that has none.
 */
const BLOCKED: ReviewState = {
  ...READY,
  badge: { level: "error", text: "Blocked" },
  stages: [
    { title: "Retainer", level: "pass" },
    { title: "Customer", level: "error" },
    { title: "Delivery", level: "warning" },
    { title: "Tax", level: null },
    { title: "Order", level: "pass" },
  ],
  issues: [CONTACT, SHIPPING, DELIVERY, SHIPMENT, CHARGE],
  footer: "Before submitting: fix 4 errors.",
  canSubmit: false,
};

/**
 * Shown both as the footer and as the busy text of the review called saving.
 */
const SAVING = "Saving the customer…";

/**
 * Strains the layout with long names, numbers and texts and with fifteen issues. The fourteen
 * copies of the charge get ids from more0 to more13, because they would otherwise all share one.
 * The six details of the first card run from RET-COLUMBUS-2026-000180 to 000185. The delivery
 * method's text equals its first option, so the longest one is the chosen one.
 */
const LONGEST: ReviewState = {
  ...BLOCKED,
  number: "QT-COLUMBUS-2026-000184-R2",
  badge: { level: "warning", text: "Paid · not checked" },
  summary: `${LONG_NAME} · $1,234,567.00 · 1250 lines · checked Dec 24, 2025`,
  issues: [
    issue("long", {
      title: "The customer's retainer and the deposits of the two quotes before it",
      summary: `${LONG_NAME} paid a retainer for another quote. `.repeat(5).trim(),
      detail: Array.from(
        { length: 6 },
        (_, place) => `RET-COLUMBUS-2026-00018${place} is for QT-COLUMBUS-2026-000183.`,
      ),
      fixes: ["deliveryMethod"],
      override: "person",
    }),
    ...Array.from({ length: 14 }, (_, place) => ({ ...CHARGE, id: `more${place}` })),
  ],
  fixes: {
    ...FIXES,
    deliveryMethod: fix("Delivery method", {
      text: "Prairie Freight Lines, liftgate and inside delivery",
      options: [
        "Prairie Freight Lines, liftgate and inside delivery",
        "Own truck",
        "Customer's carrier, called an hour before",
        "Pickup",
        "Scioto Freight",
      ].map(title => ({ value: title, title })),
    }),
  },
  footer: "Before submitting: recheck the quote, whose last change wasn't confirmed.",
  notice:
    "The Plandrel didn't answer, so it isn't known whether the change was saved. Recheck the quote before you go on.",
};

/**
 * satisfies checks each review against its type but keeps the names as literal keys, which
 * ReviewName needs. While saving, no fix can be saved and no recheck started, and submitting is
 * already barred by BLOCKED. The submitted review takes the fixes away from its notes and passed
 * checks, since the order exists by then.
 */
const REVIEWS = {
  blocked: BLOCKED,
  ready: READY,
  clear: { ...READY, notes: [] },
  one: { ...BLOCKED, issues: [RETAINER] },
  group: { ...BLOCKED, issues: [{ ...RETAINER, override: "group" }] },
  acknowledged: {
    ...READY,
    issues: [{ ...CHARGE, kind: "Warning · acknowledged", isSettled: true, acknowledged: true }],
  },
  saving: {
    ...BLOCKED,
    fixes: Object.fromEntries(Object.entries(FIXES).map(([kind, fix]) => [kind, { ...fix, canSave: false }])),
    footer: SAVING,
    canRecheck: false,
    busy: SAVING,
  },
  refused: { ...BLOCKED, notice: "Enter a valid email address." },
  submitted: {
    ...READY,
    badge: { level: "pass", text: "Submitted" },
    passed: READY.passed.map(check => ({ ...check, fix: null })),
    notes: READY.notes.map(note => ({ ...note, fixes: [], fixLabel: null })),
    submitted: {
      title: "Sales order SO-00042 is in Zoho Books",
      open: "Open SO-00042",
      detail: "Submitted Jan 5, 2026 at 10:12 AM. The warehouse takes it from here.",
    },
    canSubmit: false,
    canRecheck: false,
  },
  longest: LONGEST,
} satisfies Record<string, ReviewState>;

export type ReviewName = keyof typeof REVIEWS;

/**
 * A quote that hasn't been checked: the button for the check is there, and no review.
 */
const SECTION: SalesOrderSection = {
  estimateID: ID,
  message: null,
  showSettings: false,
  status: null,
  check: { label: "Check for a sales order", disabled: false },
  notice: null,
  review: null,
};

/** A quote with this section. */
export function sectionShowing(changes: Partial<SalesOrderSection> = {}): PanelState {
  const panel = demoShowing("quotes");
  const { documents } = panel;
  // Also tells the compiler that there is a detail to spread below.
  if (!documents?.detail) throw new Error("The demo has no quote.");
  return {
    ...panel,
    documents: { ...documents, detail: { ...documents.detail, salesOrder: { ...SECTION, ...changes } } },
  };
}

/**
 * In the section the review replaces the button for the check, so check becomes null. In the sheet
 * it belongs to the opened quote.
 */
export const reviewIn = {
  section: (name: ReviewName): PanelState => sectionShowing({ check: null, review: REVIEWS[name] }),
  sheet: (name: ReviewName): PanelState =>
    sheetShowing({ quote: { estimateID: ID, busy: null, notice: null, review: REVIEWS[name] } }),
};

/**
 * The id is also the end of the number: 123 gives QT-000123, the number of the reviewed quote. An
 * entry can still bring a number of its own, as 121 does.
 */
function row(id: string, changes: Partial<SalesOrderRow>): SalesOrderRow {
  return {
    id,
    number: `QT-000${id}`,
    customer: "Ann Smith",
    state: "unchecked",
    label: "Paid · not checked",
    when: "5 min ago",
    ...changes,
  };
}

/**
 * One entry for each state, from blocked to submitted. The third pairs the long number with the
 * long name to strain a row.
 */
const ENTRIES = [
  row("123", { state: "blocked", label: "Blocked · 2 errors · 1 warning", when: "just now" }),
  row("122", {}),
  row("121", {
    number: "QT-COLUMBUS-2026-000184-R2",
    customer: LONG_NAME,
    state: "uncertain",
    label: "Waiting on Books",
  }),
  row("120", { customer: "Olivia Nguyen", state: "ready", label: "Ready", when: "2 h ago" }),
  row("119", { customer: "Bill Ohio", state: "submitted", label: "Submitted · SO-00042", when: "Dec 24, 2025" }),
];

/**
 * The counts of the tiles add up to 5, the number of entries.
 */
const SHEET: SalesOrdersState = {
  message: null,
  showSettings: false,
  loading: false,
  notice: null,
  empty: null,
  tiles: [
    { label: "Paid, to check", count: 1, tone: "info" },
    { label: "Blocked", count: 1, tone: "error" },
    { label: "Ready to submit", count: 2, tone: "warning" },
    { label: "Submitted", count: 1, tone: "pass" },
  ],
  entries: ENTRIES,
  find: { busy: null, notice: null },
  quote: null,
};

/**
 * Changes replace whole fields and aren't merged deeper. Whoever changes find or tiles must
 * therefore give them complete, as problems does with both parts of find.
 */
export function sheetShowing(changes: Partial<SalesOrdersState> = {}): PanelState {
  return { ...demoShowing("quotes"), salesOrders: { ...SHEET, ...changes } };
}

/**
 * Each look names only what differs from SHEET, so list is empty and shows it as it stands. The
 * long list has 60 rows, numbered from QT-000900 down to QT-000841. In the empty one the tiles
 * stay with a count of 0, while reading and unavailable have none.
 */
const LISTS = {
  list: {},
  long: { entries: Array.from({ length: 60 }, (_, place) => row(String(900 - place), {})) },
  empty: {
    tiles: SHEET.tiles.map(tile => ({ ...tile, count: 0 })),
    entries: [],
    empty: "No paid quotes yet. When a customer pays a quote's payment link, it shows up here to check.",
  },
  reading: { tiles: [], entries: [], loading: true },
  problems: {
    notice: "The Plandrel didn't answer. Check the connection and try again.",
    find: { busy: null, notice: "No quote has the number QT-COLUMBUS-2026-000999-R2." },
  },
  finding: { find: { busy: "Looking for the quote…", notice: null } },
  opening: { quote: { estimateID: ID, busy: "Checking the quote…", notice: null, review: null } },
  unavailable: {
    message: "Sign in to check and submit sales orders.",
    showSettings: true,
    tiles: [],
    entries: [],
  },
} satisfies Record<string, Partial<SalesOrdersState>>;

/** All that the sheet can look like without a review. */
export const LIST_NAMES = Object.keys(LISTS) as readonly (keyof typeof LISTS)[];
export const listShowing = (name: keyof typeof LISTS): PanelState => sheetShowing(LISTS[name]);
