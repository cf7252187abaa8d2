import { EMPTY_QUOTE, isUnsaved, type QuoteUndoState } from "../quote/quoteUndoState";
import { customerOf, namesAgree, soundAlike } from "../quote/whose";
import { onceForEach } from "../values/once";
import { fold } from "../values/text";
import type { DraftAnswer } from "./answer/draftAnswer";
import type { DraftContext, DraftProposal, StartOver } from "./draft";
import type { Heard } from "./words/heard";
import { phrases } from "./words/phrases";
import { ASKED } from "./words/requests";

type Named = Pick<DraftProposal, "details" | "zohoCustomer">;

const NEXT_CUSTOMER = phrases(
  "(next|new|different|another) (customer|client)(?! (name|phone|number|waits|(is |)(waiting|coming)))|(walk( |-|)in|walked in)(?! (pantry|closet|shower|cooler))",
);
/** Words that begin a quote: "quote for Pat Lee", "new one for Pat Lee". */
const BEGINS = phrases(
  "(quote|quotation|estimate|bid) for|(next|new|different|another|separate|start a) (quote|one|job|order)",
);
/** Words about the quote as it is: "it's actually for Pat Lee", "Pat wants another b24", "the same for Pat". */
const GOES_ON = phrases(
  "another (?!quote|customer|client|one|job|order)\\S+|more|added|same|actually|wrong|this (one|quote) is|instead|change*|spell*|also (needs?|wants?)",
);

/** Cached, because each typed letter redraws the sheet. */
const namesOf = onceForEach(({ rows }: DraftContext["customers"]) => new Set(rows.map(({ name }) => fold(name))));

/** The draft's context, with an empty quote if the draft is for the next customer. */
export function contextUnder({ startOver }: Pick<DraftProposal, "startOver">, context: DraftContext): DraftContext {
  return startOver === "quote" ? { ...context, quote: EMPTY_QUOTE, pricesFromList: () => false } : context;
}

/**
 * Whether the user goes on to somebody else's quote. No sign is sure alone: a name may also correct the quote's, and the
 * AI may err. An unfinished quote or draft needs clear words. `named`: what this request alone says of the customer.
 */
export function startsNext(
  { startOver, lines }: DraftAnswer,
  named: Named,
  heard: Heard,
  pending: DraftProposal | null,
  context: DraftContext,
): StartOver | null {
  const { quote } = context;
  const known = namesOn(pending, quote);
  const name = nameOn(named);
  const isNext = heard.asked(NEXT_CUSTOMER);
  const { lines: quoted } = quote.draft;
  if ((!pending && quoted.length === 0) || (name ? known.some(each => namesAgree(each, name)) : !isNext)) return null;
  const isAsked = heard.asked(ASKED.startOver);
  const signs = [startOver, pending === null && !isUnsaved(quote), isAsked, isAsked || isNext || heard.asked(BEGINS)];
  const doubts = [
    lines.length === 0,
    heard.latest.some(text => GOES_ON.test(text.toLowerCase())),
    known.some(each => soundAlike(each, name)),
  ];
  if (signs.filter(Boolean).length - doubts.filter(Boolean).length < 2) return null;
  if (isNext || !isHomeowner(name, context)) return "quote";
  return quoted.length > 0 ? "lines" : null;
}

/** Whether the draft gives the quote in the composer the name that it has already: "no, it's for Carol". */
export function isForQuote(named: Named, quote: QuoteUndoState): boolean {
  const name = nameOn(named);
  return name !== "" && namesOn(null, quote).some(each => namesAgree(each, name));
}

/** Whether the name may be a homeowner's, for whom the quote's customer orders: the customer is a company. */
export function isHomeowner(name: string, { quote, customers }: Pick<DraftContext, "quote" | "customers">): boolean {
  const customer = customers.row(quote.draft.customer?.id ?? "");
  if (!name || !customer?.company || namesOf(customers).has(fold(name))) return false;
  return customer.contactName === "" || !namesAgree(customer.name, customer.contactName); // People may have their own name as their company.
}

function namesOn(pending: DraftProposal | null, quote: QuoteUndoState): readonly string[] {
  const drafted = pending ? nameOn(pending) : "";
  const own = pending?.startOver === "quote" ? [] : [customerOf(quote)?.name ?? "", quote.sheet.prospectName];
  return (drafted ? [drafted] : own).filter(each => each !== "");
}

function nameOn({ details, zohoCustomer }: Named): string {
  return zohoCustomer ?? details.customerName ?? "";
}
