import type { NewCustomer } from "../newCustomers/newCustomer";
import type { QuoteSheet } from "../quotePicture/quoteSheet";
import type { Decimal } from "../values/decimal";
import { deepEqual } from "../values/equal";
import { Format } from "../values/format";
import type { QuoteDraft } from "./quoteDraft";
import { lineLabel, type QuoteLine } from "./quoteLine";
import type { QuoteUndoState } from "./quoteUndoState";

type Lines = readonly QuoteLine[];

export const CANCELLED_CUSTOMER = "Cancelled the new customer";

/** Title for an undo step that has none, derived from the changes. */
export function describeEdit(before: QuoteUndoState, after: QuoteUndoState): string {
  if (!deepEqual(before.draft, after.draft)) return describeQuoteEdit(before.draft, after.draft);
  if (!before.newCustomer !== !after.newCustomer) {
    return after.newCustomer ? "Started a new customer" : CANCELLED_CUSTOMER;
  }
  if (!deepEqual(before.sheet, after.sheet)) return describeSheet(before.sheet, after.sheet);
  if (before.discountText !== after.discountText) return "Changed the discount";
  if (before.shippingText !== after.shippingText) return "Changed shipping";
  if (before.shippingDestination !== after.shippingDestination) return "Edited the delivery address";
  return deepEqual(before.newCustomer, after.newCustomer) ? "Edited the quote" : "Edited the new customer";
}

/**
 * New quantity and rate of an edited line, such as " to 3 at $90.00". Empty if neither has changed, or if several lines
 * have.
 */
export function newFigures(before: QuoteDraft, after: QuoteDraft, price: (rate: Decimal) => string): string {
  const { added, removed, changed } = compareLines(before.lines, after.lines);
  const [line] = changed;
  if (!line || changed.length + added.length + removed.length > 1) return "";
  const [{ quantity, rate }, now] = line;
  const newRate = now.rate && !deepEqual(rate, now.rate) ? price(now.rate) : null;
  if (quantity.eq(now.quantity)) return newRate ? ` to ${newRate}` : "";
  return ` to ${Format.quantity(now.quantity)}${newRate ? ` at ${newRate}` : ""}`;
}

/**
 * Key of an edit. Successive edits with the same key merge into one undo step. Null for reordered lines, which never
 * merge.
 */
export function mergeKey(title: string, before: QuoteUndoState, after: QuoteUndoState): string | null {
  const [were, are] = [before.draft.lines, after.draft.lines];
  if (deepEqual(were, are)) return `${title}:${changedFields(before.newCustomer, after.newCustomer).join(",")}`;
  const { added, removed, changed } = compareLines(were, are);
  const ids = [...added, ...removed, ...changed.map(([line]) => line)].map(line => line.sourceItemID);
  return ids.length === 0 ? null : `${title}:${ids.sort().join(",")}`;
}

function describeQuoteEdit(before: QuoteDraft, after: QuoteDraft): string {
  const differs = (field: keyof QuoteDraft) => !deepEqual(before[field], after[field]);
  const { customer, discount, priceList } = after;
  if (differs("lines")) return describeLines(before.lines, after.lines);
  if (before.customer?.id !== customer?.id) {
    return customer ? `Chose ${customer.name || customer.company}` : "Removed the customer";
  }
  if (before.discount?.kind !== discount?.kind) return discount ? "Chose a discount" : "Removed the discount";
  if (differs("discount")) return "Changed the discount";
  if (differs("priceList")) return priceList ? `Chose ${priceList.name}` : "Removed the price list";
  if (differs("shippingCharge")) return "Changed shipping";
  if (differs("tax") || differs("taxExemption")) return "Changed the tax";
  if (differs("location")) return "Changed the location";
  return differs("crmDealID") ? "Changed the deal" : "Edited the quote";
}

/**
 * Names of the changed form fields. Edits of different fields have the same title, but must not merge into one undo
 * step.
 */
function changedFields(before: NewCustomer | null, after: NewCustomer | null): readonly string[] {
  if (!before || !after) return [];
  const names = Object.keys(after.form) as (keyof NewCustomer["form"])[];
  return names.filter(name => before.form[name] !== after.form[name]);
}

function describeSheet(before: QuoteSheet, after: QuoteSheet): string {
  if (before.prospectName !== after.prospectName) return "Edited who it's for";
  if (before.phone !== after.phone) return "Edited the phone";
  if (before.project !== after.project) return "Edited the project";
  if (before.number !== after.number) return "Edited the quote number";
  return before.assemblyFeeText === after.assemblyFeeText ? "Changed the picture tax" : "Edited the assembly fee";
}

function describeLines(before: Lines, after: Lines): string {
  const { added, removed, changed } = compareLines(before, after);
  if (after.length === 0) return "Removed every line";
  if (added.length > 0) return removed.length > 0 ? "Changed the lines" : `Added ${labelOrCount(added, "items")}`;
  if (removed.length > 0) return `Removed ${labelOrCount(removed, "lines")}`;
  const [first] = changed;
  if (!first) return "Reordered the lines";
  return changed.length > 1 ? `Changed ${changed.length} lines` : describeLine(...first);
}

function describeLine(before: QuoteLine, after: QuoteLine): string {
  const label = lineLabel(after);
  if (!before.quantity.eq(after.quantity)) return `Changed ${label} quantity`;
  return deepEqual(before.rate, after.rate) ? `Edited ${label}` : `Changed ${label} rate`;
}

function labelOrCount([first, ...others]: Lines, plural: string): string {
  return first && others.length === 0 ? lineLabel(first) : `${others.length + 1} ${plural}`;
}

function compareLines(before: Lines, after: Lines) {
  const unmatched = new Map(before.map(line => [line.sourceItemID, line]));
  const added: QuoteLine[] = [];
  const changed: (readonly [before: QuoteLine, after: QuoteLine])[] = [];
  for (const line of after) {
    const was = unmatched.get(line.sourceItemID);
    unmatched.delete(line.sourceItemID);
    if (!was) added.push(line);
    else if (!deepEqual(was, line)) changed.push([was, line]);
  }
  return { added, removed: [...unmatched.values()], changed };
}
