/*
 * Shows Square sales at the counter: the list of sales, claiming one for an invoice, and the items
 * to review. `atCounter` opens an invoice, plays an act and waits for the lists; `sheet` then
 * takes the state and may lay changes over its Square part. States that the service can bring
 * about are played through the panel, while rare messages and long texts are laid over the
 * finished state and leave the app itself as it was.
 */
import type { PanelState } from "../../core/panel/panelView";
import { HOLD_NOTICES } from "../../core/squareSales/hold/holdNotices";
import { NO_SALES_ORDER } from "../../core/squareSales/hold/newHold";
import { REVIEW_ACTIONS, ReviewAction } from "../../core/squareSales/review/reviewAction";
import type {
  HeldState,
  ReviewOffer,
  ReviewRow,
  SquareSaleRow,
  SquareSalesState,
} from "../../core/squareSales/squareSalesView";
import { nextTurn } from "../computer/timers";
import { demoModel } from "../people/models";
import { lookUp } from "../people/office";
import { Quoting } from "../people/quoting";
import { squareCounter } from "../people/squareDesk";
import { SAM } from "../service/account";
import { SquareImport } from "../service/money/squareImport";
import { CLAIM_SALE, SQUARE_SALES } from "../service/money/squareSales";
import { shown } from "./quoteStates";
import { madeOnce } from "./statesOf";

const LONG_NAME = "Bartholomew Vanderbilt-Okonkwo";
const LONG_COMPANY = "Abernathy-Featherstonehaugh Fine Millwork & Restoration of Greater Worthington";
const LONG_NUMBER = "INV-COLUMBUS-2026-000184-R2";
const TROUBLE = "Zoho Books refuses the company's connection since January 4. A maintainer has to connect it again.";

/** Opens an invoice over $100.00, and waits until the Square sales are loaded after `act`. */
export async function atCounter(act: (at: Quoting) => unknown = () => {}): Promise<Quoting> {
  const at = new Quoting(squareCounter());
  // The invoice has to be open before `act`, because a claim is made for an invoice.
  await lookUp(at.app, "invoices");
  await act(at);
  await atRest(at);
  return at;
}

/** Waits until no list of Square sales is loading. */
export async function atRest({ app }: Quoting): Promise<void> {
  // A turn passes first, so that a list asked for just now can start loading before the flag is
  // read. Only reading is watched: a running claim doesn't hold this up.
  do await nextTurn();
  while (app.squareSales.reads.isReading);
}

/**
 * `changes` gets the finished Square state and returns the fields to replace. They are spread one
 * level deep, so a caller that alters `sales` has to spread the old `sales` itself. When there is
 * no Square state, nothing is laid over it.
 */
async function sheet(act: (at: Quoting) => unknown, changes: (square: SquareSalesState) => object = () => ({})) {
  const state = shown(await atCounter(act));
  return { ...state, squareSales: state.squareSales && { ...state.squareSales, ...changes(state.squareSales) } };
}

const openSales = ({ send }: Quoting) => send.showSquareSales("sales");
const openReview = ({ send }: Quoting) => send.showSquareSales("review");
const openClaim = ({ send }: Quoting) => send.openSquareClaim();

const FREE: HeldState = { busy: null, notice: null, canResend: false, canClear: false };
/** Every message that a row can show about its last action. */
const HELD: readonly HeldState[] = [
  { ...FREE, busy: "Still running on the Plandrel: refresh to see where it stands" },
  { busy: "The Plandrel never got this: try again, or clear it", notice: null, canResend: true, canClear: true },
  {
    ...FREE,
    busy: "Books may or may not have recorded this. Check the sale in Books before doing anything else, then clear it",
    canClear: true,
  },
  { ...FREE, notice: "This changed since you last saw it, so nothing was done. Look at it again, then try again." },
];

/**
 * Gives the first four rows one message each, by place. A fifth row would stay as it is, because
 * spreading `undefined` adds nothing.
 */
function held<Row>(rows: readonly Row[]): readonly Row[] {
  return rows.map((row, place) => ({ ...row, ...HELD[place] }));
}

/**
 * The three tenders add up to the amount: $617,283.95 + $308,641.97 + $308,641.97 = $1,234,567.89.
 */
const LONG_SALE: Partial<SquareSaleRow> = {
  ...{ title: "Split sale 7YkR3nQ0bN8mJcVfTzXwLpAe", amount: "$1,234,567.89" },
  tender: "Card $617,283.95 + Other tender $308,641.97 + Gift card $308,641.97",
};

/**
 * Offers all review actions at once, to try the row at its fullest.
 */
const LONG_ITEM: Partial<ReviewRow> = {
  title: `Checkout QT-COLUMBUS-2026-000184-R2 · ${LONG_COMPANY} · $1,234,567.89 · Needs review`,
  message: `${LONG_NAME}’s claim of this sale for invoice ${LONG_NUMBER} stopped part way, and the invoice has been changed in Zoho Books since.`,
  claim: `Claim by ${LONG_NAME} for invoice ${LONG_NUMBER}`,
  selfClearing: "Clears by itself once its condition passes.",
  actions: REVIEW_ACTIONS.map(longOffer),
};

