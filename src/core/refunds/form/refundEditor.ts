/*
 * Turns the state of a refund form into the texts, rows and flags that the form displays, and
 * changes nothing itself. The screen supplies the draft and the plan, the start rules say what
 * blocks a Start, and the helpers below combine plan and draft into lines, payments and notes.
 * Until there is a plan, the parts that depend on it are null or empty. The plan's resulting
 * amounts are shown only while planning is done, but the lines and payment limits of the last plan
 * stay visible.
 */
import { toldApart } from "../../shop/toldApart";
import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { joinPresent } from "../../values/text";
import type { KnownRefunds } from "../knownRefunds";
import type { RefundPlan, RefundPlanLine, RefundPlanTender } from "../plan/refundPlan";
import type { RefundMode } from "../record/refund";
import { RefundTender } from "../record/refundTender";
import { RefundUnits, type UnitField } from "../record/refundUnits";
import type { RefundEditor, RefundEditorLine, RefundEditorTender } from "../refundView";
import { outdatedProblem, PLANNING, quoteProblem, startProblem } from "../start/startProblem";
import { RefundDraft } from "./refundDraft";
import { fieldsOf, RefundScreen } from "./refundScreen";

const MODE_NOTES: Record<RefundMode, string> = {
  paid_return:
    "Units not collected come off the sales order and invoice and are refunded from the payment. Units handed over take a sales return for what comes back, a receive for what is back in the store, and a credit note.",
  before_pickup:
    "Nothing refunded was picked up: the Plandrel takes those units off the sales order and invoice and refunds the payment. No sales return or credit note.",
  retainer: "A deposit: the Plandrel refunds the retainer's payment.",
  exchange:
    "An exchange: the returned goods are credited, the replacement quote is sold as a pickup order, and the credit pays for it first.",
};

/** Creates the content of the refund form. `message`: why the service is unavailable, or null. */
export function refundEditor(
  screen: RefundScreen,
  known: KnownRefunds,
  isStartPending: boolean,
  message: string | null = null,
): RefundEditor {
  const { invoice, plan, lock } = screen;
  const draft = RefundScreen.shownDraft(screen);
  const { kind, charges, quote, quoteNumber, shares, reason } = draft;
  // `||` lets an empty currency code fall through to the next source too, which `??` wouldn't.
  const currency = plan?.currency || invoice.currency || "USD";
  // Old amounts are hidden while a new choice is calculated, so that the user doesn't tell them to the customer.
  const isPlanned = screen.planning === "done";
  // Credit, refund, amount owed and start label all get their amounts from this function, so they
  // turn into "…" together.
  const price = (amount: Decimal) => (isPlanned ? Format.price(amount, currency) : "…");
  // An unavailable service outranks the form's own reasons. Null means that nothing blocks a
  // Start.
  const blocked = message ?? startProblem(screen, known, isStartPending);
  const planning = screen.planning === "out";
  const outdated = outdatedProblem(known, screen);
  // While the outcome of a Start is being settled, the screen's own problem is held back, and the
  // reason from `startProblem` explains the wait. Otherwise the screen's problem comes before an
  // outdated plan.
  const problem = lock === "settling" ? null : (screen.problem ?? outdated);
  const said = joinPresent([problem ?? "", RefundScreen.lessLeft(screen) ?? ""], " ");
  const withoutGoods = plan && withoutGoodsOf(plan, draft);
  // `blocked` is left out if the same text already appears as the problem, or if it only says that
  // planning is under way. `canStart` still uses the full value, so a hidden reason keeps the
  // button disabled. Credit is shown only where it differs from the refund, as when part of it
  // pays for an exchange. An outdated plan can be calculated again even on a locked form, a failed
  // one only on a free form.
  return {
    invoiceID: invoice.id,
    kind,
    planning,
    problem: said || null,
    canPlanAgain: (screen.planning === "failed" && lock === null) || outdated !== null,
    locked: lock !== null,
    starting: lock === "starting",
    modeNote: plan && MODE_NOTES[plan.mode],
    lines: plan ? editorLines(plan, draft) : [],
    charges: plan && plan.mode !== "before_pickup" ? charges.toString() : null,
    quoteNumber,
    quote: quote && `${quote.number} · ${Format.price(quote.total, currency)}`,
    quoteProblem: quoteProblem(draft, currency),
    credit: !plan || plan.credit.eq(plan.refund) ? null : price(plan.credit),
    refund: plan && price(plan.refund),
    owed: plan?.exchange?.owed.gt(Decimal.zero)
      ? `${price(plan.exchange.owed)} more to collect on Square Register (payment-only checkout of the new invoice)`
      : null,
    result: plan && isPlanned ? joinPresent([resultText(plan), withoutGoods?.text ?? ""], ", ") : null,
    withoutGoods,
    tenders: plan ? editorTenders(plan, draft) : [],
    isSplit: plan?.refund.gt(Decimal.zero) === true,
    sharesChanged: shares !== null,
    notes: plan ? [...shopifyNotes(plan), ...plan.notes] : [],
    reason,
    canStart: blocked === null,
    blocked: blocked === problem || blocked === PLANNING ? null : blocked,
    startLabel: lock === "starting" ? "Starting…" : startLabel(kind, plan, price),
  };
}

