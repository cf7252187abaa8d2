import type { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { joinPresent, sameIgnoringCase, trim } from "../values/text";
import { Draft, discountText, type QuoteDraft } from "./quoteDraft";
import { lineTotal, type QuoteLine } from "./quoteLine";

// A customer reads these texts, and they come back as quotes: their words, signs and blank rows are a format.

const NO_SKU = " (no SKU)";
const AFTER_SKU = " — ";
const NOT_PROVIDED = "Not provided";
const LINE_BREAK = /[\n\v\f\r\u0085\u2028\u2029]/;

type AmountWriter = (value: Decimal | null) => string;

/** With every field. An empty currency code leaves the amounts bare. */
export function plainText(draft: QuoteDraft, currencyCode: string): string {
  const amount: AmountWriter = value => money(value, currencyCode);
  return joinSections(
    headingRows(draft, currencyCode),
    ["Items:", ...itemRows(draft, (line, place) => `${place + 1}. ${plainItem(line, amount)}`)],
    totalRows(draft, amount, draft.shippingCharge),
  );
}

/** Without units, missing prices and a shipping charge of zero. */
export function simpleText(draft: QuoteDraft, currencyCode: string): string {
  const amount: AmountWriter = value => simpleMoney(value, currencyCode);
  return joinSections(
    headingRows(draft, currencyCode),
    itemRows(draft, line => simpleItem(line, amount)),
    totalRows(draft, amount, draft.shippingCharge.isZero() ? null : draft.shippingCharge),
  );
}

function joinSections(...sections: readonly (readonly string[])[]): string {
  return sections.map(rows => joinPresent(rows, "\n")).join("\n\n");
}

function headingRows(draft: QuoteDraft, currencyCode: string): readonly string[] {
  const { customer, location, priceList } = draft;
  return [
    joinPresent(["Quote", oneRow(customer?.name ?? "")], " for "),
    // The amounts name the currency, but a quote that isn't priced yet may have none.
    labelled("Currency", Draft.subtotal(draft) ? null : currencyCode),
    labelled("Location", location && oneRow(location.name)),
    labelled("Price list", priceList && oneRow(priceList.name)),
  ];
}

function itemRows({ lines }: QuoteDraft, item: (line: QuoteLine, place: number) => string): readonly string[] {
  if (lines.length === 0) return ["None"];
  return lines.flatMap((line, place) => [item(line, place), ...indentedDescription(line.description)]);
}

function totalRows(draft: QuoteDraft, amount: AmountWriter, shipping: Decimal | null): readonly string[] {
  return [
    labelled("Subtotal", amount(Draft.subtotal(draft))),
    labelled("Discount", draft.discount && discountText(draft.discount)),
    taxText(draft, amount),
    labelled("Shipping", shipping && amount(shipping)),
    labelled("Total", amount(Draft.total(draft))),
  ];
}

/** Empty without a value. */
function labelled(label: string, value: string | null): string {
  return value ? `${label}: ${value}` : "";
}

function plainItem(line: QuoteLine, amount: AmountWriter): string {
  const count = joinPresent([line.quantity.toString(), unitText(oneRow(line.unit))], " ");
  return `${quoteTextIdentity(line)}: ${count} × ${amount(line.rate)} = ${amount(lineTotal(line))}`;
}

function simpleItem(line: QuoteLine, amount: AmountWriter): string {
  const price = line.rate ? ` @ ${amount(line.rate)} = ${amount(lineTotal(line))}` : "";
  return `${line.quantity} × ${simpleIdentity(line)}${price}`;
}

function quoteTextIdentity(line: QuoteLine): string {
  const sku = oneRow(line.sku);
  const name = oneRow(line.name) || sku;
  if (sku === "") return `${name.includes(AFTER_SKU) || name.startsWith('"') ? quoted(name) : name}${NO_SKU}`;
  return sku === name && !name.includes(AFTER_SKU) && !name.endsWith(NO_SKU) ? sku : `${sku}${AFTER_SKU}${name}`;
}

function simpleIdentity(line: QuoteLine): string {
  const identity = quoteTextIdentity(line);
  return /^"| [@=]( |$)/.test(identity) ? quoted(identity) : identity;
}

function unitText(unit: string): string {
  return /"|: | [×=]( |$)/.test(unit) ? quoted(unit) : unit;
}

function indentedDescription(description: string): readonly string[] {
  return description === "" ? [] : description.split(/\r\n?|\n/).map(row => `   ${row}`);
}

/** Empty for a quote with neither a tax nor an exemption. */
function taxText(draft: QuoteDraft, amount: AmountWriter): string {
  const { tax, taxExemption } = draft;
  if (taxExemption) return `Tax: Exempt (${oneRow(taxExemption.code)})`;
  if (!tax) return "";
  const rate = tax.percentage ? `${tax.percentage}%` : "rate not provided";
  return `Tax (${oneRow(tax.name)}, ${rate}): ${amount(Draft.estimatedTax(draft))}`;
}

function money(value: Decimal | null, currencyCode: string): string {
  return value ? joinPresent([currencyCode, Format.amountText(value)], " ") : NOT_PROVIDED;
}

/** Not `Format.price`: that rounds a rate, and has signs for other currencies that can't be read back. */
function simpleMoney(value: Decimal | null, currencyCode: string): string {
  if (!value) return NOT_PROVIDED;
  const grouped = Format.amountText(value).replace(/\B(?=(\d{3})+\.)/g, ",");
  return sameIgnoringCase(currencyCode, "USD") ? `$${grouped}` : joinPresent([currencyCode, grouped], " ");
}

function quoted(text: string): string {
  return `"${text.replaceAll('"', '""')}"`;
}

/** A no-break space is read back as a plain one, so it must be plain before it is decided what needs quotes. */
function oneRow(text: string): string {
  return joinPresent(text.replaceAll("\u00a0", " ").split(LINE_BREAK).map(trim), " ");
}
