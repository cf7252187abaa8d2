import type { DraftDetails, DraftPricing, DraftTax } from "../../core/drafting/draft";
import { spokenPhone, titleCase } from "../../core/drafting/words/spokenForms";
import { isActive } from "../../core/quote/books/booksRecords";
import { MA_SALES_TAX } from "../../core/quotePicture/quoteSheet";
import type { Decimal } from "../../core/values/decimal";
import { Format } from "../../core/values/format";
import { theOnly, withID } from "../../core/values/lists";
import { trim } from "../../core/values/text";
import type { QuoteModel } from "../quote/quoteModel";

/** Messages to the user. `said` tells which charges of the quote were changed, and `problems` which couldn't be changed. */
export interface AppliedPricing {
  readonly said: readonly string[];
  readonly problems: readonly string[];
}

const DETAILS = [
  ["customerName", "prospectName", "name"],
  ["phone", "phone", "phone number"],
  ["project", "project", "project"],
] as const;

/** Sets the customer's name, phone number and project on the quote. Returns messages about the changes. */
export function applyDraftDetails(quote: QuoteModel, details: DraftDetails): readonly string[] {
  const cleared = DETAILS.filter(([key]) => details[key] === "");
  const name = titleCase(trim(details.customerName ?? ""));
  const phone = trim(details.phone ?? "") && spokenPhone(details.phone ?? "");
  const typedProject = trim(details.project ?? "");
  const project = typedProject.charAt(0).toUpperCase() + typedProject.slice(1);
  const changes = {
    ...Object.fromEntries(cleared.map(([, field]) => [field, ""])),
    ...(name && { prospectName: name }),
    ...(phone && { phone }),
    ...(project && { project }),
  };
  if (Object.keys(changes).length > 0) quote.picture.updateSheet(changes);
  const { newCustomer } = quote;
  if ("phone" in changes && newCustomer.current && !newCustomer.isStarted) newCustomer.form.update({ phone });
  const words = cleared.map(([, , word]) => word).join(" and ");
  return [
    ...(words ? [`Took the ${words} off the quote.`] : []),
    ...(name ? [`For ${name}.`] : []),
    ...(phone ? [`Phone ${phone}.`] : []),
    ...(project ? [`Project ${project}.`] : []),
  ];
}

/** Copies a draft's charges to the quote. `problems` in the result tells which ones the quote rejected. */
export function applyDraftPricing(quote: QuoteModel, pricing: DraftPricing): AppliedPricing {
  const said: string[] = [];
  const problems: string[] = [];
  const { noDiscount, discountPercent, discountAmount, taxRate, deliveryFee, assemblyFee, tax } = pricing;
  const outcomes = [
    noDiscount || discountPercent || discountAmount ? setDiscount(quote, pricing) : null,
    taxRate ? { said: setTaxRate(quote, taxRate) } : null,
    deliveryFee ? setDelivery(quote, deliveryFee) : null,
    assemblyFee ? { said: setAssemblyFee(quote, assemblyFee) } : null,
    tax ? setTax(quote, tax) : null,
  ];
  for (const outcome of outcomes) {
    if (outcome && "problem" in outcome) problems.push(outcome.problem);
    else if (outcome) said.push(outcome.said);
  }
  return { said, problems };
}

type Outcome = { readonly said: string } | { readonly problem: string };

function setDiscount(quote: QuoteModel, { discountPercent, discountAmount }: DraftPricing): Outcome {
  const { charges, state: before, edits } = quote;
  const value = discountPercent ?? discountAmount;
  charges.setDiscountKind(discountPercent ? "percentage" : discountAmount ? "amount" : "none");
  if (!value) return { said: "No discount." };
  charges.setDiscountText(value.toString());
  const { discountError } = quote.state;
  if (discountError) {
    const { discountText, discountError: earlierError } = before;
    const draft = { ...quote.draft, discount: before.draft.discount };
    edits.edit({ draft, discountText, discountError: earlierError });
    return { problem: discountError };
  }
  return { said: discountPercent ? `${Format.quantity(value)}% off.` : `${quote.price(value)} off.` };
}

/**
 * Sets the quote's tax rate. If Books doesn't have exactly one tax with this rate, the tax is shown on the quote's
 * picture but not sent to Zoho.
 */
function setTaxRate({ choices, tax, picture, state }: QuoteModel, rate: Decimal): string {
  const { taxes } = choices.current;
  const booksTax = theOnly(taxes.filter(isActive).filter(({ percentage }) => percentage?.eq(rate)));
  if (booksTax) {
    tax.selectTax(booksTax.id);
    return `${booksTax.name} at ${Format.quantity(rate)}%.`;
  }
  const percentageText = rate.toString();
  const { customTax } = state.sheet;
  const ownName = customTax && customTax.name !== MA_SALES_TAX.name ? customTax.name : "Sales tax";
  const name = percentageText === MA_SALES_TAX.percentageText ? MA_SALES_TAX.name : ownName;
  picture.usePictureTax();
  picture.updatePictureTax({ name, percentageText });
  return `${name} at ${Format.quantity(rate)}%${taxes.length > 0 ? " on the picture only" : ""}.`;
}

function setDelivery(quote: QuoteModel, fee: Decimal): Outcome {
  quote.shipping.setShippingText(fee.isZero() ? "" : fee.toString());
  quote.shipping.finishEditingShipping();
  const { shippingError } = quote.state;
  if (shippingError) return { problem: shippingError };
  return { said: fee.isZero() ? "No delivery fee." : `Delivery ${quote.price(fee)}.` };
}

function setAssemblyFee(quote: QuoteModel, fee: Decimal): string {
  quote.picture.updateSheet({ assemblyFeeText: fee.isZero() ? "" : fee.toString() });
  return fee.isZero() ? "No assembly fee." : `Assembly ${quote.price(fee)}.`;
}

function setTax(quote: QuoteModel, choice: DraftTax): Outcome {
  if (choice === "exempt") return setExemption(quote);
  if (choice === "none") {
    quote.tax.setTaxMode("none");
    return { said: "No sales tax." };
  }
  if (quote.choices.current.taxes.length === 0) {
    quote.picture.usePictureTax();
    quote.picture.updatePictureTax(MA_SALES_TAX);
    return { said: `${MA_SALES_TAX.name} at ${MA_SALES_TAX.percentageText}%.` };
  }
  quote.tax.setTaxMode("tax");
  const { tax } = quote.draft;
  if (!tax) return { said: "Sales tax." };
  return { said: tax.percentage ? `${tax.name} at ${Format.quantity(tax.percentage)}%.` : `${tax.name}.` };
}

function setExemption({ choices, draft: { customer }, tax }: QuoteModel): Outcome {
  const { taxes, taxExemptions } = choices.current;
  if (taxExemptions.length === 0) {
    return {
      problem:
        taxes.length > 0
          ? "There are no Zoho Books tax exemptions to choose, so the tax wasn't changed."
          : "Tax exemptions come from Zoho Books, so the tax wasn't changed.",
    };
  }
  const exemption = theOnly(taxExemptions) ?? withID(taxExemptions, customer?.taxExemptionID);
  if (!exemption) {
    return {
      problem: `Choose which of the ${taxExemptions.length} Zoho Books tax exemptions applies under Discount, tax & shipping; the tax wasn't changed.`,
    };
  }
  tax.selectTaxExemption(exemption.id);
  return { said: `Tax exempt, ${exemption.code}.` };
}
