import type { ClaimDocument } from "../../core/squareSales/claim/claimDocument";
import { type ActionForm, actionHold, claimHold } from "../../core/squareSales/hold/newHold";
import type { SquareHold } from "../../core/squareSales/hold/squareHold";
import { type ReviewItem, reviewItem } from "../../core/squareSales/review/reviewItem";
import { type SquareSale, squareSale } from "../../core/squareSales/sale/squareSale";
import type { JSONObject } from "../../core/values/json";

const ITEM = "00000000-0000-4000-8000-00000000000a";

export const INVOICE: ClaimDocument = {
  ...{ kind: "invoice", id: "501", number: "INV-501", customerID: "201", customerName: "Ann Smith" },
  ...{ currency: "USD", owed: 10_625, left: 10_625 },
};
/** Fields of a sale that is recorded as the invoice's payment. */
export const CLAIMED = { state: "claimed", claim: { customerId: "201", target: { kind: "invoice", id: "501" } } };

/** Card sale of $106.25 that isn't assigned to a document yet, in the service's format. */
export function saleAnswer(changes: JSONObject = {}): JSONObject {
  const sale = { paymentId: "pay-1", amount: 10_625, currency: "USD", sourceType: "CARD", receipt: "R1" };
  return { ...sale, paidAt: Date.UTC(2026, 0, 5, 15), state: "unclaimed", version: "7", ...changes };
}

export function saleOf(changes: JSONObject = {}): SquareSale {
  return read(squareSale(saleAnswer(changes)));
}

/** Open review item about a claim that stopped half way, in the service's format. */
export function itemAnswer(changes: JSONObject = {}): JSONObject {
  const subject = { kind: "payment", amount: 10_625, currency: "USD", receipt: "R1", state: "claiming" };
  const actions = ["resolve", "already_in_books", "claim", "finish_claim", "undo_claim", "settle_claim"];
  return { id: ITEM, kind: "payment", subjectId: "pay-1", subject, actions, version: "7", ...changes };
}

export function itemOf(changes: JSONObject = {}): ReviewItem {
  return read(reviewItem(itemAnswer(changes)));
}

/** Claim of a sale for the invoice, as stored before it is sent. */
export function claimOf(sale: JSONObject = {}): SquareHold {
  return claimHold(saleOf(sale), INVOICE, 0);
}

/** Review action, as stored before it is sent. */
export function actionOf(action: ActionForm["action"], item: JSONObject = {}, form: Partial<ActionForm> = {}) {
  const filled = { action, reason: "Checked", booksRecord: "PMT-1", noSalesOrder: false, ...form };
  return actionHold(itemOf(item), filled, INVOICE, 0);
}

function read<Row>(row: Row | null): Row {
  if (!row) throw new Error("The service wouldn't answer that.");
  return row;
}
