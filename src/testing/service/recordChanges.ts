/*
 * Turns an edit sent by a client into the members that a save writes to a document. changesOf
 * checks the request's shape first, converts its parts with helpers that throw Invalid on bad
 * input, and then computes the totals from the old document with the changes laid over it. Nothing
 * is written here: the caller gets the changes only if no check has failed. Salespeople keeps the
 * list of people that an edit may choose from.
 */
import { fieldAmount } from "../../core/paymentLinks/paymentLink";
import { percentOf } from "../../core/quote/quoteDraft";
import { ADDRESS_KEYS } from "../../core/records/addressFields";
import { type EditedKind, RecordKind } from "../../core/records/recordKind";
import { Decimal } from "../../core/values/decimal";
import { Format } from "../../core/values/format";
import { JSONNumber, type JSONObject, objectArray, objectValue } from "../../core/values/json";
import { trim } from "../../core/values/text";
import { fieldText } from "../../core/zoho/fields";
import { SECOND_DATES } from "./recordRow";
import type { ZohoRecords } from "./zoho";
import { isActive } from "./zohoAnswers";
import { Books } from "./zohoBooks";
import { Documents } from "./zohoDocuments";

/** The service doesn't take what it was sent. */
export class Invalid extends Error {}

/** Those who can be chosen: whoever sold the quotes that there are when they are first asked for. */
export class Salespeople {
  active: readonly JSONObject[];

  constructor(zoho: ZohoRecords) {
    const sold = zoho.of(Documents).all("quotes");
    // The map has one entry per ID, so a person with several quotes is listed once, under the name
    // in the last of them. An empty ID is removed below, so that it can't be chosen.
    const names = new Map(sold.map(quote => [fieldText(quote.salesperson_id), fieldText(quote.salesperson_name)]));
    names.delete("");
    const email = (name: string) => `${name.split(" ")[0]?.toLowerCase()}@quorvel.example`;
    this.active = Array.from(names, ([id, name]) => ({ id, name, email: email(name) }));
  }
}

/** What a save changes in the document. Fails unless the request has all that it needs, and nothing else. */
export function changesOf(zoho: ZohoRecords, kind: EditedKind, document: JSONObject, body: JSONObject): JSONObject {
  members(body, ["organizationId", "id", "version", "record"]);
  const needed = ["reference", "notes", "terms", "dueDate", "billing", "shipping", "lines"];
  const amountsOwed = RecordKind.isMoney(kind) ? ["amounts"] : [];
  const record = members(body.record, needed, ["date", "salespersonId", "charges", ...amountsOwed]);
  const secondDate = SECOND_DATES[kind];
  // dueDate is required for every kind, so a kind without a second date has to send it empty.
  if (!secondDate && record.dueDate !== "") throw new Invalid("There is no due date.");
  const changes = {
    reference_number: text(record.reference),
    notes: text(record.notes),
    terms: text(record.terms),
    billing_address: address(record.billing),
    shipping_address: address(record.shipping),
    ...(secondDate && { [secondDate]: text(record.dueDate) }),
    ...(record.date !== undefined && { date: text(record.date) }),
    ...(record.salespersonId !== undefined && salesperson(zoho, kind, record.salespersonId)),
    ...(record.charges !== undefined && charges(kind, document, record.charges)),
    line_items: lines(zoho.of(Books), kind, document, record.lines),
  };
  // Charges that weren't sent still count here with their old values, because the changes are laid
  // over the whole document.
  const amounts = amountsOf(document, { ...document, ...changes });
  if (RecordKind.isMoney(kind)) checkConfirmation(document, amounts, record.amounts);
  return { ...changes, ...amounts, ...(RecordKind.isMoney(kind) && { balance: amounts.total }) };
}

