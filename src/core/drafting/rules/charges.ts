import { Decimal } from "../../values/decimal";
import { DRAFT_TAXES, type DraftPricing, type DraftTax } from "../draft";
import type { AnswerPricing } from "../draftAnswer";
import { phrases } from "../said/phrases";
import { ASKED } from "../said/requests";
import type { AmountField } from "./amounts";

export type ChargeName = "discount" | "tax" | "delivery" | "assemblyFee";
type Key = keyof DraftPricing;

interface Charge {
  readonly label: string;
  readonly keys: readonly Key[];
  /** Finds it in a clause that talks about it. */
  readonly pattern: RegExp;
}

/** What was said, as charges are held to it. */
export interface ChargeTests {
  grounded(value: Decimal, field: AmountField): boolean;
  another(value: Decimal, field: AmountField): boolean;
  asked(pattern: RegExp): boolean;
}

const FEE = "(fee|fees|charge|charges|cost|costs|price|prices)";
const ASSEMBLY_FEE = phrases(`assembl* ${FEE}`, `${FEE} [for|of] [the] assembl*`);

/** The charges that a draft can take back. */
export const CHARGES: Readonly<Record<ChargeName, Charge>> = {
  discount: {
    label: "discount",
    keys: ["noDiscount", "discountPercent", "discountAmount"],
    pattern: phrases("discount*|off|percent*"),
  },
  tax: { label: "tax", keys: ["tax", "taxRate"], pattern: phrases("tax*") },
  delivery: { label: "delivery fee", keys: ["deliveryFee"], pattern: phrases("deliver*|shipping|freight") },
  assemblyFee: { label: "assembly fee", keys: ["assemblyFee"], pattern: ASSEMBLY_FEE },
};

/** Talk of assembling the cabinets, not of the fee for it. */
export const ASSEMBLY_MODE = phrases(
  "assembled|un( |-|)assembled|rta|ready( |-)to( |-)assemble|flat( |-|)pack*",
  `(?<!${FEE} (for |of )?(the )?)assembly(?! ${FEE})`,
);

/** An amount of the answer: what it is called, and what it was said for. */
interface Amount {
  readonly key: Exclude<Key, "noDiscount" | "tax">;
  readonly charge: ChargeName;
  readonly field: AmountField;
  readonly what: string;
}

const PERCENT_OFF: Amount = { key: "discountPercent", charge: "discount", field: "discount", what: "a discount" };
const AMOUNT_OFF: Amount = { ...PERCENT_OFF, key: "discountAmount" };
const TAX_RATE: Amount = { key: "taxRate", charge: "tax", field: "tax", what: "a tax rate" };
const DELIVERY: Amount = { key: "deliveryFee", charge: "delivery", field: "delivery", what: "a delivery fee" };
const ASSEMBLY: Amount = { key: "assemblyFee", charge: "assemblyFee", field: "assembly", what: "an assembly fee" };

const TAX_CHOICES: Readonly<Record<DraftTax, string>> = {
  none: "removing the tax",
  exempt: "making it tax exempt",
  default: "adding sales tax",
};

/**
 * The charges of an answer that were said or asked for. A charge of the draft under review that has to give way goes on
 * `stale`.
 */
export function pricingArgs(
  pricing: AnswerPricing,
  said: ChargeTests,
  earlier: DraftPricing,
  stale: Key[],
  problems: string[],
): DraftPricing {
  const check = new ChargeCheck(said, earlier, stale, problems);
  const result: DraftPricing = {
    ...check.discount(pricing),
    ...check.tax(pricing),
    ...check.fee(pricing.delivery, DELIVERY),
    ...check.fee(pricing.assembly, ASSEMBLY),
  };
  const isSet = (charge: ChargeName) => CHARGES[charge].keys.some(key => key in result);
  problems.push(...check.replaced.filter(({ charge }) => !isSet(charge)).map(({ note }) => note));
  return result;
}

class ChargeCheck {
  /** Worth a word only where nothing has taken the charge's place. */
  readonly replaced: { readonly charge: ChargeName; readonly note: string }[] = [];

