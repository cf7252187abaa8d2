/*
 * Builds fixed panel states that show Square sales in their various conditions, from plain data
 * and without a service. The functions sale, offer and item fill in an ordinary row and lay the
 * given changes over it. The constants made from them are put together as LISTS and CLAIM, and
 * state sets the result into the panel that demoShowing gives for invoices. The states are built
 * when called but share those constants, so a variation has to be a copy: a change made in place
 * would show up in the other states.
 */
import type { PanelState } from "../../core/panel/panelView";
import { NO_SALES_ORDER } from "../../core/squareSales/newHold";
import { type ReviewAction, ReviewAction as ReviewActions } from "../../core/squareSales/reviewAction";
import type {
  ClaimPicker,
  HealthCard,
  HeldState,
  ReviewOffer,
  ReviewRow,
  SquareSaleRow,
  SquareSalesState,
} from "../../core/squareSales/squareSalesView";
import { demoShowing } from "./recordStates";

const LONG_NAME = "Bartholomew Vanderbilt-Okonkwo";
const LONG_COMPANY = "Abernathy-Featherstonehaugh Fine Millwork & Restoration of Greater Worthington";
const LONG_NUMBER = "INV-COLUMBUS-2026-000184-R2";

/**
 * The three parts add up to $1,234,567.89, the amount of the sale in longestClaim that uses them.
 */
const LONG_TENDER = { tender: "Card $617,283.95 + Other tender $308,641.97 + Gift card $308,641.97" };

const NOT_HELD: HeldState = { busy: null, notice: null, canResend: false, canClear: false };
const SENDING: HeldState = { ...NOT_HELD, busy: "Claiming…" };
const RUNNING: HeldState = { ...NOT_HELD, busy: "Still running on the Plandrel: refresh to see where it stands" };
/**
 * The one held state here that can be sent again. It sets all four fields itself, so it doesn't
 * depend on NOT_HELD.
 */
const NOT_RECEIVED: HeldState = {
  ...{ busy: "The Plandrel never got this: try again, or clear it", notice: null },
  ...{ canResend: true, canClear: true },
};
/**
 * Takes over canClear from NOT_RECEIVED but not canResend: Books may already have the claim, and
 * sending it again could record it twice.
 */
const UNCERTAIN: HeldState = {
  ...NOT_RECEIVED,
  busy: "Books may or may not have recorded this. Check the sale in Books before doing anything else, then clear it",
  canResend: false,
};
/**
 * busy stays null here. The refusal is told in notice alone, as nothing is under way any more.
 */
const REFUSED: HeldState = {
  ...NOT_HELD,
  notice: "This changed since you last saw it, so nothing was done. Look at it again, then try again.",
};

/**
 * The place makes the id, the title and the hour: sale(1) is sq-1, "Sale D3M1", at 2:45 PM. Places
 * above 11 would give hours that don't exist. The changes are spread last, so they win over the
 * defaults, NOT_HELD included.
 */
function sale(place: number, changes: Partial<SquareSaleRow> = {}): SquareSaleRow {
  return {
    ...{ id: `sq-${place}`, title: `Sale D3M${place}`, amount: "$106.25", tender: "Card" },
    ...{ when: `Jan 5, 2026 at ${place + 1}:45 PM`, isExact: false, note: null, isInReview: false, canClaim: true },
    ...NOT_HELD,
    ...changes,
  };
}

const POSTED = "Posted to the Square sales customer at the end of its day. A claim replaces that posting.";

/**
 * Rows 3 and 4 can't be claimed, which keeps them out of CLAIM. Row 3 has the title, amount and
 * message that item uses by default, so the same sale appears in the review list.
 */
const SALES: readonly SquareSaleRow[] = [
  sale(0),
  sale(1, { amount: "$1,299.00", title: "Split sale D3M1", tender: "Card $649.50 + Cash $649.50" }),
  sale(2, { amount: "$42.50", tender: "Gift card", note: POSTED }),
  sale(3, {
    ...{ amount: "$24.99", isInReview: true, canClaim: false },
    note: "A payment in Zoho Books of the same day has the same amount.",
  }),
  sale(4, { note: "Being claimed by Ann Smith for invoice INV-00012", canClaim: false }),
  sale(5, { amount: "$189.75", tender: "Cash" }),
];

/**
 * Takes label and detail from ReviewActions, so the states show the same words as the app. Whether
 * a record is required follows from the action, unless changes says otherwise, as the first item
 * does with "optional".
 */
