/*
 * Turns a tool call's JSON arguments into a quote draft and returns its totals as data and as
 * text. The lines are resolved against the catalog first, then the charges are read, and both go
 * into one draft. The totals and quoteText all come from that draft, so they can't follow
 * different rules. Arguments that can't be used end the call with a ToolError.
 */
import { SALES_TAX, unresolvedCustomer, unresolvedTax } from "../quote/books/booksRecords";
import { Draft, makeDraft, type QuoteDiscount, type QuoteDraft } from "../quote/quoteDraft";
import { lineTotal } from "../quote/quoteLine";
import { plainText } from "../quote/quoteText";
import { Decimal } from "../values/decimal";
import type { JSONObject } from "../values/json";
import { prefixFittingUTF16, trim } from "../values/text";
import { type QuotedLine, quotedLines } from "./quotedLines";
import { type QuotingCatalog, ToolResult } from "./quotingCatalog";
import { ToolArgument, ToolError } from "./toolArguments";

/**
 * Counted in UTF-16 units, as prefixFittingUTF16 cuts the name. A longer name is shortened, not
 * refused.
 */
const LONGEST_NAME = 200;

/**
 * Calculates a quote's totals by the same rules as the quote composer. The user can paste the resulting `quoteText`
 * into the "Import" sheet.
 */
export function estimateTool(given: JSONObject, catalog: QuotingCatalog) {
  const lines = quotedLines(given.lines, catalog.items);
  const draft = draftOf(lines, given, catalog.currencyCode);
  // A missing amount means that the discount doesn't fit the subtotal. This has to be settled
  // before the result is built. A discount of zero is still a Decimal object, so it passes.
  const discount = Draft.discountAmount(draft);
  if (!discount) throw new ToolError("The discount is more than the cabinets' subtotal.");
  return {
    catalog: ToolResult.catalog(catalog),
    currency: catalog.currencyCode,
    lines: lines.map(estimatedLine),
    subtotal: ToolResult.money(Draft.subtotal(draft)),
    discount: ToolResult.money(discount),
    tax: ToolResult.money(Draft.estimatedTax(draft)),
    taxPercent: draft.tax?.percentage ?? null,
    delivery: ToolResult.money(draft.shippingCharge),
    total: ToolResult.money(Draft.total(draft)),
    quoteText: plainText(draft, catalog.currencyCode),
  };
}

function draftOf(lines: readonly QuotedLine[], given: JSONObject, currencyCode: string): QuoteDraft {
  const discount = discountOf(given);
  const taxPercent = ToolArgument.number(given.taxPercent, "taxPercent", { least: 0, most: 100 });
  const delivery = ToolArgument.number(given.delivery, "delivery", { least: 0 });
  const customerName = trim(ToolArgument.text(given, "customerName") ?? "");
  // Charges that weren't given stay distinct from zero where it matters: without taxPercent the
  // draft has no tax and the result says null, while a taxPercent of 0 makes a tax of 0%. Delivery
  // falls back to zero.
  return makeDraft({
    lines: lines.map(({ line }) => line),
    customer: customerName
      ? unresolvedCustomer(prefixFittingUTF16(customerName, LONGEST_NAME), currencyCode || null)
      : null,
    tax: taxPercent && unresolvedTax(SALES_TAX, taxPercent),
    discount,
    shippingCharge: delivery ?? Decimal.zero,
  });
}

function discountOf({ discountPercent, discountAmount }: JSONObject): QuoteDiscount | null {
  const percentage = ToolArgument.number(discountPercent, "discountPercent", { least: 0, most: 100 });
  const amount = ToolArgument.number(discountAmount, "discountAmount", { least: 0 });
  // Both values are Decimal objects or null, so a given 0 counts as present: discountPercent 0
  // with discountAmount 5 is refused too.
  if (percentage && amount) throw new ToolError("Use discountPercent or discountAmount, not both.");
  if (percentage) return { kind: "percentage", value: percentage };
  return amount && { kind: "amount", value: amount };
}

function estimatedLine({ line, isStated }: QuotedLine) {
  // The rate is passed on as it is and the total is calculated from the line, so a unit price of
  // 100.005 can stand beside a total of 150.02.
  const { sku, name, quantity, rate } = line;
  return {
    sku,
    name,
    quantity,
    unitPrice: ToolResult.money(rate),
    lineTotal: ToolResult.money(lineTotal(line)),
    price: isStated ? "stated" : "catalog",
  };
}
