/*
 * Answers the app's requests from records in memory: a request object goes in at `transport` and a
 * response object comes out, with no socket between. Each request is turned into the form the
 * shared routes expect, recorded in `asked`, and then either answered by its route or failed by a
 * fault the test has set. Requests that a route answered without a refusal are also recorded in
 * `done`, so a test can tell what was sent from what took effect.
 */
import { checkCancellation } from "../../core/http/http";
import { NetworkError, type Transport, type TransportRequest, type TransportResponse } from "../../core/http/transport";
import { CancellationError } from "../../core/values/errors";
import { parseJSONObject, stringifyJSON } from "../../core/values/json";
import { SAM } from "./account";
import { lately } from "./faults";
import { type Answer, Content, Refusal } from "./routes";
import { type Asked, StandIn, serviceRoutes } from "./standIn";
import { type ZohoRecords, zohoSays } from "./zoho/zoho";

/**
 * Built once when the module loads, so the instances share one table; what differs between tests
 * lives in the instance.
 */
const ROUTES = serviceRoutes();

/** Local copy of the service without network and sign-in, for fast tests of models. */
export class MemoryService extends StandIn {
  /** Delay of each response in ms. */
  delay = (): number => 0;

  constructor(
    zoho: ZohoRecords,
    /** Zoho paths to which access is denied. A test may add paths later. */
    private readonly denied: readonly string[] = [],
  ) {
    super(SAM, zoho);
  }

  readonly transport: Transport = (request, signal) =>
    new Promise((resolve, reject) => {
      // A throw inside the executor rejects the promise, so a request cancelled beforehand never
      // reaches `asked`.
      checkCancellation(signal);
      const cancel = () => reject(new CancellationError());
      signal?.addEventListener("abort", cancel, { once: true });
      // An abort rejects the caller at once but doesn't stop `serve`, which may still change
      // records. Its later result is ignored, because the promise is already settled.
      void this.serve(read(request))
        .then(response)
        .then(resolve, reject)
        .finally(() => signal?.removeEventListener("abort", cancel));
    });

  private async serve(asked: Asked): Promise<Answer> {
    this.asked.push(asked);
    const fault = this.faultOf(asked);
    // Without a fault the request counts as late by `delay()`, which is read anew for each
    // request, so a test can replace it at any time.
    if (!fault || "late" in fault) return lately(asked, fault ?? { late: this.delay() }, () => this.answer(asked));
    // The route does its work and its answer is dropped: the records change although the caller
    // sees a failure.
    if (fault.landed) await this.answer(asked);
    if (fault.answer instanceof Refusal) return fault.answer;
    // This promise never settles, so only the caller's abort signal can end the request.
    if (fault.answer === "never") return new Promise(() => {});
    throw new NetworkError("The network connection was lost.", fault.answer === "offline");
  }

  protected async answer(asked: Asked): Promise<Answer> {
    const route = ROUTES[asked.route];
    if (!route) return new Refusal(404);
    // The path comes from the query, and from the body only if the query has none. The test
    // precedes the route, so a denied request changes no records and stays out of `done`.
    if (this.denied.includes(String(asked.query.path ?? asked.body.path))) {
      return zohoSays(403, { code: 57, message: "No." });
    }
    const answer = await this.run(route, asked);
    if (!(answer instanceof Refusal)) this.done.push(asked);
    return answer;
  }
}

function read({ url, method, headers, body }: TransportRequest): Asked {
  const { origin, pathname, searchParams } = new URL(url);
  const members = typeof body === "string" ? parseJSONObject(body) : {};
  return { route: `${method} ${pathname}`, origin, query: Object.fromEntries(searchParams), headers, body: members };
}

function response(answer: Answer): TransportResponse {
  if (answer instanceof Content) return contentResponse(answer);
  // A route's plain result is wrapped as status 200, so that refusals and successes share one way
  // out. An absent body becomes empty text.
  const { status, body, headers } = answer instanceof Refusal ? answer : new Refusal(200, answer);
  return { status, text: body ? stringifyJSON(body) : "", header: name => new Headers(headers).get(name) };
}

function contentResponse({ type, body }: Content): TransportResponse {
  if (!(body instanceof Uint8Array)) throw new Error("Streams only come from a service that runs.");
  return { status: 200, text: "", bytes: body, header: name => new Headers({ "Content-Type": type }).get(name) };
}
