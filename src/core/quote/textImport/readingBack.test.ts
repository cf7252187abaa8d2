/*
 * Writes random quotes in each of the three text formats and requires that `parseQuoteText`
 * returns the same values. `Dice` builds names, units and descriptions from the formats' own
 * separators, so that a reader that splits at the wrong place is found out. All choices come from
 * one `Chance`, so their order matters: an added or moved draw changes the quotes that later draws
 * produce for a seed.
 */
import { expect, test } from "vitest";
import { Chance } from "../../../testing/badDay/chance";
import { discount, exemption, line, location, priceList, quoteCustomer, tax } from "../../../testing/records/quotes";
import { dec } from "../../values/decimal";
import { makeDraft, type QuoteDraft } from "../quoteDraft";
import type { QuoteLine } from "../quoteLine";
import { legacyText, plainText, simpleText } from "../quoteText";
import { parseQuoteText } from "./parseQuoteText";

/**
 * Includes separators with and without their spaces, because joined pieces can form a new
 * separator across their border.
 */
const SIGNS = [" — ", ": ", " @ ", " = ", " × ", '"', '""', ' "', '" ', "—", ":", "@", "=", "×", ", ", "): ", " | "];
const WORDS = ["Base", "é", "2", "1. ", "5%", "$5.00", "USD 5", "None", "Total: 5", "Not provided", " (no SKU) x"];
const LEGACY_SIGNS = [" | Qty 1", " | Rate 1", " | Line total 1"];
/**
 * Rows that are blank, indented or look like another part of the quote. Inside a description, they
 * must remain description.
 */
const ROWS = ["", " ", "  Maple", "\tOak", "Items:", "Total: 5", "Discount: 5", "2 × B24", "2. B24: 1 × 5"];
const LEGACY_ROWS = ["2. B24 | Qty 1 | Rate 5 | Line total 5", "   3. B24 | Qty 1", " 4. Ask | Rate it"];
const NUMBERS = ["1", "2.5", "0.001", "189.999", "1234567.5"];

/** Random quotes whose names and texts contain the separators of the text formats. A seed always gives the same quote. */
class Dice {
  constructor(private readonly chance: Chance) {}

  draft(): QuoteDraft {
    return makeDraft({
      lines: this.some(0, 4, () => this.line()),
      customer: this.oneOf(null, quoteCustomer({ name: this.name() })),
      location: this.oneOf(null, location({ name: this.name() })),
      priceList: this.oneOf(null, priceList({ name: this.name() })),
      tax: this.oneOf(null, tax({ name: this.name(), percentage: this.oneOf(null, dec("0"), dec("6.625")) })),
      taxExemption: this.oneOf(null, null, exemption({ code: this.name() })),
      discount: this.oneOf(null, discount("12.5%"), discount("40")),
      shippingCharge: dec(this.oneOf("0", ...NUMBERS)),
    });
  }

  /**
   * The arguments are evaluated before one is chosen, so a name is drawn even where the result is
   * null.
   */
  oneOf<Value>(...values: readonly Value[]): Value {
    return this.chance.one(values);
  }

  private line(): QuoteLine {
    const sku = this.oneOf("", "B30_WS", 'W3/4"-X');
    const rows = this.some(0, 3, () => this.oneOf(this.name(), ...ROWS, ...LEGACY_ROWS));
    return line({
      sku,
      name: this.oneOf(this.name(), this.name(), sku || "Filler"),
      unit: this.oneOf("", "pcs", this.text([...SIGNS, ...WORDS])),
      description: this.oneOf("", [...rows, this.oneOf(this.name(), ...LEGACY_ROWS)].join("\n")),
      quantity: dec(this.oneOf(...NUMBERS)),
      rate: this.oneOf(null, dec("0"), ...NUMBERS.map(dec)),
    });
  }

  private name(): string {
    return this.text([...SIGNS, ...SIGNS, ...WORDS, ...LEGACY_SIGNS]);
  }

  /**
   * Each piece has a character other than a space, so the result isn't empty even after trimming.
   */
  private text(pieces: readonly string[]): string {
    return this.some(1, 7, () => this.oneOf(...pieces))
      .join("")
      .trim();
  }

  private some<Value>(fewest: number, most: number, make: () => Value): Value[] {
    // Both ends are included: `some(0, 3, …)` chooses from 0, 1, 2 and 3.
    const counts = Array.from({ length: most - fewest + 1 }, (_, more) => fewest + more);
    return Array.from({ length: this.oneOf(...counts) }, make);
  }
}

test.each([
  { form: "Copy text", write: plainText, hasUnits: true },
  { form: "Copy simple", write: simpleText, hasUnits: false },
  { form: "the legacy form", write: legacyText, hasUnits: true },
])("$form reads back equal, whatever signs its names have", ({ write, hasUnits }) => {
  for (let seed = 1; seed <= 500; seed += 1) {
    const dice = new Dice(new Chance(seed));
    const [draft, currencyCode] = [dice.draft(), dice.oneOf("USD", "CAD", "")];
    const text = write(draft, currencyCode);
    const read = parseQuoteText(text);
    // IDs are made while reading, so the expected lines borrow them from the result.
    const ids = read.lines.map(each => each.sourceItemID);
    expect(read, text).toEqual({
      lines: draft.lines.map((each, place) => ({
        ...each,
        sourceItemID: ids[place],
        booksItemID: null,
        unit: hasUnits ? each.unit : "",
      })),
      linesWithoutUnits: hasUnits ? [] : ids,
      customerName: draft.customer?.name ?? null,
      currencyCode: currencyCode || null,
      locationName: draft.location?.name ?? null,
      taxName: draft.tax?.name ?? null,
      taxPercentage: draft.tax?.percentage ?? null,
      taxExemptionCode: draft.taxExemption?.code ?? null,
      shippingCharge: draft.shippingCharge,
      discount: draft.discount,
    });
  }
});
