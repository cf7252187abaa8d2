/*
 * Plays the service's side of selling a quote through Square Register. A start creates a sale
 * under the client's operation key, the Register page takes play money for it, and a later read or
 * check records the payment in Zoho. `SquareRegister`, reached through the request's Zoho records,
 * holds all the state, so the handlers here only decide, refuse and format. `checkoutRow` is the
 * one shape in which a sale leaves these routes.
 */
import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { Format } from "../../../core/values/format";
import type { JSONObject } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import { type Answer, Refusal, type RouteRequest, type Routes, webPage } from "../routes";
import { Documents } from "../zoho/zohoDocuments";
import { chargeOf, isOpen, type RegisterSale, saleState } from "./registerSales";
import { SquareRegister } from "./squareRegister";

/** Tests add "?operationKey=…" to match only requests that look up one checkout. */
export const CHECKOUTS = "GET /api/tessan/checkouts";
export const START_CHECKOUT = "POST /api/tessan/checkouts";
/** Tests add a query such as "?action=check" to match only one action. */
export const CHECKOUT_ACTION = "POST /api/tessan/checkouts/actions";
/** Page where a developer can take the customer's payment. */
export const REGISTER = "/register";

/**
 * Applies only to the list of all sales; the sales of one quote come on a single page.
 */
const PAGE = 25;
const STATE_TITLES = {
  awaiting_payment: "Ready on Square Register",
  recording: "Payment received · recording in Zoho",
  completed: "Sale complete",
  cancelled: "Checkout cancelled",
};

/**
 * The client's routes need the "payments" scope. The Register page has none, because a browser
 * opens it without the app's sign-in.
 */
export const checkoutRoutes: Routes = {
  [CHECKOUTS]: { scope: "payments", answer: read },
  [START_CHECKOUT]: { scope: "payments", answer: start },
  [CHECKOUT_ACTION]: { scope: "payments", answer: act },
  [`GET ${REGISTER}`]: { scope: null, answer: registerPage },
  [`POST ${REGISTER}`]: { scope: null, answer: collect },
};

/** Reports a collected payment as paid at first, and as recorded in Zoho at the next read. */
function read(request: RouteRequest): Answer {
  const { zoho, query } = request;
  const register = zoho.of(SquareRegister);
  const { operationKey, estimateId, before } = query;
  // A lookup by key answers with the start alone, even if no such key is known; the state is then
  // "none".
  if (operationKey !== undefined) return { start: startRow(operationKey, request) };
  const all = estimateId === undefined ? register.all : register.ofQuote(estimateId);
  // `before` is exclusive: with 40, the next page begins at the highest place under 40.
  const older = before === undefined ? all : all.filter(({ place }) => place < Number(before));
  const page = estimateId === undefined ? older.slice(0, PAGE) : older;
  // The rows must be built before the sales are checked. In the other order a collected payment
  // would show as completed at once, and no client would see "recording".
  const checkouts = page.map(sale => checkoutRow(sale, request));
  for (const sale of page) register.check(sale);
  // The cursor is the place of the page's last sale, or null when nothing older is left. With 50
  // sales the first page returns a cursor, and the second, holding the last 25, returns null.
  return { live: register.isLive, checkouts, next: page.length < older.length ? page.at(-1)?.place : null };
}

function start(request: RouteRequest): Answer {
  const { zoho, body } = request;
  const register = zoho.of(SquareRegister);
  const [operationKey, estimateID] = [fieldText(body.operationKey), fieldText(body.estimateId)];
  const quote = zoho.of(Documents).find("quotes", estimateID);
  if (!quote) return new Refusal(404, { error: "Zoho Books has no such quote.", code: "not_found" });
  const known = register.startOf(operationKey);
  // A key belongs to the quote it was first used for. Answering it for another quote would return
  // the wrong sale.
  if (known && known.quote.estimate_id !== estimateID) return refused("operation_key_reused");
  // A known key skips these checks, so repeating a start still returns its checkout after the
  // quote has been sold.
  const problem = known ? null : whyNot(register, quote);
  if (problem) return refused(problem);
  if (!known) register.start(operationKey, quote);
  // Read again after starting, because the register may hold a start without a sale while Square
  // doesn't answer.
  const sale = register.startOf(operationKey)?.sale;
  if (!sale) return refused("start_in_progress");
  return { checkout: checkoutRow(sale, request), start: startRow(operationKey, request) };
}

/**
 * Gives the code of the first obstacle, or null if the sale may start. The order decides which
 * code the client sees: a sold quote reports "quote_already_sold" even if it is also paid in full.
 */
