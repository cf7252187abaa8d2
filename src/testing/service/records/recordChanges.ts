/*
 * Works out what a save changes in a document and returns it as fields with Zoho's names, without
 * writing to the document. Missing or unknown fields, untrimmed texts and values that aren't
 * numbers throw, so the caller gets either a complete set of changes or an exception. Lines come
 * first, then the totals that follow from them, then the status, because the later steps read the
 * results of the earlier ones. Where the figures stay equal, stored amounts are kept instead of
 * calculated again.
 */
import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { percentOf } from "../../../core/quote/quoteDraft";
import { ADDRESS_KEYS } from "../../../core/records/addressFields";
import { isRecordDate } from "../../../core/records/recordDate";
import { type EditedKind, RecordKind } from "../../../core/records/recordKind";
import { Decimal } from "../../../core/values/decimal";
import { deepEqual } from "../../../core/values/equal";
import { Format } from "../../../core/values/format";
import { JSONNumber, type JSONObject, JSONValue, objectArray, objectValue } from "../../../core/values/json";
import { trim } from "../../../core/values/text";
import { fieldText } from "../../../core/zoho/fields";
import type { ZohoRecords } from "../zoho/zoho";
import { isActive } from "../zoho/zohoAnswers";
import { Books } from "../zoho/zohoBooks";
import { Documents } from "../zoho/zohoDocuments";
import { SECOND_DATES } from "./recordRow";

/**
 * The message is meant for the client: the payment route, for example, sends it with a 400 and
 * lets other errors pass.
 */
export class Invalid extends Error {}

/** Salespeople who can be chosen: all who had sold a quote when the list was first read. */
export class Salespeople {
  active: readonly JSONObject[];

  constructor(zoho: ZohoRecords) {
    const sold = zoho.of(Documents).all("quotes");
    // Keyed by ID, so somebody with many quotes comes once, under the name on the last of them.
    // The empty ID stands for quotes without a salesperson and is deleted next.
    const names = new Map(sold.map(quote => [fieldText(quote.salesperson_id), fieldText(quote.salesperson_name)]));
    names.delete("");
    const email = (name: string) => `${name.split(" ")[0]?.toLowerCase()}@quorvel.example`;
    this.active = Array.from(names, ([id, name]) => ({ id, name, email: email(name) }));
  }
}

/** Changes that a save makes in the document. Missing fields stay unchanged, and unknown fields are refused. */
export function changesOf(zoho: ZohoRecords, kind: EditedKind, document: JSONObject, body: JSONObject): JSONObject {
  // The ID and version just have to be present. Nothing below compares them with the document.
  members(body, ["organizationId", "id", "version", "record"]);
  const texts = ["reference", "notes", "terms", "dueDate", "date"];
  const amountsOwed = RecordKind.isMoney(kind) ? ["amounts"] : [];
  const others = ["billing", "shipping", "salespersonId", "charges", ...amountsOwed];
  const record = members(body.record, ["lines"], [...texts, ...others]);
  const { reference, notes, terms, date, dueDate, billing, shipping } = record;
  const secondDate = SECOND_DATES[kind];
  // Kinds without a second date still have to send an empty `dueDate`, because a missing one is
  // refused here, too.
  if (!secondDate && dueDate !== "") throw new Invalid("There is no due date.");
  const line_items = lines(zoho.of(Books), kind, document, record.lines);
  const charged = record.charges === undefined ? {} : charges(kind, document, record.charges);
  const changes = {
    ...changedTexts(document, { reference_number: reference, notes, terms, date }),
    ...(secondDate && changedTexts(document, { [secondDate]: dueDate })),
    ...(billing !== undefined && { billing_address: address(document.billing_address, billing) }),
    ...(shipping !== undefined && { shipping_address: address(document.shipping_address, shipping) }),
    ...(record.salespersonId !== undefined && salesperson(zoho, kind, record.salespersonId)),
    ...charged,
    line_items,
  };
  // Texts alone don't touch the totals, so they need no confirmation. A new line description makes
  // the lines differ, so such a save goes on to the calculation below.
  if (Object.keys(charged).length === 0 && deepEqual(line_items, document.line_items)) {
    return { ...changes, ...newStatus(kind, { ...document, ...changes }) };
  }
  const amounts = amountsOf(document, { ...document, ...changes });
  if (RecordKind.isMoney(kind)) checkConfirmation(document, amounts, record.amounts);
  const saved = { ...changes, ...amounts, ...(RecordKind.isMoney(kind) && { balance: amounts.total }) };
  // Merges the changes in first, so that a date moved in this same save decides the status.
  return { ...saved, ...newStatus(kind, { ...document, ...saved }) };
}

