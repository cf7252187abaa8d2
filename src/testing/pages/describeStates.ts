/*
 * Makes panel states of the drafting sheet without running a drafter. An entry of DESCRIBED hands
 * describing() a function that gets the kitchen and returns the session and aftermath values to
 * hold; place() pins these onto the live models, and shown() then turns the app into a panel
 * state. The values have to be pinned before shown() is called, since it reads them from the app.
 * The draft builders look up SKUs in the kitchen's catalogue and quote, so they run after the
 * kitchen is ready.
 */
import type { DraftAftermath } from "../../app/drafting/draftAftermath";
import type { QuoteDraftSession } from "../../app/drafting/draftSession";
import { type DraftChange, type DraftProposal, EMPTY_PROPOSAL } from "../../core/drafting/draft";
import type { StreamedDraftLine } from "../../core/drafting/draftLineReader";
import type { PanelState } from "../../core/panel/panelView";
import { Decimal, dec } from "../../core/values/decimal";
import type { Quoting } from "../quoting";
import { kitchen, shown } from "./quoteStates";

/**
 * Stands both for the session's drafter and for the one a running turn is by, so the two agree.
 */
const DRAFTER = "Quorvel's AI";
export const SAID =
  "L-shaped kitchen about ten by twelve, sink under the window, lazy susan in the corner, uppers 36 tall, assembled, ten percent off, 150 delivery, for Jordan Avery";
const APPLIED =
  "Added 4 lines, changed 1 and removed 1. The quote is for Jordan Avery, with 10% off and $150.00 delivery.";
const REPLY = "Drafted an L-shaped kitchen with 36″ uppers. Is the range 30 or 36 inches wide?";

/** Another quantity for each SKU: "3" where the quote has one already, else a new line. */
function changed({ app }: Quoting, sku: string, quantity: string, changes: Partial<DraftChange> = {}): DraftChange {
  // An SKU that the catalogue lacks still gives a change, with a null item, an empty name and a
  // null rate.
  const item = app.catalog.current.items.find(each => each.sku === sku) ?? null;
  // Decides between changing and adding. A line with this SKU gives its ID and its quantity as
  // "before"; without one, the ID is null and "before" is zero.
  const line = app.quote.draft.lines.find(each => each.sku === sku) ?? null;
  // The caller's changes are spread last and win over all the defaults, as UPPERS does over the
  // area "Base cabinets".
  return {
    ...{ sku, item, name: item?.name ?? "", lineID: line?.sourceItemID ?? null },
    ...{ before: line?.quantity ?? Decimal.zero, after: dec(quantity) },
    ...{ rate: item?.rate ?? null, price: null, listed: false, included: true, fresh: false, assumed: false },
    ...{ reason: "", area: "Base cabinets", pair: null },
    ...changes,
  };
}

const UPPERS = { area: "Wall cabinets" };

/** With everything in it that a draft can have. */
export function fullDraft(at: Quoting): DraftProposal {
  // EMPTY_PROPOSAL supplies the fields not named here. Among the changes are one to quantity 0
  // (W3030_WS), one that is not included (DB18_WS) and one both fresh and assumed (W1836_WS), so
  // that the different kinds of row are drawn together.
  return {
    ...EMPTY_PROPOSAL,
    changes: [
      changed(at, "SB36_WS", "1", { reason: "Sink base under the window" }),
      changed(at, "B30_WS", "2", { reason: "Either side of the range" }),
      changed(at, "LS36_WS", "1", { reason: "Lazy susan in the corner" }),
      changed(at, "DB18_WS", "2", { assumed: true, reason: "Drawers beside the sink", included: false }),
      changed(at, "W3030_WS", "0", UPPERS),
      changed(at, "W3036_WS", "4", { ...UPPERS, fresh: true }),
      changed(at, "W1836_WS", "30", { ...UPPERS, fresh: true, assumed: true }),
    ],
    details: { customerName: "Jordan Avery", phone: "(614) 555-0187" },
    pricing: { discountPercent: Decimal.of(10), deliveryFee: Decimal.of(150) },
    assembly: "assembled",
    followUps: ["make picture"],
    suggestions: [
      { ...suggested(at, "CM4_WS"), quantity: Decimal.of(3), reason: "Crown molding along the wall cabinets" },
      { ...suggested(at, "TK8_WS"), quantity: Decimal.of(2), reason: "Toe kick along the base cabinets" },
    ],
    assumptions: [
      "Standard 34½″ base height.",
      "The refrigerator is 36″ wide and stands at the end of the short wall.",
    ],
    questions: [{ question: "How wide is the range?", options: ["30 inches", "36 inches"] }],
    problems: ["Left out “share picture” after applying: it wasn't asked for."],
    commands: ["find B30_WS"],
  };
}