/** "$756.00 back", or "$0.00 back, $120.00 more to collect" for an exchange. */
function resultText({ refund, exchange, currency }: RefundPlan): string {
  // Formats amounts directly, without the "…" placeholder, so it must be called only once planning
  // is done.
  const owed = exchange?.owed.gt(Decimal.zero) ? `, ${Format.price(exchange.owed, currency)} more to collect` : "";
  return `${Format.price(refund, currency)} back${owed}`;
}

/**
 * Finds units that are refunded although they neither come back nor were left uncollected, and the
 * entries that would correct this. With 3 units refunded, all 3 handed over and 1 returned, 2 are
 * unaccounted for, and the entry sets received to 2 + 1 = 3. Returns null if all units are
 * accounted for.
 */
function withoutGoodsOf({ lines, mode }: RefundPlan, draft: RefundDraft): RefundEditor["withoutGoods"] {
  const missing = lines.flatMap(line => {
    const units = draft.lines.get(line.lineItemID) ?? RefundUnits.none;
    const { quantity, returned } = units;
    const { lineItemID: id, handedOver } = line;
    // A null count means that the handover is unknown, and the units are then taken to be with the
    // customer. A count of zero is an object and therefore truthy, so it doesn't end up here.
    const isWithCustomer = !handedOver || handedOver.gte(line.quantity);
    // Units that were handed over can't be uncollected, even if the user typed so.
    const uncollected = isWithCustomer && handedOver ? Decimal.zero : units.uncollected;
    const count = quantity.minus(uncollected).minus(returned);
    // A line with a single field has only a quantity, as with gift cards or before pickup, so no
    // goods are expected of it.
    if (count.isZero() || fieldsOf(line, mode).length === 1) return [];
    const field: UnitField = isWithCustomer ? "received" : "uncollected";
    // The entry holds the new total of the field, not the difference, so what is already entered
    // there is added to the count.
    const entry = { id, field, units: `${count.plus(isWithCustomer ? returned : uncollected)}` };
    // Where the typed uncollected units were disregarded, they have to be reset as well. This
    // entry goes first, so that those units are free again when received is raised.
    const mended = uncollected.eq(units.uncollected) ? [] : [{ id, field: "uncollected" as const, units: "0" }];
    // If only some units were handed over, it isn't clear where the others are. The line still
    // counts in the text, but no correction is offered.
    return { count, entries: isWithCustomer || handedOver.isZero() ? [...mended, entry] : [] };
  });
  if (missing.length === 0) return null;
  const count = Decimal.sum(missing.map(each => each.count));
  // Quantities can be fractions, and only exactly one takes the singular.
  const [items, are] = count.eq(Decimal.one) ? ["item", "isn't"] : ["items", "aren't"];
  const text = `${Format.quantity(count)} ${items} ${are} coming back`;
  return { text, entries: missing.flatMap(({ entries }) => entries) };
}