/** A sent document becomes late on the day after its due or expiry date, and counts as sent again if that date is moved. */
function newStatus(kind: EditedKind, document: JSONObject): JSONObject {
  const late = { quote: "expired", invoice: "overdue" }[String(kind)];
  const status = fieldText(document.status);
  // Other kinds, and statuses such as "draft" or "paid", are left alone.
  if (!late || (status !== "sent" && status !== late)) return {};
  const date = fieldText(document[SECOND_DATES[kind] ?? ""]);
  const today = new Date().toLocaleDateString("sv"); // as YYYY-MM-DD
  // Both dates are year-first texts, so they sort by time. A sent invoice due on the 10th stays
  // sent that day and is overdue on the 11th. Without a valid date, a document isn't late.
  const now = isRecordDate(date) && date < today ? late : "sent";
  return now === status ? {} : { status: now };
}

function salesperson(zoho: ZohoRecords, kind: EditedKind, id: unknown): JSONObject {
  const person = zoho.of(Salespeople).active.find(each => each.id === id);
  // A known person is refused as well if this kind of record has no salesperson to edit. The name
  // comes from the list, so the request brings just the ID.
  if (!person || !RecordKind.editsSalesperson(kind)) throw new Invalid("That salesperson can't be chosen.");
  return { salesperson_id: person.id, salesperson_name: person.name };
}

/** Texts that differ from before, by their names in Zoho. Missing texts stay unchanged. */
function changedTexts(before: JSONObject, sent: JSONObject): JSONObject {
  const changes = Object.entries(sent).filter(([, value]) => value !== undefined);
  // Each sent value passes through `text`, so an untrimmed one throws even where nothing else has
  // changed.
  return Object.fromEntries(changes.filter(([name, value]) => text(value) !== fieldText(before[name])));
}

function changedAmounts(before: JSONObject, sent: JSONObject): JSONObject {
  // Unlike `changedTexts`, this doesn't skip undefined: `amount` throws on it, so callers have to
  // make sure that the values were sent.
  const changes = Object.entries(sent).map(([name, value]) => [name, amount(value)] as const);
  // Compares numbers and not their spelling, so 5 and 5.00 are equal. A field that was missing
  // before counts as changed.
  return Object.fromEntries(changes.filter(([name, value]) => !JSONValue.number(before[name])?.eq(value)));
}

function charges(kind: EditedKind, document: JSONObject, wanted: unknown): JSONObject {
  if (!RecordKind.hasCharges(kind)) throw new Invalid("There are no charges.");
  const given = members(wanted, ["shipping", "adjustment"], ["discount", "adjustmentDescription"]);
  const { discount, shipping, adjustment, adjustmentDescription } = given;
  // With these defaults, sending 0 to a document without the fields changes nothing. Otherwise it
  // would set off a new calculation of the totals.
  const before = { shipping_charge: 0, adjustment: 0, ...document };
  return {
    ...(discount !== undefined && discountFields(document, discount)),
    ...changedAmounts(before, { shipping_charge: shipping, adjustment }),
    ...changedTexts(document, { adjustment_description: adjustmentDescription }),
  };
}

