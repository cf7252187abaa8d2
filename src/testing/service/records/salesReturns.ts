/*
 * Reads and saves sales returns together with the receipts of their goods. A save builds a
 * complete new document from the stored one and the sent fields, then compares what both are
 * worth, and stores the new one only if the worth is equal or the user has confirmed the
 * difference. Reading and saving share `returnRow`, which supplies the version and the reason that
 * blocks changes. Corrected receipts are replaced by new ones with new ids and numbers, while the
 * others are kept as they are.
 */
import { createHash } from "node:crypto";
import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { RecordKind } from "../../../core/records/recordKind";
import { Decimal } from "../../../core/values/decimal";
import { type JSONObject, objectArray, objectValue, stringifyJSON } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import { type Answer, Refusal, type RouteRequest, type Routes } from "../routes";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents } from "../zoho/zohoDocuments";

export const READ_RETURN = `GET ${RecordKind.path("salesReturn")}`;
export const SAVE_RETURN = `PUT ${RecordKind.path("salesReturn")}`;

const UNKNOWN = new Refusal(404, { code: "not_found" });
const CHANGED = new Refusal(409, { code: "record_changed" });

export const salesReturnRoutes: Routes = {
  [READ_RETURN]: { scope: "payments", answer: ({ zoho, query }) => read(zoho, fieldText(query.id)) },
  [SAVE_RETURN]: { scope: "payments", answer: save },
};

function read(zoho: ZohoRecords, id: string): Answer {
  const document = zoho.of(Documents).find("salesReturns", id);
  return document ? { salesReturn: returnRow(zoho, document) } : UNKNOWN;
}

function save({ zoho, body }: RouteRequest): Answer {
  const [documents, id] = [zoho.of(Documents), fieldText(body.id)];
  const document = documents.find("salesReturns", id);
  const sent = objectValue(body.salesReturn);
  // A body without a `salesReturn` object gets the same answer as an unknown id.
  if (!document || !sent) return UNKNOWN;
  const { version, blocked } = returnRow(zoho, document);
  if (body.version !== version) return CHANGED;
  if (blocked) return invalid(String(blocked));
  // Missing fields stay unchanged.
  const {
    number = document.salesreturn_number,
    date = document.date,
    reason = document.notes ?? document.reason,
  } = sent;
  // Line ids are looked up as text below, so the sent `lineId` must be a string to match.
  const quantities = new Map(objectArray(sent.lines)?.map(line => [line.lineId, line.quantity]));
  // Built beside the stored document, which stays as it is until `change`. `returnRow` prefers
  // `notes` to `reason`, so a document that has `notes` needs the new text there, too; otherwise
  // reading it would still show the old one.
  const changed: JSONObject = {
    ...document,
    ...{ salesreturn_number: number, date, reason, ...("notes" in document && { notes: reason }) },
    line_items: linesOf(document).map(line => ({ ...line, quantity: quantities.get(fieldText(line.line_item_id)) })),
    salesreturnreceives: receiptsOf(document).map((receipt, place) =>
      savedReceipt(documents, document, sent, receipt, place),
    ),
  };
  // Has to come before `change`, as both values are needed and a refusal must leave the stored
  // document alone.
  if (!isConfirmed(sent, worthOf(zoho, document), worthOf(zoho, changed))) return invalid("The value isn't confirmed.");
  documents.change("salesReturns", id, changed);
  return read(zoho, id);
}

function invalid(error: string): Refusal {
  return new Refusal(400, { error, code: "invalid_request" });
}

/** If the lines' total value changes, the user must have confirmed the new value. */
function isConfirmed({ amounts }: JSONObject, before: Decimal, after: Decimal): boolean {
  // If a line at 189.00 goes from one unit to two, the worth goes from 189.00 to 378.00. The save
  // then needs `confirmed` to be exactly true and `value` to be 378, so a confirmation of some
  // other amount doesn't count.
  const { confirmed, value } = objectValue(amounts) ?? {};
  return after.eq(before) || (confirmed === true && fieldAmount(value).eq(after));
}