function offer(action: ReviewAction, kind = "payment", changes: Partial<ReviewOffer> = {}): ReviewOffer {
  const { label, detail } = ReviewActions.text(action, kind);
  const record = ReviewActions.namesRecord(action) ? "required" : "none";
  return { action, label, detail, record, confirmation: null, ...changes };
}

/**
 * Starts from a sale with no actions that isn't held, so each caller has to give the actions it
 * wants to show. The place sets the id and the hour, as in sale.
 */
function item(place: number, changes: Partial<ReviewRow>): ReviewRow {
  return {
    ...{ id: `item-${place}`, title: "Sale D3M3 · $24.99", when: `Jan 5, 2026 at ${place + 1}:45 PM` },
    ...{ message: "A payment in Zoho Books of the same day has the same amount.", claim: null, selfClearing: null },
    ...{ resolution: null, restriction: null, actions: [], ...NOT_HELD },
    ...changes,
  };
}

/**
 * The last item has a restriction and no actions, to show one that can't be settled from the list.
 */
const ITEMS: readonly ReviewRow[] = [
  item(0, { actions: [offer("not_duplicate"), offer("already_in_books", "payment", { record: "optional" })] }),
  item(1, {
    title: "Payout 2026-01-05 · -$50.00",
    message: "This Square payout is negative: a refund paid back to Square.",
    actions: [offer("resolve", "payout"), offer("already_in_books", "payout")],
  }),
  item(2, {
    title: "Checkout QT-00007 · Ann Smith · $425.00 · Needs review",
    message: "Square collected $150.00 of the $425.00 charge.",
    actions: [offer("resolve", "checkout", { confirmation: NO_SALES_ORDER })],
  }),
  item(3, {
    title: "Sale D3M9 · $250.00",
    message: "Ann Smith’s claim of this sale for invoice INV-00012 stopped part way.",
    claim: "Claim by Ann Smith for invoice INV-00012",
    restriction: "A Plandrel maintainer finishes, undoes or settles a stopped claim.",
  }),
];

/**
 * The first line is written by hand to agree with ITEMS: four items, the oldest being item(0) at
 * 1:45 PM. It has to be changed along with them.
 */
const AMBER: HealthCard = {
  ...{ level: "amber", title: "Square sales need a look", note: null, payouts: [] },
  lines: [
    "4 in review, oldest Jan 5, 2026 at 1:45 PM",
    "Zoho calls today: 120 of 2,000",
    "Last check Jan 5, 2026 at 3:00 PM · last daily sweep Jan 5, 2026 at 2:10 AM",
  ],
};

/**
 * The reason has to stay the first line, because banner takes lines[0] for its warning. The amber
 * lines follow it.
 */
const RED: HealthCard = {
  ...{ level: "red", title: "Square sales aren't being recorded", note: null },
  lines: [
    "Zoho Books refuses the company's connection since Jan 4, 2026. A Plandrel maintainer has to connect it again.",
    ...AMBER.lines,
  ],
  payouts: [
    { id: "po-2", label: "2026-01-05 · $1,106.25", status: "reconciled", isSettled: true },
    { id: "po-1", label: "2026-01-03 · $12,250.00", status: "waiting for sales", isSettled: false },
  ],
};

/**
 * Both lists are filled whichever tab is shown, so a state can switch to the review by changing
 * tab alone.
 */
const LISTS: SquareSalesState = {
  ...{ isDemo: false, message: null, showSettings: false, loading: false, notice: null, health: AMBER, claim: null },
  tab: "sales",
  sales: { rows: SALES, more: true, empty: null },
  review: { rows: ITEMS, more: false, empty: null, showsResolved: false, count: ITEMS.length },
};

/**
 * Sale 0 is made anew with isExact, as its $106.25 is just what is owed. The copy in SALES is
 * therefore filtered out, or its id would appear twice. That leaves sales 0, 1, 2, 5 and 6.
 */
const CLAIM: SquareSalesState = {
  ...LISTS,
  claim: {
    ...{ title: "Claim a Square sale for invoice INV-00012", customer: "Ann Smith", owed: "Still owed: $106.25" },
    sales: [
      sale(0, { isExact: true }),
      ...SALES.filter(({ canClaim, id }) => canClaim && id !== "sq-0"),
      sale(6, { amount: "$99.00" }),
    ],
    items: [item(0, { actions: [offer("not_duplicate"), offer("claim")] })],
    empty: null,
  },
};

/**
 * Place 4 keeps the id apart from the items 0 to 3, which longest shows below this one. With the
 * checkout's resolve and the five mapped actions it has six in all, next to long names and
 * numbers.
 */