function editorLines(plan: RefundPlan, draft: RefundDraft): readonly RefundEditorLine[] {
  const lines = plan.lines.map(line => editorLine(line, plan, draft));
  // Telling titles apart takes all of them at once, so this is a second pass over the finished
  // lines. The names come back in the same order and are matched by position.
  const names = toldApart(lines.map(({ name, detail }) => `${name}, ${detail}`));
  return lines.map((line, at) => ({ ...line, distinctTitle: names[at] ?? "" }));
}

function editorLine(
  line: RefundPlanLine,
  { mode, currency }: RefundPlan,
  { lines }: RefundDraft,
): Omit<RefundEditorLine, "distinctTitle"> {
  const { lineItemID: id, name, quantity: sold, handedOver, amount, isGiftCard } = line;
  // A plan line that the draft doesn't hold is shown with zeros.
  const { quantity, uncollected, returned, received } = lines.get(id) ?? RefundUnits.none;
  const counts = `${sold} sold${handedOver ? `, ${handedOver} handed over` : ""}`;
  const facts = [counts, Format.price(amount, currency), ...(isGiftCard ? ["gift card"] : [])];
  // The no-break space keeps each dot with the fact before it, so a wrapped line never starts with
  // a dot.
  const detail = sold.isZero() ? "Nothing of it can be refunded any more" : facts.join("\u00a0· ");
  const hasGoods = fieldsOf(line, mode).length > 1;
  const goods = { uncollected: `${uncollected}`, returned: `${returned}`, received: `${received}` };
  return { id, name, detail, quantity: `${quantity}`, goods: hasGoods ? goods : null };
}

function editorTenders(plan: RefundPlan, draft: RefundDraft): readonly RefundEditorTender[] {
  const tenders = plan.tenders.map(tender => editorTender(tender, plan, draft));
  const names = toldApart(tenders.map(({ title, most, note }) => joinPresent([title, most, note ?? ""], ", ")));
  return tenders.map((tender, at) => ({ ...tender, distinctTitle: names[at] ?? "" }));
}

function editorTender(
  tender: RefundPlanTender,
  plan: RefundPlan,
  draft: RefundDraft,
): Omit<RefundEditorTender, "distinctTitle"> {
  const { paymentID, kind, refundable } = tender;
  // A payment that the user's own split leaves out gets 0, not the share that the plan suggested.
  const share = RefundDraft.sharesOf(draft, plan).get(paymentID) ?? Decimal.zero;
  const most = `up to ${Format.price(refundable, plan.currency)}`;
  return { paymentID, title: RefundTender.kindTitle(kind), note: tenderNote(tender), share: `${share}`, most };
}

function tenderNote({ isEligible, kind }: RefundPlanTender): string | null {
  // Age is checked before kind, so an old cash payment gets this note and not the one about the
  // drawer.
  if (!isEligible) return "More than a year old: reimbursed by hand";
  return kind === "cash" ? "Cash from the drawer: the refund says when to hand it back, once started" : null;
}

function shopifyNotes({ provider, shopifyOrder }: RefundPlan): readonly string[] {
  if (provider !== "shopify") return [];
  const order = shopifyOrder ? `, on order ${shopifyOrder}` : "";
  return [`Paid through Shopify: the money goes back through Shopify${order}, to the card it was paid with.`];
}

function startLabel(kind: RefundDraft["kind"], plan: RefundPlan | null, price: (amount: Decimal) => string): string {
  if (kind === "refund") return plan ? `Refund ${price(plan.refund)}` : "Refund";
  // With no plan, the comparison is undefined and the label is plain "Exchange". While a new plan
  // is calculated, the last plan still decides the wording, and `price` hides its amount.
  return plan?.refund.gt(Decimal.zero) ? `Exchange and refund ${price(plan.refund)}` : "Exchange";
}
