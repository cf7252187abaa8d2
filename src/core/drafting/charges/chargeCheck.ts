import { Decimal } from "../../values/decimal";
import type { AnswerPricing } from "../answer/draftAnswer";
import { DRAFT_TAXES, type DraftPricing, type DraftTax } from "../draft";
import { ASKED } from "../words/requests";
import type { AmountField, AmountUnit } from "./amounts";
import type { ChargeTests, QuoteCharges } from "./charges";

/** Charge whose amount in an AI answer is checked against the user's words. `what` is its name in messages. */
interface Kind {
  readonly key: Exclude<keyof DraftPricing, "noDiscount" | "tax">;
  readonly field: AmountField;
  readonly unit: AmountUnit;
  readonly what: string;
}

const PERCENT_OFF: Kind = { key: "discountPercent", field: "discount", unit: "percent", what: "a discount" };
const AMOUNT_OFF: Kind = { key: "discountAmount", field: "discount", unit: "money", what: "a discount" };
const TAX_RATE: Kind = { key: "taxRate", field: "tax", unit: "percent", what: "a tax rate" };
const DELIVERY: Kind = { key: "deliveryFee", field: "delivery", unit: "money", what: "a delivery fee" };
const ASSEMBLY: Kind = { key: "assemblyFee", field: "assembly", unit: "money", what: "an assembly fee" };

const TAX_CHOICES: Readonly<Record<DraftTax, string>> = {
  none: "removing the tax",
  exempt: "making it tax exempt",
  default: "adding sales tax",
};

/** Keeps only those charges of an AI answer that the user asked for. */
export class ChargeCheck {
  /**
   * Charges of the previous draft that the user wants to replace. `note` is shown only if the AI's answer lacks the new
   * value.
   */
  readonly replaced: { readonly key: keyof DraftPricing; readonly note: string }[] = [];

  constructor(
    private readonly said: ChargeTests,
    private readonly earlier: DraftPricing,
    private readonly quote: QuoteCharges,
    private readonly stale: (keyof DraftPricing)[],
    private readonly problems: string[],
  ) {}

  discount({ discountPercent, discountAmount, removeDiscount }: AnswerPricing): DraftPricing {
    const { earlier } = this;
    const percent = withinHundred(this.kept(unlessZero(discountPercent, removeDiscount), PERCENT_OFF));
    const amount = fromZero(this.kept(unlessZero(discountAmount, removeDiscount), AMOUNT_OFF));
    if (removeDiscount) {
      const isAsked = this.asksForNoDiscount();
      // "Drop the 10 percent, make it 5" sets a new discount instead of removing it.
      const hasNew = [percent, amount].some(value => value && this.said.grounded(value, "discount"));
      const isStill = earlier.noDiscount === true && !percent && !amount;
      if ((isAsked && !hasNew) || isStill) return { noDiscount: true };
      if (!isAsked && !earlier.noDiscount) {
        this.problems.push("Left out removing the discount: it wasn't asked for.");
      }
    }
    const isOldPercent = percent !== null && earlier.discountPercent?.eq(percent) === true;
    const isNewAmount = amount !== null && earlier.discountAmount?.eq(amount) !== true;
    if (percent && !(isOldPercent && isNewAmount)) return { discountPercent: percent };
    return amount ? { discountAmount: amount } : {};
  }

  tax({ tax, taxPercent }: AnswerPricing): DraftPricing {
    const { earlier } = this;
    const choice = tax ?? (taxPercent?.isZero() ? "none" : null);
    const rate = withinHundred(this.kept(unlessZero(taxPercent, true), TAX_RATE));
    const isEarlier = choice !== null && choice === earlier.tax;
    const isReplaced = isEarlier && !this.asksForTax(choice) && this.asksForOtherTax(choice);
    const isWanted = choice !== null && !isReplaced && (isEarlier || this.wantsTax(choice));
    if (choice && isReplaced) {
      this.stale.push("tax");
      this.replaced.push({ key: "tax", note: `Left out ${TAX_CHOICES[choice]}: another tax choice was asked for.` });
    }
    if (rate && !(isWanted && earlier.taxRate?.eq(rate))) return { taxRate: rate };
    if (choice && !isWanted && !isReplaced) this.problems.push(`Left out ${TAX_CHOICES[choice]}: it wasn't asked for.`);
    return choice && isWanted ? { tax: choice } : {};
  }

