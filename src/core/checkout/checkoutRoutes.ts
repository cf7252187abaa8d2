import type { QueryItem } from "../http/query";
import type { PlandrelClient, ServiceRequest } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { type CheckoutStart, checkoutStart } from "./checkoutStart";
import { type RegisterCheckout, registerCheckout } from "./registerCheckout";

const CHECKOUTS = "/api/tessan/checkouts";
const ACTIONS = `${CHECKOUTS}/actions`;
const READ_TIMEOUT = 30_000;
const WRITE_TIMEOUT = 90_000;
const UNSUPPORTED =
  "The Plandrel doesn't take in-person checkouts for Tessan yet. Ask your administrator to update the Plandrel.";

/** Page of the list of checkouts, which begins with the newest. */
export interface CheckoutPage {
  /** True if the service takes payments in person. */
  readonly live: boolean;
  readonly checkouts: readonly RegisterCheckout[];
  /** Cursor for reading older checkouts. Null if there are none. */
  readonly next: string | null;
}

interface StartRequest {
  readonly organizationID: string;
  readonly quoteID: string;
  /**
   * Identifies the request to start a checkout. If it is sent again with the same key, the service starts no second
   * checkout.
   */
  readonly operationKey: string;
}

/** Response to a request to start a checkout. `start` is null if the service doesn't store the outcomes of such requests. */
export interface StartAnswer {
  readonly checkout: RegisterCheckout;
  readonly start: CheckoutStart | null;
}

/** Returns false if a request must not be sent after all. Called at the last moment, after the sign-in has been renewed. */
type StillCurrent = () => boolean;

/**
 * Reads one page of all checkouts. `before` is the `next` of the previous page. If it is null, reads the newest
 * checkouts.
 */
export async function readCheckouts(
  client: PlandrelClient,
  organizationID: string,
  before: string | null = null,
): Promise<CheckoutPage> {
  return checkoutPage(await read(client, organizationID, before === null ? [] : [["before", before]]));
}

/** Reads all checkouts that a quote has had, including cancelled ones. */
export async function readQuoteCheckouts(
  client: PlandrelClient,
  organizationID: string,
  quoteID: string,
): Promise<CheckoutPage> {
  const page = checkoutPage(await read(client, organizationID, [["estimateId", quoteID]]));
  if (page.checkouts.some(checkout => checkout.quoteID !== quoteID)) {
    throw unusable("The Plandrel answered about another quote. Try again.");
  }
  return page;
}

/** Reads the outcome of an earlier request to start a checkout. Null if the service doesn't store such outcomes. */
export async function readStart(
  client: PlandrelClient,
  organizationID: string,
  operationKey: string,
): Promise<CheckoutStart | null> {
  return startOf(await read(client, organizationID, [["operationKey", operationKey]]), operationKey);
}

/** Puts a quote on Square Register, or returns its existing checkout. Even a failed request may have started one. */
export async function startCheckout(
  client: PlandrelClient,
  { organizationID, quoteID, operationKey }: StartRequest,
  stillCurrent: StillCurrent,
): Promise<StartAnswer> {
  const body = { organizationId: organizationID, estimateId: quoteID, operationKey };
  const answer = await send(client, { method: "POST", path: CHECKOUTS, body, stillCurrent });
  const checkout = answeredCheckout(answer);
  if (checkout.quoteID !== quoteID) {
    throw unusable("The Plandrel answered with another quote's checkout. Try again.");
  }
  return { checkout, start: startOf(answer, operationKey) };
}

/**
 * Checks or cancels a checkout. If the customer has already paid, "cancel" records the payment. Even a failed request
 * may have an effect.
 */
export async function changeCheckout(
  client: PlandrelClient,
  id: string,
  action: "check" | "cancel",
  stillCurrent: StillCurrent,
): Promise<RegisterCheckout> {
  const request = { method: "POST", path: ACTIONS, body: { id, action }, stillCurrent } as const;
  const checkout = answeredCheckout(await send(client, request));
  if (checkout.id !== id) throw unusable("The Plandrel answered about another checkout. Try again.");
  return checkout;
}

function read(client: PlandrelClient, organizationID: string, items: readonly QueryItem[]): Promise<JSONObject> {
  return send(client, { method: "GET", path: CHECKOUTS, query: [["organizationId", organizationID], ...items] });
}

async function send(client: PlandrelClient, request: ServiceRequest): Promise<JSONObject> {
  const timeout = request.method === "GET" ? READ_TIMEOUT : WRITE_TIMEOUT;
  try {
    return await client.send({ ...request, scope: "checkouts", timeout });
  } catch (error) {
    const isUnsupported = error instanceof PlandrelError && error.kind === "unsupported";
    throw isUnsupported ? new PlandrelError("unsupported", UNSUPPORTED, error) : error;
  }
}

function checkoutPage(answer: JSONObject): CheckoutPage {
  const rows = objectArray(answer.checkouts);
  if (!rows) throw unusable("The Plandrel returned checkouts Tessan could not read. Try again.");
  return {
    live: JSONValue.bool(answer.live) ?? false,
    checkouts: rows.map(registerCheckout),
    next: JSONValue.number(answer.next)?.toString() ?? null,
  };
}

function answeredCheckout(answer: JSONObject): RegisterCheckout {
  const row = objectValue(answer.checkout);
  if (!row) throw unusable("The Plandrel did not return the checkout. Try again.");
  return registerCheckout(row);
}

function startOf(answer: JSONObject, operationKey: string): CheckoutStart | null {
  const start = checkoutStart(answer.start);
  if (start && start.operationKey !== operationKey) {
    throw unusable("The Plandrel answered about another Checkout. Try again.");
  }
  return start;
}

function unusable(message: string): PlandrelError {
  return new PlandrelError("unavailable", message);
}