function discountFields({ discount: before }: JSONObject, wanted: unknown): JSONObject {
  // Null removes the discount and is treated as a value of 0.
  const { value, percent } = wanted === null ? { value: null, percent: false } : members(wanted, ["value", "percent"]);
  const [off, unit] = [value === null ? Decimal.zero : amount(value), percent === true ? "%" : ""];
  const [offBefore, unitBefore] = [
    fieldAmount(fieldText(before).replace("%", "")),
    fieldText(before).replace(/[^%]/g, ""),
  ];
  // Zero is the same with or without a percent sign. Going from 10 to 10% is a change, though the
  // number stays.
  if (off.eq(offBefore) && (unit === unitBefore || off.isZero())) return {};
  return { discount: off.isZero() ? "" : `${off}${unit}`, discount_type: "entity_level" };
}

/** Two lines may share an ID, so lines with the same ID are matched in order. */
function lines(books: Books, kind: EditedKind, document: JSONObject, wanted: unknown): readonly JSONObject[] {
  const before = objectArray(document.line_items) ?? [];
  // A copy from which matched lines are taken, so that the second of two lines with the same ID
  // finds the second old line.
  const left = [...before];
  // With 7 as the highest old ID, a new line at place 2, counted from 0, gets 7 + 1 + 2 = 10. The
  // gaps do no harm, as known lines keep their own ID.
  const newest = Math.max(0, ...before.map(({ line_item_id }) => Number(line_item_id)));
  const after = objectArray(wanted)?.map((line, place) => {
    const known = left.findIndex(({ line_item_id }) => fieldText(line_item_id) === line.lineId);
    if (line.lineId !== undefined && known < 0) throw new Invalid("The record has no such line.");
    const [old] = known < 0 ? [] : left.splice(known, 1);
    const changed = line.category === undefined ? itemLine(books, kind, document, old, line) : section(old, line);
    // The order matters: the old line overrides the new ID, and the changes override the old line.
    return { line_item_id: String(newest + 1 + place), ...old, ...changed };
  });
  // Refuses an empty list as well as a value that isn't a list. Old lines that weren't sent are
  // absent from the result, which is how a line is deleted.
  if (!after?.length) throw new Invalid("A record needs lines.");
  return after;
}

function section(old: JSONObject | undefined, line: JSONObject): JSONObject {
  const { category, name, description } = members(line, ["category"], ["name", "description", "lineId"]);
  if (category !== "header" && category !== "subtotal") throw new Invalid("There is no such section.");
  // A new section carries zeros, so it adds nothing to the subtotal.
  const before = old ?? { quantity: 0, rate: 0, item_total: 0 };
  return { ...before, line_item_category: category, ...changedTexts(before, { name, description }) };
}

/** Keeps the line's amounts from Books, unless its quantity or rate changes. */
function itemLine(
  books: Books,
  kind: EditedKind,
  document: JSONObject,
  old: JSONObject | undefined,
  line: JSONObject,
): JSONObject {
  const ownItem = RecordKind.linesHaveItems(kind) ? ["itemId", "sku"] : [];
  const wanted = members(line, ["quantity", "rate"], ["lineId", "description", ...ownItem]);
  const [quantity, rate] = [amount(wanted.quantity), amount(wanted.rate)];
  // An old line without a quantity counts as one piece. A new line is compared with nothing, so
  // both figures count as changed and its amounts are worked out.
  const figures = changedAmounts(old ? { quantity: 1, ...old } : {}, { quantity: wanted.quantity, rate: wanted.rate });
  const isUnchanged = Object.keys(figures).length === 0;
  // Where lines have no items, the quantity has to be exactly 1. Unchanged figures skip the check,
  // so an old line with unusual amounts can still get a new description.
  const isSound = ownItem.length > 0 ? quantity.gt(Decimal.zero) : quantity.eq(Decimal.one);
  if (!isUnchanged && (!isSound || rate.isNegative())) throw new Invalid("A line has an impossible amount.");
  // Sending the old item's ID again is accepted for any kind that has items, and changes nothing.
  const isOther = wanted.itemId !== undefined && wanted.itemId !== fieldText(old?.item_id);
  if (isOther && RecordKind.isMoney(kind)) throw new Invalid("A line has another item.");
  const tax = old ? {} : taxOf(document);
  // Later entries win, so an item chosen by its ID replaces one found by its SKU. Old lines get no
  // tax here and keep their own.
  return {
    ...tax,
    ...(wanted.sku !== undefined || (!old && ownItem.length > 0) ? itemOf(books, "sku", wanted.sku) : {}),
    ...(isOther && itemOf(books, "item_id", wanted.itemId)),
    ...changedTexts(old ?? {}, { description: wanted.description }),
    ...figures,
    ...(!isUnchanged && lineAmounts(document, { ...old, ...tax }, quantity.times(rate))),
  };
}