/**
 * `LONG_ITEM` calls this above its declaration while the module loads, so it has to remain a
 * function declaration and not become a constant.
 */
function longOffer(action: ReviewAction): ReviewOffer {
  const { label, detail } = ReviewAction.text(action, "checkout");
  // Actions that name a record ask for one; the others show no field for it.
  const record = ReviewAction.namesRecord(action) ? "required" : "none";
  return { action, label, detail, record, confirmation: NO_SALES_ORDER };
}

export const SQUARE_SALE_STATES = madeOnce({
  section: async () => shown(await atCounter()),
  banner: async () => ({
    ...shown(await atCounter()),
    squareWarning: `Square sales aren't being recorded. ${TROUBLE}`,
  }),
  demo: async () => {
    const app = demoModel();
    app.squareSales.open("review");
    return shown({ app });
  },
  sales: () => sheet(openSales),
  red: () =>
    sheet(at => {
      // The trouble is set before the sales are opened, so that the reading meets it.
      at.service.zoho.of(SquareImport).trouble = TROUBLE;
      openSales(at);
    }),
  // The loading look is laid over sales that have already arrived, so no request has to be kept
  // open.
  reading: () => sheet(openSales, ({ sales }) => ({ loading: true, health: null, sales: { ...sales, rows: [] } })),
  none: () =>
    sheet(at => {
      at.service.zoho.of(SquareImport).sales = [];
      openSales(at);
    }),
  unread: () =>
    sheet(at => {
      // Queued after the invoice has been looked up and just before the sales are opened, so the
      // reading of the sales is what fails.
      at.service.next(SQUARE_SALES, { answer: "dropped" });
      openSales(at);
    }),
  notSetUp: () =>
    sheet(async at => {
      at.service.person = { ...SAM, configured: false };
      // The app keeps what it knows of the account, so it has to read the changed person before
      // the sales are opened.
      await at.app.payments.refreshAccount();
      openSales(at);
    }),
  claim: () => sheet(openClaim),
  claiming: async () => {
    const at = await atCounter(openClaim);
    // The hold comes before the claim, and the state is taken without waiting, so the claim is
    // still under way in it.
    at.service.hold(CLAIM_SALE);
    at.send.claimSquareSale("sq-1002");
    return shown(at);
  },
  /** The user claims the wrong sale, which is higher than the invoice. */
  tooMuch: async () => {
    const at = await atCounter(openClaim);
    at.send.claimSquareSale("sq-1000");
    // `atRest` doesn't cover claims, so this waits until a notice for sale sq-1000 is there.
    while (at.app.squareSales.held.notice("sq-1000", null) === null) await nextTurn();
    return shown(at);
  },
  review: () => sheet(openReview),
  resolved: () =>
    sheet(at => {
      const square = at.service.zoho.of(SquareImport);
      // The first review stays open and the rest are resolved, so that both kinds are there once
      // the resolved ones are switched on.
      for (const review of square.reviews.slice(1)) square.resolve(review, `Resolved by ${LONG_NAME}`);
      openReview(at);
      at.send.toggleSquareResolved();
    }),
  heldSales: () => sheet(openSales, ({ sales }) => ({ sales: { ...sales, rows: held(sales.rows) } })),
  // One unlisted sale can be sent again or cleared, as in the second entry of `HELD`; the other
  // only carries the app's notice that it is gone.
  unlisted: () =>
    sheet(openClaim, () => ({
      unlisted: [
        { id: "sq-2001", title: "Sale R2001", ...HELD[1] },
        { id: "sq-2002", title: "Sale R2002", ...FREE, notice: HOLD_NOTICES.gone },
      ],
    })),
  // The claim may be absent, and is then passed on as it is.
  heldClaim: () => sheet(openClaim, ({ claim }) => ({ claim: claim && { ...claim, sales: held(claim.sales) } })),
  heldItems: () => sheet(openReview, ({ review }) => ({ review: { ...review, rows: held(review.rows) } })),
  // The long sale is laid over the rows one by one, so their IDs stay different while title,
  // amount and tender become the same.
  longSales: () =>
    sheet(openClaim, ({ claim }) => ({
      claim: claim && {
        ...claim,
        ...{ title: `Claim a Square sale for invoice ${LONG_NUMBER}`, customer: LONG_COMPANY },
        owed: "Still owed: $1,234,567.89",
        sales: claim.sales.map(sale => ({ ...sale, ...LONG_SALE })),
      },
    })),
  longItems: () =>
    sheet(openReview, ({ review }) => ({
      review: { ...review, rows: review.rows.map(row => ({ ...row, ...LONG_ITEM })) },
    })),
} satisfies Record<string, () => Promise<PanelState>>);