/**
 * Gives a suggestion without its quantity and reason, which the caller adds beside the spread.
 */
function suggested({ app }: Quoting, sku: string) {
  const item = app.catalog.current.items.find(each => each.sku === sku);
  return { sku, name: item?.name ?? "", rate: item?.rate ?? null, listed: false };
}

/**
 * A line as it arrives while the draft is still being written: it has the SKU and quantity, but no
 * catalogue item, rate or earlier quantity as a DraftChange has.
 */
const streamed = (sku: string, quantity: number, changes: Partial<StreamedDraftLine> = {}): StreamedDraftLine => ({
  ...{ action: "add", sku, quantity, area: "Base cabinets", reason: "", source: "said" },
  ...changes,
});

/**
 * Mixes "add" with "set", said with assumed, and has a quantity of 0, so that one picture shows
 * these kinds of streamed line side by side.
 */
const STREAMED = [
  streamed("SB36_WS", 1),
  streamed("B30_WS", 2, { action: "set" }),
  streamed("LS36_WS", 1),
  streamed("DB18_WS", 2, { source: "assumed" }),
  streamed("W3030_WS", 0, { action: "set", area: "Wall cabinets" }),
  streamed("W3099_WS", 4, { area: "Wall cabinets" }),
];

/**
 * What a state wants to differ from the untouched app. A field that is left out keeps the default
 * from describing() or else the model's own value.
 */
interface Held {
  readonly session?: Partial<QuoteDraftSession>;
  readonly aftermath?: Partial<DraftAftermath>;
}

/** A session that was brought about by hand. */
async function describing(hold: (at: Quoting) => Held): Promise<PanelState> {
  // The kitchen comes first because hold() may read its catalogue and quote, as fullDraft() does.
  const at = await kitchen();
  const { drafting } = at.app;
  const { session, aftermath } = hold(at);
  // The state's own values come after the defaults and can undo them: "setup" sets drafterName to
  // null, and "waiting" sets isOpen to false.
  place(drafting, { isOpen: true, drafterName: DRAFTER, ...session });
  place(drafting.aftermath, { canUndo: false, ...aftermath });
  return shown(at);
}

/** Also over what it works out by itself. */
function place<Model extends object>(model: Model, held: Partial<Model>): void {
  // Defining the property on the object itself hides a getter of its class, where a plain
  // assignment would fail or run a setter. A null or undefined value is pinned too, as long as its
  // key is present. Being configurable, a property can be placed again.
  for (const [name, value] of Object.entries(held)) Object.defineProperty(model, name, { value, configurable: true });
}

/**
 * The start is counted back from the moment of the call, so a state built now shows a turn that
 * has run for about four seconds. A constant would grow older with each state made later.
 */
const turn = (changes: object = {}) => ({
  ...{ by: DRAFTER, started: Date.now() - 4000, refining: false, attempt: 1, lines: [] },
  ...changes,
});

/**
 * A session with a finished draft and one turn behind it. The caller's fields win, so "applying"
 * clears the reply while it keeps the proposal and the history.
 */
