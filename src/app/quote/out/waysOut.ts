import { needsCustomerTaxSelection } from "../../../core/quote/choices/followingChoices";
import { joinPresent } from "../../../core/values/text";
import { missingChoice } from "../books/creationBlocker";
import type { QuoteModel } from "../quoteModel";

/** Ways for a quote to leave the app. "design" opens it in the Plandrel, in the browser. */
export type WayOut = "create" | "text" | "link" | "picture" | "design";

export function isCopy(way: WayOut | undefined): boolean {
  return way === "text" || way === "link";
}

/** Tells for each kind of answer whether the quote is still waiting for it. */
const PENDING = {
  prices: ({ prices }) => prices.isPricing,
  record: ({ importing }) => importing.isLoadingQuote,
  customer: ({ customer }) => customer.isResolvingCustomer,
  shipping: ({ shipping }) => shipping.isEstimatingShipping,
  tax: ({ choices, state }) => choices.isReading && needsCustomerTaxSelection(state, choices.current),
  choices: quote => quote.choices.isArriving || (quote.choices.isReading && missingChoice(quote) !== null),
  deal: ({ newCustomer }) => newCustomer.form.awaitsDealChoices,
  inBooks: ({ creation }) => creation.isCreating,
  paidBefore: quote => quote.paidBefore.isReading(quote),
} satisfies Record<string, (quote: QuoteModel) => boolean>;

interface Way {
  readonly needs: readonly (keyof typeof PENDING)[];
  /** Shown in the composer while the needed answers are pending. */
  readonly waits: string;
  /** Shown with the reason if the quote didn't leave. */
  readonly missed: string;
  /** Tells how to confirm a question about the quote. Null if nothing is asked. */
  readonly again: string | null;
}

const QUOTE = ["prices", "record", "customer"] as const;
/** Copying needn't wait for Create in flight, since the quote can't change meanwhile. */
const TEXT = [...QUOTE, "shipping", "tax"] as const;

export const WAYS_OUT: Readonly<Record<WayOut, Way>> = {
  create: {
    needs: [...TEXT, "inBooks", "choices", "deal", "paidBefore"],
    waits: "Creates it once Zoho has answered.",
    missed: "The quote wasn't sent to Zoho Books.",
    again: "Create again if that's right.",
  },
  text: {
    needs: TEXT,
    waits: "Copies it once Zoho has answered.",
    missed: "The quote wasn't copied.",
    again: "Copy again if that's right.",
  },
  link: {
    needs: [...QUOTE, "inBooks"],
    waits: "Copies its link once Zoho has answered.",
    missed: "The quote's link wasn't copied.",
    again: "Copy the link again if that's right.",
  },
  picture: {
    needs: [...TEXT, "inBooks"],
    waits: "Makes its picture once Zoho has answered.",
    missed: "No quote picture was made.",
    again: "Make the picture again if that's right.",
  },
  design: {
    needs: [...QUOTE, "inBooks"],
    waits: "Opens it in the Plandrel once Zoho has answered.",
    missed: "The Plandrel wasn't opened.",
    again: null,
  },
};

/** Tells which copies, pictures or other ways out were cancelled. Empty if there were none. */
export function missedBy(requests: readonly { readonly leaves?: WayOut }[]): string {
  const ways = new Set(requests.flatMap(({ leaves }) => leaves ?? []));
  return joinPresent(
    [...ways].map(way => WAYS_OUT[way].missed),
    " ",
  );
}

/** The quote can't leave this way yet, because it needs an answer from Zoho that is still pending. */
export function isIncomplete(quote: QuoteModel, way: WayOut): boolean {
  return WAYS_OUT[way].needs.some(part => PENDING[part](quote));
}

/** A pending answer from Zoho may still remove what blocks Create. */
export function mayBeCreatedSoon(quote: QuoteModel): boolean {
  return WAYS_OUT.create.needs.some(part => part !== "paidBefore" && PENDING[part](quote));
}