  fees({ delivery, assembly }: AnswerPricing): DraftPricing {
    const isPickedUp = delivery?.isZero() && this.said.asked(ASKED.pickup);
    const deliveryFee = isPickedUp ? delivery : fromZero(this.kept(delivery, DELIVERY));
    const assemblyFee = fromZero(this.kept(assembly, ASSEMBLY));
    return { ...(deliveryFee && { deliveryFee }), ...(assemblyFee && { assemblyFee }) };
  }

  /**
   * Returns an amount from the AI, or null if the user didn't ask for it. Amounts that the quote or the previous draft
   * had may stay.
   */
  private kept(value: Decimal | null, kind: Kind): Decimal | null {
    const { key, field, unit, what } = kind;
    const current = {
      before: this.earlier[key] ?? this.quote[key] ?? null,
      unit: field === "discount" ? (discountUnit(this.earlier) ?? discountUnit(this.quote)) : null,
      quantity: this.quote.cabinets ?? null,
    };
    // An amount that the quote already has needs no check.
    if (!value || this.quote[key]?.eq(value) || this.said.grounded(value, field, unit, current)) return value;
    if (value.isZero() && this.said.takesOff(field)) return value;
    if (!this.earlier[key]?.eq(value)) {
      this.problems.push(`Left out ${what} of ${value}: it wasn't said.`);
      return null;
    }
    if (!this.said.another(value, field)) return value;
    this.stale.push(key);
    this.replaced.push({ key, note: `Left out ${what} of ${value}: another one was said.` });
    return null;
  }

  private asksForNoDiscount(): boolean {
    const { asked, grounded, takesOff } = this.said;
    const isAsked = asked(ASKED.noDiscount) || asked(ASKED.fullPrice);
    return isAsked || grounded(Decimal.zero, "discount") || takesOff("discount");
  }

  private wantsTax(choice: DraftTax): boolean {
    // "Non-taxable" contains "taxable", and "tax on this one is 7.55 percent" doesn't ask for the usual tax.
    const isOther = this.asksForOtherTax(choice) || this.said.another(Decimal.zero, "tax");
    return this.asksForTax(choice) && !(choice === "default" && isOther);
  }

  private asksForTax(choice: DraftTax): boolean {
    const { asked, grounded, wants } = this.said;
    // "Don't forget the tax" contains a "no", but asks for tax.
    const isWanted = wants("tax");
    if (choice === "none") return grounded(Decimal.zero, "tax") || (!isWanted && asked(ASKED.none));
    // "They're a church, no tax" gives the reason for an exemption.
    if (choice === "exempt" && asked(ASKED.none) && asked(ASKED.untaxed)) return true;
    return asked(ASKED[choice]) || (choice === "default" && isWanted);
  }

  private asksForOtherTax(choice: DraftTax): boolean {
    return DRAFT_TAXES.some(other => other !== choice && this.asksForTax(other));
  }
}

function discountUnit({ discountPercent, discountAmount }: DraftPricing): AmountUnit | null {
  return discountPercent ? "percent" : discountAmount ? "money" : null;
}

/** Turns a zero into null if the charge is removed anyway. Returns any other amount unchanged. */
function unlessZero(value: Decimal | null, isNone: boolean): Decimal | null {
  return isNone && value?.isZero() ? null : value;
}

function fromZero(value: Decimal | null): Decimal | null {
  return value?.isNegative() ? null : value;
}

function withinHundred(value: Decimal | null): Decimal | null {
  return value?.gt(Decimal.hundred) ? null : fromZero(value);
}