function salesperson(zoho: ZohoRecords, kind: EditedKind, id: unknown): JSONObject {
  const person = zoho.of(Salespeople).active.find(each => each.id === id);
  if (!person || !RecordKind.editsSalesperson(kind)) throw new Invalid("That salesperson can't be chosen.");
  return { salesperson_id: person.id, salesperson_name: person.name };
}

function charges(kind: EditedKind, document: JSONObject, sent: unknown): JSONObject {
  if (!RecordKind.hasCharges(kind)) throw new Invalid("There are no charges.");
  const given = members(sent, ["discount", "shipping", "adjustment"], ["adjustmentDescription"]);
  const off = given.discount === null ? null : members(given.discount, ["value", "percent"]);
  const { adjustmentDescription = document.adjustment_description ?? "" } = given;
  // The percent sign is what discount() later goes by: a value of 10 is stored as "10%" for a
  // share of the subtotal, or as "10" for a fixed amount.
  return {
    discount: off ? `${amount(off.value)}${off.percent === true ? "%" : ""}` : "",
    discount_type: "entity_level",
    shipping_charge: amount(given.shipping),
    adjustment: amount(given.adjustment),
    adjustment_description: text(adjustmentDescription),
  };
}

function lines(books: Books, kind: EditedKind, document: JSONObject, sent: unknown): readonly JSONObject[] {
  const before = objectArray(document.line_items) ?? [];
  const newest = Math.max(0, ...before.map(({ line_item_id }) => Number(line_item_id)));
  const after = objectArray(sent)?.map((line, place) => {
    const old = before.find(({ line_item_id }) => line_item_id === line.lineId);
    if (line.lineId !== undefined && !old) throw new Invalid("The record has no such line.");
    const changed = line.category === undefined ? itemLine(books, kind, old, line) : section(line);
    // The old line is spread after the new ID and so keeps its own, along with the members that
    // the edit doesn't touch.
    return { line_item_id: String(newest + 1 + place), ...old, ...changed };
  });
  // Two sent lines with the same lineId end up with the same ID, which makes the set smaller than
  // the list.
  const ids = new Set(after?.map(({ line_item_id }) => line_item_id));
  if (!after?.length || ids.size < after.length) throw new Invalid("A record needs lines, and each of them once.");
  return after;
}

function section(line: JSONObject): JSONObject {
  const { category, name, description } = members(line, ["category", "name", "description"], ["lineId"]);
  if (category !== "header" && category !== "subtotal") throw new Invalid("There is no such section.");
  // Headers and subtotals add nothing to the document's subtotal, which is the sum of item_total
  // over all lines.
  const nothing = { quantity: 0, rate: 0, item_total: 0 };
  return { line_item_category: category, name: text(name), description: text(description), ...nothing };
}

/** What Books has for a line stays as long as its quantity and rate do. */
function itemLine(books: Books, kind: EditedKind, old: JSONObject | undefined, line: JSONObject): JSONObject {
  const ownItem = RecordKind.linesHaveItems(kind) ? ["itemId", "sku"] : [];
  const sent = members(line, ["description", "quantity", "rate"], ["lineId", ...ownItem]);
  const [quantity, rate] = [amount(sent.quantity), amount(sent.rate)];
  // A line with an item needs a quantity above zero; in kinds whose lines have no items it has to
  // be exactly 1.
  const isSound = ownItem.length > 0 ? quantity.gt(Decimal.zero) : quantity.eq(Decimal.one);
  if (!isSound || rate.isNegative()) throw new Invalid("A line has an impossible amount.");
  // An itemId only confirms the item that the line already has, so a new line can't send one.
  // Another item is chosen through the SKU.
  if (sent.itemId !== undefined && sent.itemId !== old?.item_id) throw new Invalid("A line has another item.");
  // The old total is kept when neither number changes, even if it isn't quantity times rate, so
  // editing only a description can't shift the line's total.
  const isUnchanged = quantity.eq(fieldAmount(old?.quantity ?? 1)) && rate.eq(fieldAmount(old?.rate));
  return {
    ...(sent.sku !== undefined || (!old && ownItem.length > 0) ? itemOf(books, sent.sku) : {}),
    description: text(sent.description),
    quantity,
    rate,
    item_total: old && isUnchanged ? old.item_total : Format.roundedAmount(quantity.times(rate)),
  };
}

