import { type Choice, choices as menuOf } from "../../../core/controls/choice";
import { isActive } from "../../../core/quote/books/booksRecords";
import { missingTax, needsCustomerTaxSelection } from "../../../core/quote/choices/followingChoices";
import { QuoteTaxMode } from "../../../core/quote/choices/taxMode";
import type { QuoteChargesState, ShippingCalculatorState, TaxTreatment } from "../../../core/quote/quoteView";
import { shippingSummary } from "../../../core/quote/shipping/shippingEstimate";
import { INVALID_TAX_RATE, percentage, withRate } from "../../../core/quotePicture/quoteSheet";
import { withID } from "../../../core/values/lists";
import { joinPresent } from "../../../core/values/text";
import type { QuoteModel } from "../quoteModel";

const TAX_TREATMENTS: readonly Choice<TaxTreatment>[] = [
  ...menuOf(QuoteTaxMode.allCases, QuoteTaxMode.title),
  { value: "picture", title: "Picture only" },
];

export function chargesState(quote: QuoteModel): QuoteChargesState {
  const { discountText, discountError, shippingText, shippingError } = quote.typedState;
  const { discount, lines } = quote.draft;
  const tax = taxState(quote);
  const isSettled = discount !== null || shippingText !== "" || tax.pictureTax !== null || tax.needsTaxSelection;
  return {
    chargesCanWait: lines.length === 0 && !isSettled,
    chargesDisabled: !quote.canEditDraft,
    discountKind: discount?.kind ?? "none",
    discountLabel: discount?.kind === "percentage" ? "Discount percentage" : "Discount amount",
    discountText,
    discountError,
    shippingText,
    shippingError,
    shippingCalculator: shippingCalculator(quote),
    ...priceListState(quote),
    ...tax,
    ...locationState(quote),
  };
}

function shippingCalculator({ typedState, state, shipping }: QuoteModel): ShippingCalculatorState {
  return {
    destination: typedState.shippingDestination,
    busy: shipping.isEstimatingShipping,
    calculateDisabled: !shipping.canCalculate,
    unavailable: shipping.unavailable,
    error: shipping.shippingEstimateError,
    summary: state.shippingEstimate && shippingSummary(state.shippingEstimate),
    applied: state.estimatedShipping !== null,
  };
}

function priceListState({ draft: { priceList }, prices }: QuoteModel) {
  return {
    priceListID: priceList?.id ?? "",
    priceListOptions: [
      { value: "", title: "No price list" },
      ...options(prices.availablePriceLists, priceList, nameOf),
    ],
    priceListDisabled: !prices.canChooseList,
    pricing: prices.isPricing,
    priceListSyncHint: prices.syncHint,
  };
}

function taxState({ state, typedState, draft, choices: { current, isArriving } }: QuoteModel) {
  const { tax, taxExemption } = draft;
  const { customTax } = typedState.sheet;
  const needsTaxSelection = !isArriving && needsCustomerTaxSelection(state, current);
  const missing = missingTax(state, current);
  return {
    taxMode: customTax ? ("picture" as const) : needsTaxSelection ? null : QuoteTaxMode.of(draft),
    taxModes: TAX_TREATMENTS,
    pictureTax: customTax && { ...customTax, error: percentage(customTax.percentageText) ? null : INVALID_TAX_RATE },
    needsTaxSelection,
    missingTax: missing && { value: missing.id, title: withRate(missing.name, missing.percentage) },
    taxID: tax?.id ?? "",
    taxOptions: options(current.taxes.filter(isActive), tax, ({ name, percentage }) => withRate(name, percentage)),
    exemptionID: taxExemption?.id ?? "",
    exemptionOptions: options(current.taxExemptions, taxExemption, ({ code, description }) =>
      joinPresent([code, description], " · "),
    ),
  };
}

function locationState({ draft: { location }, choices }: QuoteModel) {
  const active = choices.current.locations.filter(isActive);
  const isTheOnly = active.length === 1 && active[0]?.id === location?.id;
  const hasChoice = active.length > 0 || location !== null;
  return {
    locationMode: isTheOnly ? "label" : hasChoice ? "choose" : "none",
    locationID: location?.id ?? "",
    locationOptions: [
      ...(location ? [] : [{ value: "", title: "Choose a location" }]),
      ...options(active, location, nameOf),
    ],
    locationName: location?.name ?? "",
  } as const;
}

/** Menu options, including the quote's present choice if Books doesn't offer it. */
function options<Record extends { readonly id: string }>(
  offered: readonly Record[],
  chosen: Record | null,
  title: (record: Record) => string,
): readonly Choice[] {
  const all = chosen && !withID(offered, chosen.id) ? [chosen, ...offered] : offered;
  return all.map(record => ({ value: record.id, title: record.id ? title(record) : `${title(record)} · not matched` }));
}

function nameOf({ name }: { readonly name: string }): string {
  return name;
}
