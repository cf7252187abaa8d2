import type { IncomingHttpHeaders } from "node:http";
import { NetworkError } from "../../core/http/transport";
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
  /** Method and path, such as "GET /api/tessan/account". */
  readonly route: string;
  /** Address at which the app reaches the service. */
  readonly origin: string;
  readonly query: Fields;
  readonly headers: IncomingHttpHeaders;
  /** Fields of a JSON object or a form. */
  readonly body: JSONObject;
}

export function serviceRoutes(zohoRoutes?: ZohoRoutes): Routes {
  return withSquareOperations(joined([...ROUTES, zohoRelay(zohoRoutes)]));
}

/**
 * Local copy of the service, with or without a network. Tests name requests by route. A query, as in "GET
 * /api/tessan/zoho?page=7", has to match the request's query or body. An empty route matches all requests.
 */
export abstract class StandIn {
  readonly asked: Asked[] = [];
  /** Requests that were carried out. */
  readonly done: Asked[] = [];
  private readonly faults = new Set<{ readonly route: string; readonly fault: Fault; readonly once: boolean }>();

  constructor(
    /** Signed-in user. A test may change this at any time. */
    public person: Person,
    public zoho: ZohoRecords,
  ) {}

  /** Requests to a route, including failed ones. */
  askedOf(route: string): readonly Asked[] {
    return this.asked.filter(asked => isOf(route, asked));
  }

  /** Lets the next request to a route fail or take longer. */
  next(route: string, fault: Fault): void {
    this.faults.add({ route, fault, once: true });
  }

  /** Lets every request to a route fail or take longer, until the returned function is called. */
  always(route: string, fault: Fault): () => void {
    const entry = { route, fault, once: false };
    this.faults.add(entry);
    return () => void this.faults.delete(entry);
  }

  /** Carries out the next request to a route at once, but holds back the response until the returned function is called. */
  hold(route: string): () => void {
    let release = () => {};
    this.next(route, { late: new Promise<void>(resolve => (release = resolve)), doneAfter: 0 });
    return release;
  }

  /** Drops the connection of the next request to a route once the returned function is called. */
  lose(route: string, { landed }: { readonly landed: boolean }): () => void {
    let lose = () => {};
    const late = new Promise(
      (_, reject) => (lose = () => reject(new NetworkError("The network connection was lost."))),
    );
    this.next(route, landed ? { late, doneAfter: 0 } : { late });
    return lose;
  }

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

  /** Doesn't check the sign-in's scope. The caller has to. */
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