  constructor(
    private readonly said: ChargeTests,
    private readonly earlier: DraftPricing,
    private readonly stale: Key[],
    private readonly problems: string[],
  ) {}

  discount({ discountPercent, discountAmount, removeDiscount }: AnswerPricing): DraftPricing {
    const { earlier, said } = this;
    const percent = withinHundred(this.kept(unlessZero(discountPercent, removeDiscount), PERCENT_OFF));
    const amount = fromZero(this.kept(unlessZero(discountAmount, removeDiscount), AMOUNT_OFF));
    if (removeDiscount) {
      const isAsked = said.asked(ASKED.noDiscount) || said.asked(ASKED.fullPrice);
      // "Drop the 10 percent, make it 5": what was said in its place stands.
      const hasNew = [percent, amount].some(value => value && said.grounded(value, "discount"));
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
    const { earlier, said } = this;
    const rate = withinHundred(this.kept(unlessZero(taxPercent, tax === "none" || tax === "exempt"), TAX_RATE));
    const isReplaced = tax !== null && tax === earlier.tax && !said.asked(ASKED[tax]) && this.asksForOtherTax(tax);
    const isWanted = tax !== null && !isReplaced && (tax === earlier.tax || this.asksForTax(tax));
    if (tax && isReplaced) {
      this.stale.push("tax");
      this.replaced.push({ charge: "tax", note: `Left out ${TAX_CHOICES[tax]}: another tax choice was asked for.` });
    }
    if (rate && !(isWanted && earlier.taxRate?.eq(rate))) return { taxRate: rate };
    if (tax && !isWanted && !isReplaced) this.problems.push(`Left out ${TAX_CHOICES[tax]}: it wasn't asked for.`);
    return tax && isWanted ? { tax } : {};
  }

  fee(value: Decimal | null, amount: Amount): DraftPricing {
    const fee = fromZero(this.kept(value, amount));
    return fee ? { [amount.key]: fee } : {};
  }

  /** Null for an amount that wasn't said, unless the draft under review has it and no other was said since. */
  private kept(value: Decimal | null, { key, charge, field, what }: Amount): Decimal | null {
    if (!value || this.said.grounded(value, field)) return value;
    if (!this.earlier[key]?.eq(value)) {
      this.problems.push(`Left out ${what} of ${value}: it wasn't said.`);
      return null;
    }
    if (!this.said.another(value, field)) return value;
    this.stale.push(key);
    this.replaced.push({ charge, note: `Left out ${what} of ${value}: another one was said.` });
    return null;
  }

  private asksForTax(choice: DraftTax): boolean {
    // "Non-taxable" has "taxable" in it.
    return this.said.asked(ASKED[choice]) && !(choice === "default" && this.asksForOtherTax(choice));
  }

  private asksForOtherTax(choice: DraftTax): boolean {
    return DRAFT_TAXES.some(other => other !== choice && this.said.asked(ASKED[other]));
  }
}

/** A zero beside the choice to have none says nothing more. */
function unlessZero(value: Decimal | null, isNone: boolean): Decimal | null {
  return isNone && value?.isZero() ? null : value;
}

function fromZero(value: Decimal | null): Decimal | null {
  return value?.isNegative() ? null : value;
}

function withinHundred(value: Decimal | null): Decimal | null {
  return value?.gt(Decimal.hundred) ? null : fromZero(value);
}

export function withoutKeys(pricing: DraftPricing, keys: readonly Key[]): DraftPricing {
  return Object.fromEntries(Object.entries(pricing).filter(([key]) => !keys.includes(key as Key)));
}

export function withoutPricing(pricing: DraftPricing, takenBack: readonly ChargeName[]): DraftPricing {
  return withoutKeys(
    pricing,
    takenBack.flatMap(name => CHARGES[name].keys),
  );
}

/** A discount or tax that was set later takes the place of whichever kind there was. */
export function mergePricing(earlier: DraftPricing, later: DraftPricing): DraftPricing {
  const replaced = (["discount", "tax"] as const).filter(name => CHARGES[name].keys.some(key => key in later));
  return { ...withoutPricing(earlier, replaced), ...later };
}
