import type { IncomingHttpHeaders } from "node:http";
import type { JSONObject } from "../../core/values/json";
import { accountRoutes, type Person } from "./account";
import { appearanceRoutes } from "./appearance";
import type { Fault } from "./faults";
import { checkoutRoutes } from "./money/checkouts";
import { paymentLinkRoutes } from "./money/paymentLinks";
import { quotePackageRoutes } from "./money/quotePackage";
import { refundRoutes } from "./money/refunds";
import { squareRoutes, withSquareOperations } from "./money/squareSales";
import { assistantRoutes } from "./quote/assistant";
import { designRoutes } from "./quote/designs";
import { priceListRoutes } from "./quote/priceLists";
import { shippingRoutes } from "./quote/shipping";
import { trimRoutes } from "./quote/trim";
import { addressRoutes } from "./records/addresses";
import { customerEditRoutes } from "./records/customers";
import { itemRoutes } from "./records/items";
import { messageRoutes } from "./records/messages";
import { packageRoutes } from "./records/packages";
import { paymentRoutes } from "./records/payments";
import { quoteDealRoutes } from "./records/quoteDeals";
import { recordRoutes } from "./records/records";
import { salesReturnRoutes } from "./records/salesReturns";
import { type Answer, type Fields, joined, OTHER_ORGANIZATION, type Route, type Routes } from "./routes";
import { screenLinkRoutes } from "./screenLink";
import { pickupRoutes } from "./shop/pickups";
import { salesHistoryRoutes } from "./shop/salesHistory";
import { salesOrderRoutes } from "./shop/salesOrders";
import { shopifyOrderRoutes } from "./shop/shopifyOrders";
import type { ZohoRecords } from "./zoho/zoho";
import { type ZohoRoutes, zohoRelay } from "./zoho/zohoRelay";

/** Each feature has its own in a file of its own. */
const ROUTES: readonly Routes[] = [
  accountRoutes,
  addressRoutes,
  appearanceRoutes,
  assistantRoutes,
  checkoutRoutes,
  customerEditRoutes,
  designRoutes,
  itemRoutes,
  messageRoutes,
  packageRoutes,
  paymentLinkRoutes,
  paymentRoutes,
  pickupRoutes,
  priceListRoutes,
  quotePackageRoutes,
  quoteDealRoutes,
  recordRoutes,
  refundRoutes,
  salesOrderRoutes,
  salesHistoryRoutes,
  salesReturnRoutes,
  screenLinkRoutes,
  shippingRoutes,
  shopifyOrderRoutes,
  squareRoutes,
  trimRoutes,
];

export interface Asked {
  /** Method and path, as in "GET /api/tessan/account". */
  readonly route: string;
  /** The address at which the app has the service. */
  readonly origin: string;
  readonly query: Fields;
  readonly headers: IncomingHttpHeaders;
  /** The members of a JSON object, or the fields of a form. */
  readonly body: JSONObject;
}

/** With routes of Zoho beside those of the features. */
export function serviceRoutes(zohoRoutes?: ZohoRoutes): Routes {
  return withSquareOperations(joined([...ROUTES, zohoRelay(zohoRoutes)]));
}

/**
 * What the stand-in is, with a network or without. A test names requests by their route. With a query, as in
 * "GET /api/tessan/zoho?page=7", it means those that have these pairs in their query or their body, as a write to Zoho
 * has its path. An empty route means all.
 */
export abstract class StandIn {
  /** What the app asked for, in order. */
  readonly asked: Asked[] = [];
  /** What of it was done. */
  readonly done: Asked[] = [];
  private readonly faults = new Set<{ readonly route: string; readonly fault: Fault; readonly once: boolean }>();

  constructor(
    /** May change at any time, like all that isn't `readonly`. */
    public person: Person,
    public zoho: ZohoRecords,
  ) {}

  /** What the app asked of a route, whatever came of it. */
  askedOf(route: string): readonly Asked[] {
    return this.asked.filter(asked => isOf(route, asked));
  }

  /** Something goes wrong with the next request to a route. */
  next(route: string, fault: Fault): void {
    this.faults.add({ route, fault, once: true });
  }

  /** Something goes wrong with each request to a route, until the function is called that this gives. */
  always(route: string, fault: Fault): () => void {
    const entry = { route, fault, once: false };
    this.faults.add(entry);
    return () => void this.faults.delete(entry);
  }

  /** The next request to a route is done at once, and answered when the function is called that this gives. */
  hold(route: string): () => void {
    let release = () => {};
    this.next(route, { late: new Promise<void>(resolve => (release = resolve)), doneAfter: 0 });
    return release;
  }

  /** Another test begins: nothing was asked, and nothing goes wrong. */
  forget(): void {
    this.faults.clear();
    this.asked.length = 0;
    this.done.length = 0;
  }

  protected faultOf(asked: Asked): Fault | null {
    const entry = [...this.faults].find(({ route }) => isOf(route, asked));
    if (entry?.once) this.faults.delete(entry);
    return entry?.fault ?? null;
  }

  /** For somebody whose sign-in allows it. */
  protected run(route: Route, { origin, query, body }: Asked): Answer | Promise<Answer> {
    const { person, zoho } = this;
    const { organizationId = person.booksOrganizationId } = { ...query, ...body };
    if (organizationId !== person.booksOrganizationId) return OTHER_ORGANIZATION;
    return route.answer({ origin, person, zoho, query, body });
  }
}

function isOf(wanted: string, { route, query, body }: Asked): boolean {
  const [name, pairs] = wanted.split("?");
  const sent = { ...body, ...query };
  return (
    (name === "" || name === route) && [...new URLSearchParams(pairs)].every(([key, value]) => sent[key] === value)
  );
}