function itemOf(books: Books, sku: unknown): JSONObject {
  const item = books.items.find(each => each.sku === sku && isActive(each));
  if (!item) throw new Invalid(`Zoho Books has no active item with the SKU ${sku}.`);
  return { item_id: item.item_id, sku: item.sku, name: item.name, unit: item.unit };
}

/** The tax keeps its share of what is taxed. */
function amountsOf(before: JSONObject, after: JSONObject): JSONObject {
  const [taxedBefore, taxed] = [before, after].map(document =>
    document.is_discount_before_tax === true ? subtotal(document).minus(discount(document)) : subtotal(document),
  ) as [Decimal, Decimal];
  const taxBefore = fieldAmount(before.tax_total);
  // A tax of 15 on 200 becomes 22.5 when 300 is taxed. If nothing was taxed before, there is no
  // share to go by and the divisor would be zero, so the old tax stays.
  const tax = taxedBefore.isZero() ? taxBefore : Format.roundedAmount(taxBefore.times(taxed).dividedBy(taxedBefore));
  const added = Decimal.sum([tax, fieldAmount(after.shipping_charge), fieldAmount(after.adjustment)]);
  return {
    sub_total: subtotal(after),
    discount_total: discount(after),
    tax_total: tax,
    total: subtotal(after).minus(discount(after)).plus(added),
  };
}

function subtotal({ line_items }: JSONObject): Decimal {
  return Decimal.sum((objectArray(line_items) ?? []).map(({ item_total }) => fieldAmount(item_total)));
}

function discount(document: JSONObject): Decimal {
  const given = fieldText(document.discount);
  const value = fieldAmount(given.replace("%", ""));
  return given.endsWith("%") ? percentOf(subtotal(document), value) : value;
}

/** Amounts that are owed change only after somebody has seen the new ones. */
function checkConfirmation(before: JSONObject, { sub_total, total }: JSONObject, sent: unknown): void {
  // Without amounts in the request, the save passes only if the total stays the same. Once they
  // are sent, they are checked even then.
  if (sent === undefined && fieldAmount(total).eq(fieldAmount(before.total))) return;
  const { confirmed, subtotal: seen } = members(sent, ["confirmed", "subtotal"]);
  // The figure to confirm is the subtotal, and it has to match the newly computed one, not the
  // old.
  if (confirmed !== true || !amount(seen).eq(fieldAmount(sub_total)))
    throw new Invalid("The amounts aren't confirmed.");
}

/** The object, which has to have the first names, may have the others, and has nothing else. */
function members(value: unknown, needed: readonly string[], others: readonly string[] = []): JSONObject {
  const object = objectValue(value) ?? {};
  const names = Object.keys(object);
  if (needed.every(name => names.includes(name)) && names.every(name => [...needed, ...others].includes(name))) {
    return object;
  }
  throw new Invalid(`The request has ${names} in place of ${needed}.`);
}

function text(value: unknown): string {
  // Surrounding spaces are refused and not removed, so what is saved is exactly what was sent.
  if (typeof value === "string" && value === trim(value)) return value;
  throw new Invalid(`The request has ${value} in place of a trimmed text.`);
}

function amount(value: unknown): Decimal {
  // Numbers have to arrive as JSONNumber; a string of digits or a plain number is refused.
  if (value instanceof JSONNumber) return fieldAmount(value);
  throw new Invalid(`The request has ${value} in place of a number.`);
}

function address(value: unknown): JSONObject {
  const lines = members(value, ADDRESS_KEYS);
  return Object.fromEntries(ADDRESS_KEYS.map(key => [key, text(lines[key])]));
}
