/*
 * Plays the part of the service that knows the user's designs. One route lists the designs that
 * fit a quote, best match first, and the other shows a page for a single design. Both read the
 * same list, which is built from the quotes when it is created and doesn't follow later changes to
 * them. The IDs of quote and customer serve only for matching and aren't sent.
 */
import { DesignLink } from "../../../core/quote/plandrel/designLink";
import type { JSONObject } from "../../../core/values/json";
import { objectArray } from "../../../core/values/json";
import { nth } from "../company/companyContacts";
import {
  type Answer,
  type Fields,
  OTHER_ORGANIZATION,
  Refusal,
  type RouteRequest,
  type Routes,
  webPage,
} from "../routes";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents } from "../zoho/zohoDocuments";
import { KITCHEN_DESIGN } from "./trim";

export const DESIGNS = "GET /api/tessan/designs";

const DESIGN_PAGE = "/designs";
const DESIGNED_QUOTES = 5;
/** Room sizes in inches. Null if the design has no room. */
const ROOMS = [{ width: 171, depth: 120 }, { width: 132, depth: 78 }, null];

/** Design in the service's format, without fields that depend on the quote. */
interface Design extends JSONObject {
  readonly id: string;
  readonly name: string;
  readonly estimateID?: unknown;
  readonly customerID?: unknown;
}

/** Designs that the user can open: the Smith kitchen, and one for each of the newest quotes. */
export class Designs {
  /**
   * Can be replaced as a whole, and both routes read it anew for each request.
   */
  all: readonly Design[];

  constructor(zoho: ZohoRecords) {
    const quotes = zoho.of(Documents).all("quotes").slice(0, DESIGNED_QUOTES);
    this.all = [{ id: KITCHEN_DESIGN.id, name: KITCHEN_DESIGN.name }, ...quotes.map(designOf)];
  }
}

export const designRoutes: Routes = {
  [DESIGNS]: { scope: "designs.read", answer: designsOfQuote },
  [`GET ${DESIGN_PAGE}`]: { scope: null, answer: designPage },
};

function designsOfQuote({ origin, person, zoho, query }: RouteRequest): Answer {
  if (query.organization !== person.booksOrganizationId) return OTHER_ORGANIZATION;
  // Takes the two IDs out of the design, so that the spread below can't put them into the answer.
  const designs = zoho.of(Designs).all.map(({ estimateID, customerID, ...design }) => ({
    ...design,
    match: matchOf({ ...design, estimateID, customerID }, query),
    url: `${origin}${DESIGN_PAGE}?id=${design.id}`,
  }));
  // Also drops the designs without a match. Within a kind, the order of the list stays.
  return {
    designs: ["reference", "estimate", "customer"].flatMap(kind => designs.filter(each => each.match === kind)),
  };
}

/**
 * Returns the strongest match only: a design that fits by both reference and customer counts as
 * "reference", and so is listed once.
 */
function matchOf(
  { id, estimateID, customerID }: Design,
  { reference = "", estimate, customer }: Fields,
): string | null {
  if (DesignLink.fromBooksReference(reference)?.id === id) return "reference";
  if (estimateID === estimate) return "estimate";
  // A missing or empty customer in the query matches no design.
  return customer && customerID === customer ? "customer" : null;
}

function designPage({ zoho, query }: RouteRequest): Answer {
  const design = zoho.of(Designs).all.find(({ id }) => id === query.id);
  return design ? webPage(`This is the design ${design.id}.`) : new Refusal(404);
}

function designOf(quote: JSONObject, place: number): Design {
  return {
    id: `d${quote.estimate_id}`,
    name: String(quote.reference_number || quote.estimate_number),
    estimateID: quote.estimate_id,
    customerID: quote.customer_id,
    updatedAt: `${quote.date}T15:30:00Z`,
    room: nth(ROOMS, place),
    itemCount: objectArray(quote.line_items)?.length,
  };
}
