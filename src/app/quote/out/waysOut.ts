import { needsCustomerTaxSelection } from "../../../core/quote/choices/followingChoices";
import { joinPresent } from "../../../core/values/text";
import { missingChoice } from "../books/creationBlocker";
import type { QuoteModel } from "../quoteModel";

/**
 * What the user can do with a finished quote, such as create it in Books or copy its text. "design" opens it in the
 * company's web service.
 */
export type WayOut = "create" | "text" | "link" | "picture" | "design";

export function isCopy(way: WayOut | undefined): boolean {
  return way === "text" || way === "link";
}

/** For each kind of request, tells whether the quote is still waiting for the response. */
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
  /** Message to show while this action, such as copying the quote, has to wait for responses from Zoho. */
  readonly waits: string;
  /** Shown if the action failed, followed by the reason. */
  readonly missed: string;
  /** Tells the user how to confirm a warning, by pressing the button again. Null if this action shows no warnings. */
  readonly again: string | null;
}

const QUOTE = ["prices", "record", "customer"] as const;
/** Requests that have to finish before the quote's text is copied. */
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

/** Tells the user which actions were cancelled, such as copying the quote. Empty if there were none. */
export function missedBy(requests: readonly { readonly leaves?: WayOut }[]): string {
  const ways = new Set(requests.flatMap(({ leaves }) => leaves ?? []));
  return joinPresent(
    [...ways].map(way => WAYS_OUT[way].missed),
    " ",
  );
}

/** True while the action has to wait, because the quote still needs a response from Zoho. */
export function isIncomplete(quote: QuoteModel, way: WayOut): boolean {
  return WAYS_OUT[way].needs.some(part => PENDING[part](quote));
}

/** True if pending responses from Zoho may still solve the problems that keep the quote from being created. */
export function mayBeCreatedSoon(quote: QuoteModel): boolean {
  return WAYS_OUT.create.needs.some(part => part !== "paidBefore" && PENDING[part](quote));
}