/** New lines get the tax of the first taxed line. */
function taxOf({ line_items }: JSONObject): JSONObject {
  // A tax of 0 percent counts as taxed, too. Just a missing percentage doesn't.
  const taxed = objectArray(line_items)?.find(({ tax_percentage }) => tax_percentage !== undefined);
  if (!taxed) return {};
  const { tax_id, tax_name, tax_percentage } = taxed;
  return { tax_id, tax_name, tax_percentage };
}

/** Subtracts the line's own discount, and the tax if rates include tax. */
function lineAmounts(document: JSONObject, line: JSONObject, gross: Decimal): JSONObject {
  const given = fieldText(line.discount);
  const value = fieldAmount(given.replace("%", ""));
  const off = given.endsWith("%") ? percentOf(gross, value) : value;
  const taxed = gross.minus(off);
  const tax = document.is_inclusive_tax === true ? fieldAmount(line.tax_percentage) : Decimal.zero;
  // 2 pieces at 55 make 110, and a discount of 10% leaves 99. If the rates include 10% tax, the
  // line's total is 99 * 100 / 110 = 90. Otherwise the tax is 0 here and 99 stays.
  const item_total = Format.roundedAmount(taxed.times(Decimal.hundred).dividedBy(Decimal.hundred.plus(tax)));
  return { item_total, ...(!off.isZero() && { discount_amount: off }) };
}

function itemOf(books: Books, name: "sku" | "item_id", value: unknown): JSONObject {
  const item = books.items.find(each => each[name] === value && isActive(each));
  if (!item) throw new Invalid(`Zoho Books has no active item with the ${name} ${value}.`);
  // The item's own rate isn't taken over, because the rate comes from the request.
  return { item_id: item.item_id, sku: item.sku, name: item.name, unit: item.unit };
}

/** Scales the tax with the taxed amount. */
function amountsOf(before: JSONObject, after: JSONObject): JSONObject {
  // The taxed amount is the subtotal, less the document's discount if that comes before tax.
  const [taxedBefore, taxed] = [before, after].map(document =>
    document.is_discount_before_tax === true ? subtotal(document).minus(discount(document)) : subtotal(document),
  ) as [Decimal, Decimal];
  const taxBefore = fieldAmount(before.tax_total);
  // A tax of 16 on 200 becomes 16 * 300 / 200 = 24 on 300. If nothing was taxed before, there is
  // no ratio to scale by, and the old tax stays.
  const tax = taxedBefore.isZero() ? taxBefore : Format.roundedAmount(taxBefore.times(taxed).dividedBy(taxedBefore));
  const added = Decimal.sum([tax, fieldAmount(after.shipping_charge), fieldAmount(after.adjustment)]);
  // The stored subtotal may differ from the sum of the lines. It is kept while that sum stays
  // equal, so reordering or rewording lines doesn't move it.
  const isSameSum = before.sub_total !== undefined && subtotal(before).eq(subtotal(after));
  const sum = isSameSum ? fieldAmount(before.sub_total) : subtotal(after);
  // A subtotal of 300, a discount of 30, tax of 24 and shipping of 10 make 300 - 30 + 34 = 304.
  return {
    sub_total: sum,
    discount_total: discount(after),
    tax_total: tax,
    total: sum.minus(discount(after)).plus(added),
  };
}

