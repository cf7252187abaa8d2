/*
 * Reads a package of quotes from the service, finds a gift card for it and makes or finishes its
 * combined payment link. What the service sends is turned into the app's own types before it is
 * returned, and an answer that doesn't fit the request becomes an error. A new link must match the
 * customer and the terms that were asked for, which is also what makes it possible to send a
 * request again after a lost answer.
 */
import type { PaymentLink } from "../paymentLinks/paymentLink";
import { answeredLink, createLink } from "../paymentLinks/paymentLinkRoutes";
import type { PlandrelClient } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { Decimal } from "../values/decimal";
import { TessanError } from "../values/errors";
import { type JSONObject, JSONValue, objectValue } from "../values/json";
import { type Deductible, deductionRow } from "./deductible";
import { type AskedPackage, deductible, type PackageContext, packageContext } from "./packageContext";
import { areSameTerms, type PackageTerms } from "./packageTerms";

const COMBINED = "/api/tessan/payment-links/combined";

export interface CombinedRequest extends PackageTerms {
  readonly organizationID: string;
  readonly customerID: string;
}

export async function readPackage(client: PlandrelClient, asked: AskedPackage): Promise<PackageContext> {
  const query = [
    ["organizationId", asked.organizationID],
    ["customerId", asked.customerID],
    ["estimateIds", asked.estimateIDs.join(",")],
  ] as const;
  // The answer is checked against `asked`, so the order of the estimate IDs in the query matters:
  // the same quotes in another order are taken for a wrong answer.
  const answer = await client.send({ method: "GET", path: COMBINED, query });
  return packageContext(answer, asked, client.session.current.baseURL);
}

/**
 * Finds a gift card by its number, `gan`. The number must never be stored, because anybody who has it can spend the
 * card.
 */
export async function findGiftCard(client: PlandrelClient, asked: AskedPackage, gan: string): Promise<Deductible> {
  const { organizationID, customerID, estimateIDs } = asked;
  const body = { organizationId: organizationID, customerId: customerID, estimateIds: estimateIDs, gan };
  const answer = await client.send({ method: "POST", path: `${COMBINED}/gift-card`, body });
  const row = objectValue(answer.credit) ?? {};
  const card = deductible(row);
  if (card?.kind === "giftcard") return card;
  // `deductible` gives nothing for a card that is used up, so the raw row decides which error
  // fits. If its amount is missing or can't be read, the comparison is undefined and the general
  // error below follows.
  if (row.kind === "giftcard" && JSONValue.number(row.available)?.lte(Decimal.zero)) {
    throw TessanError.message("Nothing is left on this gift card.");
  }
  throw new PlandrelError("unavailable", "The Plandrel didn't return the gift card. Try again.");
}

/**
 * Makes one payment link for several quotes. Repeating a request is safe, because the service then returns the same
 * link.
 */
export async function createCombinedLink(
  client: PlandrelClient,
  request: CombinedRequest,
  signal?: AbortSignal,
): Promise<PaymentLink> {
  const { organizationID, customerID } = request;
  const answer = await client.send({ method: "POST", path: COMBINED, body: requestBody(request) }, signal);
  const link = answeredLink(answer, client);
  const isForCustomer = link.organizationID === organizationID && link.customerID === customerID;
  // A link with other terms would ask the customer for other amounts, so it is never returned,
  // even if it belongs to the right customer. A link for a single quote has no `combined` and is
  // turned down too.
  if (isForCustomer && link.combined && areSameTerms(link.combined, request)) return link;
  throw new PlandrelError(
    "unavailable",
    "The Plandrel answered with another payment link. Nothing was copied; refresh the package to see its quotes' links.",
  );
}

/** Makes the service finish a link that it is still creating, for one quote or several. */
export function finishLink(client: PlandrelClient, link: PaymentLink, signal?: AbortSignal): Promise<PaymentLink> {
  const { organizationID, customerID, combined } = link;
  if (!combined) return createLink(client, link);
  // The terms come from the link itself, so the service gets the request that the link was made
  // with and the check on the answer can succeed.
  return createCombinedLink(client, { organizationID, customerID, ...combined }, signal);
}

function requestBody({ organizationID, customerID, quotes, deductions }: CombinedRequest): JSONObject {
  // The two filters are exact opposites, so each deduction is sent once, and a new kind of credit
  // would go with the credits.
  const deposits = deductions.filter(({ kind }) => kind === "deposit");
  const credits = deductions.filter(({ kind }) => kind !== "deposit");
  return {
    organizationId: organizationID,
    customerId: customerID,
    quotes: quotes.map(({ estimateID, charge }) => ({ estimateId: estimateID, amount: charge })),
    deposits: deposits.map(deductionRow),
    credits: credits.map(deductionRow),
  };
}
