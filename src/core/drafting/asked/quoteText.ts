/*
 * Turns a quote and its pending draft into a few lines of plain text: customer, line rows, charges
 * and the further steps of the draft. `rowsOf` merges the draft's changes into the quote's lines,
 * whereas the draft's charges get a line of their own beside the current ones. Labels, areas and
 * reasons pass through `lineText`, so that none of them can start a new row. Nothing here changes
 * the quote or the draft.
 */
import { lineLabel, type QuoteLine } from "../../quote/quoteLine";
import type { QuoteUndoState } from "../../quote/quoteUndoState";
import { feeAmount } from "../../quotePicture/quoteSheet";
import type { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { groupedBy } from "../../values/lists";
import { joinPresent, trim } from "../../values/text";
import type { DraftChange, DraftContext, DraftProposal } from "../draft";
import { lineText } from "./messageText";

/**
 * Begins with a space because it is appended directly to a row.
 */
const SHARED_SKU = " (one of several lines with this SKU; change it on the quote)";

type Money = (amount: Decimal) => string;

/**
 * Describes the quote to the AI, including the draft under review. Leaves out the customer's name and the catalog
 * prices.
 */
export function quoteText({ quote, currencyCode }: DraftContext, pending: DraftProposal | null): string {
  // An empty currency code falls back to USD as well as a missing one.
  const money: Money = amount => Format.price(amount, currencyCode || "USD");
  const { lines } = quote.draft;
  const rows = rowsOf(lines, pending, money);
  const charges = Object.entries(pending?.pricing ?? {}).map(([name, value]) => `${name} ${value}`);
  // Parts that don't apply are empty strings, which `joinPresent` leaves out, so they make no
  // blank lines.
  return joinPresent(
    [
      `Customer: ${customerText(quote)}${draftedName(pending)}`,
      rows.length > 0 ? ["Lines:", ...rows].join("\n") : "Lines: none",
      pending?.startOver ? `The draft replaces the quote's lines: ${lines.map(counted).join(", ")}` : "",
      `Charges: ${chargesText(quote, money)}`,
      charges.length > 0 ? `Draft charges: ${charges.join(", ")}` : "",
      pending?.followUps.length ? `Draft then: ${pending.followUps.join(", ")}` : "",
    ],
    "\n",
  );
}

/** SKUs on more than one line. The AI can't change these lines, because it names a line only by its SKU. */
function doubledSKUs(lines: readonly Pick<QuoteLine, "sku">[]): ReadonlySet<string> {
  const bySKU = groupedBy(lines, ({ sku }) => sku);
  // Lines without a SKU would all fall under the empty key, so that key is skipped.
  return new Set([...bySKU.keys()].filter(sku => sku !== "" && (bySKU.get(sku)?.length ?? 0) > 1));
}

/** The quote's lines with the draft's changes applied, followed by the lines that the draft adds. */
function rowsOf(lines: readonly QuoteLine[], pending: DraftProposal | null, money: Money): readonly string[] {
  const doubled = doubledSKUs(lines);
  const ids = new Set(lines.map(line => line.sourceItemID));
  // A line ID found on the quote decides alone. Without one, the SKU decides, unless several lines
  // share it: a W30 change with no ID matches neither of two W30 lines and is shown as an added
  // line.
  const isOf = ({ sku, lineID }: DraftChange, line: QuoteLine) =>
    lineID !== null && ids.has(lineID) ? lineID === line.sourceItemID : sku === line.sku && !doubled.has(sku);
  const changes = pending?.changes.filter(change => change.included) ?? [];
  const kept = lines.flatMap(line => {
    const change = changes.find(each => isOf(each, line));
    if (change) return draftedRow(change, money);
    // Looks at all changes, even those not included. When the draft starts over, a line whose
    // change isn't included therefore stays as it is, and a line that no change refers to is
    // dropped.
    const isReplaced = pending?.startOver && !pending.changes.some(each => isOf(each, line));
    return isReplaced ? [] : [`${counted(line)}${doubled.has(line.sku) ? SHARED_SKU : ""}`];
  });
  // Uses the same match as above, so a change shown in place of a line isn't listed again as an
  // addition.
  const added = changes.filter(change => !lines.some(line => isOf(change, line)));
  return [...kept, ...added.flatMap(change => draftedRow(change, money))];
}

/**
 * Describes a line that the draft adds or changes, as text for the AI. Returns an empty list if the draft removes the
 * line.
 */
function draftedRow({ sku, name, after, price, area, reason }: DraftChange, money: Money): readonly string[] {
  // `after` is the new quantity, not a difference, so zero means that the line goes.
  if (after.isZero()) return [];
  const details = joinPresent(["draft", price ? `${money(price)} each` : "", lineText(area)], ", ");
  // The reason follows a colon after the other details, as in "(draft, $1,150.00 each, Drawers: By
  // the range)".
  return [`${counted({ sku, name, quantity: after })} (${joinPresent([details, lineText(reason)], ": ")})`];
}

function counted({ sku, name, quantity }: Pick<QuoteLine, "sku" | "name" | "quantity">): string {
  return `${lineText(lineLabel({ sku, name }))} × ${Format.quantity(quantity)}`;
}

function customerText({ newCustomer, sheet, draft }: QuoteUndoState): string {
  if (newCustomer) return "new customer being set up";
  // Tells only whether there is a name, never the name itself. A prospect name of spaces counts as
  // none.
  return trim(sheet.prospectName) !== "" || draft.customer ? "named" : "none yet";
}

function draftedName(pending: DraftProposal | null): string {
  const name = pending?.details.customerName;
  // Undefined means that the draft leaves the customer alone, while an empty name takes the
  // customer off.
  if (name === undefined) return "";
  return name === "" ? " (draft takes it off)" : " (draft names one)";
}

function chargesText({ draft, sheet }: QuoteUndoState, money: Money): string {
  const { discount, shippingCharge } = draft;
  // The fee is typed text: "$80" gives 80, and text without an amount, such as "ask", is shown as
  // no fee.
  const fee = feeAmount(sheet.assemblyFeeText);
  const off = discount?.kind === "percentage" ? `${discount.value}%` : discount && money(discount.value);
  return [
    off ? `discount ${off}` : "no discount",
    taxText({ draft, sheet }),
    shippingCharge.isZero() ? "no delivery fee" : `delivery ${money(shippingCharge)}`,
    !fee || fee.isZero() ? "no assembly fee" : `assembly ${money(fee)}`,
  ].join(", ");
}

function taxText({ draft, sheet }: Pick<QuoteUndoState, "draft" | "sheet">): string {
  // Comes before the exemption, so a quote that has both a tax and an exemption is shown as taxed.
  if (sheet.customTax || draft.tax) return "sales tax";
  return draft.taxExemption ? "tax exempt" : "no sales tax";
}