const LONG_ITEM = item(4, {
  title: `Checkout QT-COLUMBUS-2026-000184-R2 · ${LONG_COMPANY} · $1,234,567.89 · Needs review`,
  message: `${LONG_NAME}’s claim of this sale for invoice ${LONG_NUMBER} stopped part way, and the invoice has been changed in Zoho Books since.`,
  claim: `Claim by ${LONG_NAME} for invoice ${LONG_NUMBER}`,
  selfClearing: "Clears by itself once its condition passes.",
  actions: [
    offer("resolve", "checkout", { confirmation: NO_SALES_ORDER }),
    ...(["not_duplicate", "already_in_books", "finish_claim", "undo_claim", "settle_claim"] as const).map(action =>
      offer(action),
    ),
  ],
});

const state = (squareSales: SquareSalesState): PanelState => ({ ...demoShowing("invoices"), squareSales });

/** What Square's sales can look like. */
export const SQUARE_SALE_STATES = {
  sales: () => state(LISTS),
  red: () => state({ ...LISTS, health: RED }),
  notLive: () =>
    state({
      ...LISTS,
      health: {
        ...AMBER,
        ...{ level: "green", title: "Square sales are in Books" },
        note: "The Square import isn't live yet: nothing is posted to Zoho Books automatically.",
      },
    }),
  review: () => state({ ...LISTS, tab: "review" }),
  // The count is null here, whereas LISTS gives the number of items.
  resolved: () =>
    state({
      ...LISTS,
      tab: "review",
      review: {
        ...{ rows: [item(5, { resolution: `Resolved by ${LONG_NAME}: it was a test sale` })], more: true, empty: null },
        ...{ showsResolved: true, count: null },
      },
    }),
  loading: () => state({ ...LISTS, loading: true, health: null, sales: { rows: [], more: false, empty: null } }),
  empty: () => state({ ...LISTS, sales: { rows: [], more: false, empty: "No Square sales are waiting for a claim." } }),
  message: () =>
    state({ ...LISTS, message: "Sign in to Quorvel in Settings to use Square sales.", showSettings: true }),
  section: () => demoShowing("invoices"),
  // Has no squareSales of its own, only the warning beside the invoices: RED's title, a full stop
  // and its first line.
  banner: () => ({ ...demoShowing("invoices"), squareWarning: `${RED.title}. ${RED.lines[0]}` }),
  claim: () => state(CLAIM),
  claiming: () => state(withClaimed({ ...SENDING })),
  // Lays one held state over each sale by its place in the array, from SENDING on sale 0 to
  // REFUSED on sale 4.
  held: () =>
    state({
      ...LISTS,
      notice: "The Plandrel didn't answer. Refresh to try again.",
      sales: {
        ...LISTS.sales,
        rows: [SENDING, RUNNING, NOT_RECEIVED, UNCERTAIN, REFUSED].map((held, place) => sale(place, held)),
      },
    }),
  // CLAIM is declared as a SquareSalesState, whose claim may be null. The cast tells the type
  // checker that it is set here, so that its fields can be spread.
  heldClaim: () =>
    state({
      ...CLAIM,
      claim: {
        ...(CLAIM.claim as ClaimPicker),
        sales: [SENDING, RUNNING, NOT_RECEIVED, UNCERTAIN, REFUSED].map((held, place) => sale(place, held)),
      },
    }),
  longestClaim: () =>
    state({
      ...CLAIM,
      claim: {
        ...(CLAIM.claim as ClaimPicker),
        ...{ title: `Claim a Square sale for invoice ${LONG_NUMBER}`, customer: LONG_COMPANY },
        owed: "Still owed: $1,234,567.89",
        sales: [
          sale(0, {
            title: "Split sale 7YkR3nQ0bN8mJcVfTzXwLpAe",
            amount: "$1,234,567.89",
            isExact: true,
            ...LONG_TENDER,
          }),
          sale(1, UNCERTAIN),
        ],
      },
    }),
  longest: () => state({ ...LISTS, tab: "review", review: { ...LISTS.review, rows: [LONG_ITEM, ...ITEMS] } }),
} satisfies Record<string, () => PanelState>;

/**
 * Lays the held state over the first sale and passes on the other rows as they are. The claim, its
 * list and that row are copied, so CLAIM stays unchanged for the other states. A null claim stays
 * null.
 */
function withClaimed(held: HeldState): SquareSalesState {
  const { claim } = CLAIM;
  return {
    ...CLAIM,
    claim: claim && { ...claim, sales: claim.sales.map((row, place) => (place === 0 ? { ...row, ...held } : row)) },
  };
}
