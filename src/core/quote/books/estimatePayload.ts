/*
 * Turns a quote draft into the JSON body for a new estimate. Whatever the draft lacks, such as a
 * discount or a location, leaves its key out instead of sending null.
 */
import { Format } from "../../values/format";
import type { JSONObject } from "../../values/json";
import { DesignLink } from "../plandrel/designLink";
import { discountText, type QuoteDraft } from "../quoteDraft";
import type { QuoteLine } from "../quoteLine";
import { customDescription } from "./customDescription";

/**
 * Request body that creates the quote in Books. Rates and shipping are rounded to cents, so that Books calculates the
 * same total.
 */
export function createEstimatePayload(draft: QuoteDraft): JSONObject {
  const { customer, lines, tax, taxExemption, discount, priceList, location, designLink, crmDealID } = draft;
  // Merged into each line below. Without tax and exemption this is an empty object, which adds
  // nothing.
  const treatment = { ...(tax && { tax_id: tax.id }), ...(taxExemption && { tax_exemption_id: taxExemption.id }) };
  return {
    ...(customer && { customer_id: customer.id }),
    line_items: lines.map(line => ({ ...lineItem(line), ...treatment })),
    is_inclusive_tax: false,
    ...(discount && {
      discount: discountText(discount),
      discount_type: "entity_level",
      is_discount_before_tax: true,
    }),
    ...(priceList && { pricebook_id: priceList.id }),
    shipping_charge: Format.roundedAmount(draft.shippingCharge),
    ...(location && { location_id: location.id }),
    ...(designLink && { reference_number: DesignLink.booksReference(designLink) }),
    ...(crmDealID && { zcrm_potential_id: crmDealID }),
  };
}

/**
 * Without an item in Books, the line has no `item_id`, and its SKU goes into the description
 * instead, as in "SKU: B30" above "Maple".
 */
function lineItem(line: QuoteLine): JSONObject {
  const { booksItemID, name, description, unit, quantity, rate } = line;
  // A rate of 10.004 is sent as 10, while a missing rate is passed on without rounding.
  return {
    ...(booksItemID && { item_id: booksItemID }),
    name,
    description: booksItemID ? description : customDescription(line),
    unit,
    quantity,
    rate: rate && Format.roundedAmount(rate),
  };
}
