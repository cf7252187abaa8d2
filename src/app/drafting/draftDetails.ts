import type { DraftPricing, DraftProposal } from "../../core/drafting/draft";
import type { Decimal } from "../../core/values/decimal";

/** Formats an amount in the quote's currency. */
export type Money = (amount: Decimal | null) => string;

const TAXES = { none: "No sales tax", exempt: "Tax exempt", default: "Sales tax" };
const ASSEMBLIES = { assembled: "Assembled", unassembled: "Unassembled (RTA)" };

/** Short texts about a draft's customer, charges and next steps, such as "Tax exempt". Lines aren't included. */
export function draftDetails(proposal: DraftProposal, money: Money): readonly string[] {
  const { details, zohoCustomer, assembly, pricing, followUps } = proposal;
  const { customerName, phone, project } = details;
  return [
    customerName && `For ${customerName}`,
    zohoCustomer && `Zoho customer ${zohoCustomer}`,
    phone && `Phone ${phone}`,
    project && `Project ${project}`,
    customerName === "" && "No name",
    phone === "" && "No phone number",
    project === "" && "No project",
    assembly && ASSEMBLIES[assembly],
    ...charges(pricing, money),
    ...followUps.map(followUp => `Then: ${followUp}`),
  ].flatMap(text => text || []);
}

function charges(pricing: DraftPricing, money: Money) {
  const { noDiscount, discountPercent, discountAmount, tax, taxRate, deliveryFee, assemblyFee } = pricing;
  return [
    noDiscount && "No discount",
    discountPercent && `${discountPercent}% off`,
    discountAmount && `${money(discountAmount)} off`,
    tax && TAXES[tax],
    taxRate && `Tax ${taxRate}%`,
    deliveryFee && (deliveryFee.isZero() ? "No delivery fee" : `Delivery ${money(deliveryFee)}`),
    assemblyFee && (assemblyFee.isZero() ? "No assembly fee" : `Assembly ${money(assemblyFee)}`),
  ];
}