function subtotal({ line_items }: JSONObject): Decimal {
  return Decimal.sum((objectArray(line_items) ?? []).map(({ item_total }) => fieldAmount(item_total)));
}

function discount(document: JSONObject): Decimal {
  const given = fieldText(document.discount);
  const value = fieldAmount(given.replace("%", ""));
  // A percentage follows the lines as they change, while a plain amount stays the same.
  return given.endsWith("%") ? percentOf(subtotal(document), value) : value;
}

/**
 * Refuses changed amounts that the user hasn't confirmed. If the app could calculate the new subtotal, the user must
 * have seen that, too.
 */
function checkConfirmation(before: JSONObject, { sub_total, total }: JSONObject, sent: unknown): void {
  // An equal total needs no confirmation, but `amounts` that were sent are checked in any case.
  if (sent === undefined && fieldAmount(total).eq(fieldAmount(before.total))) return;
  const { confirmed, subtotal: seen } = members(sent, ["confirmed"], ["subtotal"]);
  // Whether the subtotal may be left out depends on the document before the change. One that is
  // sent has to be right either way.
  const isSeen = seen === undefined ? !isPlain(before) : amount(seen).eq(fieldAmount(sub_total));
  if (confirmed !== true || !isSeen) throw new Invalid("The amounts aren't confirmed.");
}

/** True if all amounts can be calculated from quantities, rates and totals. */
function isPlain(document: JSONObject): boolean {
  const lines = objectArray(document.line_items) ?? [];
  // 3 pieces at 19.99 need a line total of 59.97. A discount on the line, or tax within the rate,
  // breaks this.
  const isGross = ({ quantity = 1, rate, item_total }: JSONObject) =>
    Format.roundedAmount(fieldAmount(quantity).times(fieldAmount(rate))).eq(fieldAmount(item_total));
  // A missing `sub_total` is replaced by the sum of the lines and so passes.
  return lines.every(isGross) && subtotal(document).eq(fieldAmount(document.sub_total ?? subtotal(document)));
}

/** Returns the object if it has all `needed` fields, and no unknown fields. */
function members(value: unknown, needed: readonly string[], others: readonly string[] = []): JSONObject {
  // A value that isn't an object counts as an empty one. That fails if fields are needed, and
  // passes as "nothing sent" if none are, as for an address.
  const object = objectValue(value) ?? {};
  const names = Object.keys(object);
  if (needed.every(name => names.includes(name)) && names.every(name => [...needed, ...others].includes(name))) {
    return object;
  }
  throw new Invalid(`The request has ${names} in place of ${needed}.`);
}

function text(value: unknown): string {
  // Refuses spaces at the ends instead of trimming them, so the saved text is exactly the one that
  // was sent.
  if (typeof value === "string" && value === trim(value)) return value;
  throw new Invalid(`The request has ${value} in place of a trimmed text.`);
}

function amount(value: unknown): Decimal {
  // A text such as "5" is refused, and so is a missing value, so optional amounts have to be
  // tested for undefined first.
  if (value instanceof JSONNumber) return fieldAmount(value);
  throw new Invalid(`The request has ${value} in place of a number.`);
}

function address(before: unknown, value: unknown): JSONObject {
  const lines = objectValue(before) ?? {};
  // Returns the whole address: fields that weren't sent come along from the old one.
  return { ...lines, ...changedTexts(lines, members(value, [], ADDRESS_KEYS)) };
}