const reviewing = (at: Quoting, session: Partial<QuoteDraftSession> = {}): Held => ({
  session: {
    proposal: fullDraft(at),
    history: [{ said: SAID, reply: REPLY, outcome: REPLY }],
    reply: REPLY,
    ...session,
  },
});

/**
 * Used for both the customer and the project, to try how long names wrap or are cut.
 */
const LONG_CUSTOMER = "Abernathy-Featherstonehaugh Custom Kitchens, Baths and Fine Millwork of Greater Columbus, LLC";
const LONG_TURN = {
  said: `${SAID}, and for the second floor apartment above the showroom the same again with a pantry of 24 inches beside the refrigerator, soft-close everywhere and finished left ends`,
  reply: "Changed the draft as you said. The second floor has the same cabinets, counted together with the first.",
  outcome: "",
};

/** Sixty lines, after five turns, with all texts as long as they get. */
function longDraft(at: Quoting): DraftProposal {
  const draft = fullDraft(at);
  const sku = "B30-2DR-FE-SC-FINISHED-LEFT-PLYWOOD-REINFORCED_WSx";
  const name = "30″ White Shaker Base Cabinet with two full-extension soft-close drawers and a finished left end panel";
  const reason =
    "Beside the refrigerator, where the long wall ends; counted from the cabinets, which need 14 feet of it";
  // The first change of the full draft lends its remaining fields to the row with the longest
  // texts.
  const [line] = draft.changes;
  // At most sixty, and fewer if the catalogue is smaller. The quantity of 1250 makes the figures
  // wide as well.
  const others = at.app.catalog.current.items.slice(0, 60).map(item => changed(at, item.sku, "1250"));
  // The long row stands first, ahead of the catalogue's rows. Its item is null because its SKU is
  // made up, while the rate and earlier quantity stay those of the row it came from. The check on
  // "line" is for the type checker, as fullDraft() always has changes.
  return {
    ...draft,
    changes: line ? [{ ...line, sku, name, reason, assumed: true, after: dec("999"), item: null }, ...others] : [],
    startOver: true,
    details: { customerName: LONG_CUSTOMER, phone: "(614) 555-0187 extension 4402", project: LONG_CUSTOMER },
    questions: [{ question: LONG_TURN.reply, options: ["30 inches", LONG_TURN.reply, "Neither of these"] }],
  };
}

/** All that the sheet can look like. */
export const DESCRIBED = {
  // Each entry is a function, so a state is built when it is asked for and a test pays for no
  // others.
  first: () => describing(() => ({})),
  setup: () => describing(() => ({ session: { drafterName: null } })),
  drafting: () => describing(() => ({ session: { drafting: turn() } })),
  streaming: () => describing(() => ({ session: { drafting: turn({ lines: STREAMED }) } })),
  failed: () =>
    describing(() => ({
      session: {
        reply: "The draft took too long. Nothing was changed. Check the connection and try again.",
        failed: true,
      },
    })),
  draft: () => describing(reviewing),
  changing: () => describing(at => reviewing(at, { drafting: turn({ refining: true }) })),
  applying: () => describing(at => reviewing(at, { working: "Applying the draft…", reply: null })),
  // The same turn object fills all five places of the history, which is fine as long as nobody
  // changes one of them.
  long: () =>
    describing(at =>
      reviewing(at, { proposal: longDraft(at), history: Array(5).fill(LONG_TURN), reply: LONG_TURN.reply }),
    ),
  waiting: () => describing(at => reviewing(at, { isOpen: false })),
  // There is no proposal any more: the reply and the aftermath carry the state, with the same
  // summary in both.
  applied: () =>
    describing(() => ({
      session: { reply: APPLIED },
      aftermath: {
        applied: { summary: APPLIED, followUps: ["picture", "createInZoho"] },
        pendingCustomer: { id: "21", name: "Jordan Avery" },
        canUndo: true,
      },
    })),
} satisfies Record<string, () => Promise<PanelState>>;