/** Zoho can't change receipts. A corrected receipt is deleted and recorded again with a new number. */
function savedReceipt(
  documents: Documents,
  document: JSONObject,
  sent: JSONObject,
  receipt: JSONObject,
  place: number,
): JSONObject {
  // The number is left out of the comparison below: what is sent is compared by id, date, notes
  // and lines.
  const { number, ...before } = receiptRow(receipt);
  const after = objectArray(sent.receipts)?.find(({ id }) => id === before.id);
  // A receipt that isn't sent, or is sent unchanged, keeps its id and number.
  if (!after || stringifyJSON(after) === stringifyJSON(before)) return receipt;
  // Takes in the receipts of all sales returns, including the one being replaced, which is still
  // stored at this point. The new number is therefore higher than its own.
  const others = documents.all("salesReturns").flatMap(receiptsOf);
  // Receipts corrected in the same save all see the same highest number, so `place` keeps them
  // apart: after RR-00007, places 0 and 1 give RR-00008 and RR-00009. A number without digits at
  // its end counts as 0, because `exec` gives null.
  const serial =
    1 + place + Math.max(...others.map(({ receive_number }) => Number(/\d+$/.exec(fieldText(receive_number)))));
  // A line set to zero was not received and is left out of the new receipt.
  const received = (objectArray(after.lines) ?? []).filter(({ quantity }) => !fieldAmount(quantity).isZero());
  return {
    receive_id: String(1 + place + Math.max(...others.map(({ receive_id }) => Number(receive_id)))),
    receive_number: `RR-${String(serial).padStart(5, "0")}`,
    date: after.date,
    notes: after.notes,
    line_items: received.map(({ lineId, quantity }) => ({
      ...linesOf(document).find(({ line_item_id }) => fieldText(line_item_id) === lineId),
      quantity,
    })),
  };
}

/** `version` changes with every change of the sales return. */
function returnRow(zoho: ZohoRecords, document: JSONObject): JSONObject {
  const blocked = whyBlocked(zoho, document);
  return {
    kind: "salesReturn",
    id: document.salesreturn_id,
    number: document.salesreturn_number,
    date: document.date,
    reason: document.notes ?? document.reason ?? "",
    status: document.salesreturn_status,
    customerName: document.customer_name,
    version: createHash("sha256").update(stringifyJSON(document)).digest("hex").slice(0, 16),
    editable: blocked === null,
    blocked,
    receiptsAllowed: true,
    lines: linesOf(document).map(line => ({
      lineId: line.line_item_id,
      itemId: line.item_id,
      sku: line.sku,
      name: line.name,
      rate: rateOf(zoho, document, line),
      quantity: line.quantity,
      notReceived: line.non_receive_quantity ?? 0,
    })),
    receipts: receiptsOf(document).map(receiptRow),
  };
}

/**
 * The credit note is checked first, so a closed return that has one is explained by its credit
 * note. Any status but closed and declined leaves the return editable.
 */
function whyBlocked(zoho: ZohoRecords, { salesreturn_id, salesreturn_status }: JSONObject): string | null {
  const isCredited = zoho
    .of(Documents)
    .all("creditNotes")
    .some(note => note.salesreturn_id === salesreturn_id);
  if (isCredited) return "This sales return has a credit note, so it can't be changed any more.";
  const isOver = salesreturn_status === "closed" || salesreturn_status === "declined";
  return isOver ? `This sales return is ${salesreturn_status}, so it can't be changed any more.` : null;
}

function receiptRow({ receive_id, receive_number, date, notes, line_items }: JSONObject): JSONObject {
  // `savedReceipt` compares this shape with what the client sends back, so a field added here must
  // come back, too, or unchanged receipts look corrected.
  const lines = (objectArray(line_items) ?? []).map(line => ({ lineId: line.line_item_id, quantity: line.quantity }));
  return { id: receive_id, number: receive_number, date, notes: notes ?? "", lines };
}

function worthOf(zoho: ZohoRecords, document: JSONObject): Decimal {
  // Units that weren't received count as well: quantity 1 and `non_receive_quantity` 1 at 20.00
  // are worth 40.00.
  const amounts = linesOf(document).map(line =>
    fieldAmount(line.quantity)
      .plus(fieldAmount(line.non_receive_quantity))
      .times(rateOf(zoho, document, line)),
  );
  // Each line is rounded before adding. Three lines of 3.333 make 3.33 each and 9.99 together,
  // where rounding only the sum would make 10.00.
  return Decimal.sum(amounts.map(amount => amount.rounded(2, "plain")));
}

/** Sales returns may have no rates. Returned items then have the rate of their sale. */
function rateOf(zoho: ZohoRecords, { salesorder_id }: JSONObject, { sku, rate }: JSONObject): Decimal {
  const order = zoho.of(Documents).find("salesOrders", fieldText(salesorder_id));
  // The line's own rate wins, even if it is 0. Otherwise the first entry with the same SKU counts,
  // and the order's lines stand before the general items, so the price of the sale goes before the
  // list price.
  return fieldAmount(rate ?? [...linesOf(order ?? {}), ...zoho.items].find(line => line.sku === sku)?.rate);
}

function linesOf({ line_items }: JSONObject): readonly JSONObject[] {
  return objectArray(line_items) ?? [];
}

function receiptsOf({ salesreturnreceives }: JSONObject): readonly JSONObject[] {
  return objectArray(salesreturnreceives) ?? [];
}
