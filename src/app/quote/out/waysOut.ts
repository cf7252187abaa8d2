import { needsCustomerTaxSelection } from "../../../core/quote/choices/followingChoices";
import { joinPresent } from "../../../core/values/text";
import { openChoice } from "../books/creationBlocker";
import type { QuoteModel } from "../quoteModel";

/** How a quote leaves the app. A design is in the Plandrel. */
export type WayOut = "create" | "text" | "link" | "picture" | "design";

export function isCopy(way: WayOut | undefined): boolean {
  return way === "text" || way === "link";
}

/** What may still be on its way to a quote, of all that it leaves with. */
const COMING = {
  prices: ({ prices }) => prices.isPricing,
  record: ({ importing }) => importing.isLoadingQuote,
  customer: ({ customer }) => customer.isResolvingCustomer,
  shipping: ({ shipping }) => shipping.isEstimatingShipping,
  tax: ({ choices, state }) => choices.isReading && needsCustomerTaxSelection(state, choices.current),
  choices: quote => quote.choices.isArriving || (quote.choices.isReading && openChoice(quote) !== null),
  deal: ({ newCustomer }) => newCustomer.form.awaitsDealChoices,
  inBooks: ({ creation }) => creation.isCreating,
  paidBefore: quote => quote.paidBefore.isReading(quote),
} satisfies Record<string, (quote: QuoteModel) => boolean>;

interface Way {
  readonly needs: readonly (keyof typeof COMING)[];
  /** Stands in the composer while it waits for these. */
  readonly waits: string;
  /** Said with the reason if it comes to nothing. */
  readonly missed: string;
  /** How somebody agrees to what they are asked about it. Null where nothing of that goes out. */
  readonly again: string | null;
}

const QUOTE = ["prices", "record", "customer"] as const;
/** What is being sent to Books is what is copied. */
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

/** What is said of wishes that were called off. Or empty. */
export function missedBy(wishes: readonly { readonly leaves?: WayOut }[]): string {
  const ways = new Set(wishes.flatMap(({ leaves }) => leaves ?? []));
  return joinPresent(
    [...ways].map(way => WAYS_OUT[way].missed),
    " ",
  );
}

/** Zoho will soon have answered for something that the quote has to have when it leaves that way. */
export function isIncomplete(quote: QuoteModel, way: WayOut): boolean {
  return WAYS_OUT[way].needs.some(part => COMING[part](quote));
}

/** The same, and it may have something to do with why the quote can't be created now. */
export function mayBeCreatedSoon(quote: QuoteModel): boolean {
  return WAYS_OUT.create.needs.some(part => part !== "paidBefore" && COMING[part](quote));
}
