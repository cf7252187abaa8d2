import { timeAgo } from "../shop/timeAgo";
import { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { withID } from "../values/lists";
import { joinPresent } from "../values/text";
import { taxTitle } from "./fixTexts";
import { QuoteReview } from "./quoteReview";
import { isSettled } from "./reviewRules";
import type { SalesOrderChange } from "./salesOrderChange";
import type { SalesOrderCheck } from "./salesOrderCheck";
import type { SalesOrderView } from "./salesOrderView";

const CHANGING: { readonly [Kind in SalesOrderChange["kind"]]: string } = {
  choices: "Checking the quote with your choice…",
  acknowledged: "Saving that you have seen it…",
  contact: "Saving to the customer in Zoho Books…",
  override: "Saving your reason…",
  submit: "Creating the sales order in Zoho Books…",
};

/** Summary of a checked quote, such as "Ann Smith · $1,250.00 · 12 lines · checked 5 min ago". */
export function reviewSummary(view: SalesOrderView, now: number): string {
  const { customerName, quote, checkedAt } = view;
  const facts = quote
    ? [
        joinPresent([Format.price(quote.total, quote.currency), chosenCharges(view)], ", ordered with "),
        quote.lines === null ? "" : Format.counted(quote.lines, "line"),
      ]
    : [];
  const checked = checkedAt === null ? "" : `checked ${timeAgo(checkedAt, now)}`;
  return joinPresent([customerName, ...facts, checked], " · ");
}

/** Shipping charge and tax that differ from the quote's, such as "$120.00 shipping and State tax (6.25%)". */
function chosenCharges({ quote, choices, taxes }: SalesOrderView): string {
  const { shippingCharge: charge, taxID } = choices;
  const isOther = charge && !charge.eq(quote?.shipping ?? Decimal.zero);
  const tax = taxID && withID(taxes, taxID);
  const shipping = isOther ? `${Format.price(charge, quote?.currency ?? "")} shipping` : "";
  return joinPresent([shipping, tax ? taxTitle(tax) : ""], " and ");
}

/**
 * Text beside the submit button. `obstacle`: reason not to submit, apart from the checks. `unused`: names of unsaved
 * corrections.
 */
export function reviewFooter(
  review: QuoteReview,
  obstacle: string | null = null,
  unused: readonly string[] = [],
): string {
  const reason = QuoteReview.whyNotSubmit(review);
  if (review.doing !== null) return review.doing;
  if (obstacle !== null) return obstacle;
  if (reason !== null) return `Before submitting: ${reason}.`;
  if (unused.length > 0) return `Before submitting: use what you typed for ${unused.join(" and ")}.`;
  return review.view?.state === "uncertain"
    ? "The quote was submitted. Zoho Books hasn't confirmed its sales order yet."
    : "All clear. Submitting creates the sales order in Zoho Books.";
}

/** Tells the user how to collect the unpaid amount of a quote that has a sales order. */
const RESTS = {
  invoice: " Take what is owed on its invoice.",
  link: " Request what is left by payment link.",
  nothing: "",
};

/**
 * Warns that Checkout could create a second sales order. Null if the quote has no sales order. `restOf` returns how to
 * collect the unpaid amount.
 */
export function orderObstacle(review: QuoteReview, restOf: (orderNumber: string) => keyof typeof RESTS): string | null {
  const order = QuoteReview.order(review);
  switch (order.kind) {
    case "made":
      return `Sales order ${order.number} was made of this quote, and Checkout would make a second one.${RESTS[restOf(order.number)]}`;
    case "unclear":
      return "A sales order may have been made of this quote, and Checkout would make a second one. Check the quote again under Sales order.";
    case "none":
      return null;
  }
}

/** Text shown while a change is being saved. */
export function changeProgress({ state }: SalesOrderView, { kind }: SalesOrderChange): string {
  return kind === "submit" && state === "uncertain" ? "Asking Zoho Books again…" : CHANGING[kind];
}

export function submitLabel({ state }: SalesOrderView): string {
  return state === "uncertain" ? "Check Books again" : "Submit sales order";
}

/** Label of an error or warning, such as "Error · stops the order". */
export function issueKind(view: SalesOrderView, check: SalesOrderCheck): string {
  const isDone = isSettled(view, check);
  if (check.level === "error") return isDone ? "Error · overridden" : "Error · stops the order";
  return isDone ? "Warning · acknowledged" : "Warning · review";
}

/** Hint on the closed card of an error or a warning. */
export function issueHint({ fix }: SalesOrderCheck): string {
  return fix ? "Tap to fix" : "Tap for more";
}

/** Details of a check. For an overridden error, they also name who overrode it, when and why. */
export function issueDetail({ detail, override }: SalesOrderCheck): readonly string[] {
  if (!override) return detail;
  const when = override.at === null ? "" : Format.dateTimeShort(override.at);
  return [...detail, `Overridden: ${joinPresent([override.reason, override.by, when], " · ")}`];
}

export const SubmittedTexts = {
  title: ({ salesOrderNumber }: SalesOrderView): string => `Sales order ${salesOrderNumber} is in Zoho Books`,
  /** Label of the button that shows the sales order. */
  open: ({ salesOrderNumber }: SalesOrderView): string => `Open ${salesOrderNumber}`,
  detail({ submittedAt }: SalesOrderView): string {
    const when = submittedAt === null ? "" : ` ${Format.dateTime(submittedAt)}`;
    return `Submitted${when}. The warehouse takes it from here.`;
  },
};