function whyNot(register: SquareRegister, quote: JSONObject): string | null {
  if (!register.isLive) return "not_live";
  if (register.ofQuote(quote.estimate_id).some(({ recorded }) => recorded)) return "quote_already_sold";
  if (register.isPreparing(quote.estimate_id)) return "busy";
  // Something must be left to charge: 50 paid of 189 passes, 189 of 189 gives "quote_paid".
  return register.paidAhead(quote).lt(fieldAmount(quote.total)) ? null : "quote_paid";
}

function refused(code: string): Refusal {
  return new Refusal(409, { error: `The stand-in doesn't start this checkout: ${code}.`, code });
}

function act(request: RouteRequest): Answer {
  const { zoho, body } = request;
  const register = zoho.of(SquareRegister);
  const sale = register.find(body.id);
  if (!sale) return new Refusal(404, { error: "There is no such checkout.", code: "not_found" });
  // Only an unpaid sale can be cancelled. A cancel that comes too late, like any other action,
  // falls through to a check, so the client gets the sale's true state and not an error.
  const cancels = body.action === "cancel" && saleState(sale) === "awaiting_payment";
  return { checkout: checkoutRow(cancels ? register.cancel(sale) : register.check(sale), request) };
}

function startRow(operationKey: string, request: RouteRequest): JSONObject {
  const start = request.zoho.of(SquareRegister).startOf(operationKey);
  const sale = start?.sale;
  // "preparing" means the key is known but its sale doesn't exist yet; "none" means the key was
  // never used.
  const state = sale ? "ready" : start ? "preparing" : "none";
  return { operationKey, state, checkout: sale && checkoutRow(sale, request) };
}

/**
 * Turns a sale into the client's format. Order, invoice and deal all follow from `recorded`, so
 * those steps change together. A null `owner` means the sale is the user's own, and the name then
 * comes from the person asking. The Register's invoice number is the padded place: 7 becomes
 * QX-000007.
 */
function checkoutRow(sale: RegisterSale, { origin, person }: RouteRequest): JSONObject {
  const { id, place, quote, applied, owner, payment, recorded, createdAt, updatedAt } = sale;
  const state = saleState(sale);
  const isWaiting = state === "awaiting_payment";
  return {
    id,
    kind: "quote",
    quoteId: quote.estimate_id,
    number: quote.estimate_number,
    customerName: quote.customer_name,
    currency: quote.currency_code,
    total: quote.total,
    tax: quote.tax_total,
    applied,
    charge: chargeOf(sale),
    state,
    stateTitle: STATE_TITLES[state],
    registerInvoice: `QX-${String(place).padStart(6, "0")}`,
    payment,
    salesOrderNumber: recorded?.salesOrderNumber,
    invoiceNumber: recorded?.invoiceNumber,
    steps: { paid: payment !== null, ordered: recorded !== null, invoicePaid: recorded !== null },
    deal: recorded?.deal ?? "pending",
    waiting: isWaiting && origin.startsWith("http://") ? `Take the play money at ${origin}${REGISTER}.` : null,
    mine: owner === null,
    ownerName: owner ?? person.rep?.name,
    createdAt,
    updatedAt,
    canCheck: isOpen(sale),
    canCancel: isWaiting,
  };
}

function registerPage({ zoho }: RouteRequest): Answer {
  const waiting = zoho.of(SquareRegister).all.filter(sale => saleState(sale) === "awaiting_payment");
  const forms = waiting.map(sale => {
    const charge = Format.price(chargeOf(sale), fieldText(sale.quote.currency_code));
    // Both buttons share the name "tender", so the form sends just the value of the one pressed.
    const buttons = ["card", "cash"].map(tender => `<button name="tender" value="${tender}">Take ${tender}</button>`);
    return `<form method="post">${sale.quote.estimate_number}: ${charge} <input type="hidden" name="id" value="${sale.id}">${buttons.join(" ")}</form>`;
  });
  return webPage(`Square Register, for play money${forms.join("") || "<p>No invoice waits for payment."}`);
}

function collect(request: RouteRequest): Answer {
  const register = request.zoho.of(SquareRegister);
  const sale = register.find(request.body.id);
  // A form from a stale page may name a sale already paid or cancelled. It is ignored, and the
  // current page is shown again.
  if (sale && saleState(sale) === "awaiting_payment") {
    register.collect(sale.id, request.body.tender === "cash" ? "cash" : "card");
  }
  return registerPage(request);
}
