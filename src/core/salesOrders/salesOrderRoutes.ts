/*
 * Sends the sales order requests to the service and turns the answers into views or errors. A
 * check yields a view, and a later change takes its quote IDs and fingerprint from that view. Both
 * compare the answer with the quote asked for, so results of another quote are never returned as
 * this one's.
 */
import type { PlandrelClient } from "../plandrel/plandrelClient";
import { SHOP_ROUTES } from "../shop/shopRoutes";
import { isOneOf } from "../values/equal";
import type { JSONObject } from "../values/json";
import { sameIgnoringCase, trim } from "../values/text";
import { unreadableCheck } from "./answerFields";
import { salesOrderView } from "./readSalesOrderView";
import { changeJSON, type SalesOrderChange } from "./salesOrderChange";
import { changeFailure, checkFailure, notSubmitted } from "./salesOrderError";
import { type SalesOrderPipeline, salesOrderPipeline } from "./salesOrderPipeline";
import type { SalesOrderView } from "./salesOrderView";

/**
 * CHECK inherits the path and scope from here, so changing either affects checks and changes too.
 */
const READ = { method: "GET", path: SHOP_ROUTES.salesOrderChecks, scope: "salesOrders", timeout: 30_000 } as const;
/** Longer timeout, because the service reads Books for each check. */
const CHECK = { ...READ, method: "POST", timeout: 90_000 } as const;

/** Quote to check, by its ID in Books or by the number that the user typed. */
export type AskedQuote = { readonly organizationID: string } & (
  | { readonly estimateID: string }
  | { readonly estimateNumber: string }
);

export async function readSalesOrderPipeline(
  client: PlandrelClient,
  organizationID: string,
  signal?: AbortSignal,
): Promise<SalesOrderPipeline> {
  const answer = await client.send({ ...READ, query: [["organizationId", organizationID]] }, signal);
  // The ID is compared again with the answer, so a list of another organization is refused as a
  // whole.
  return salesOrderPipeline(answer, organizationID);
}

/** Checks the quote against its present data in Books. Changes nothing. */
export async function checkSalesOrder(
  client: PlandrelClient,
  asked: AskedQuote,
  signal?: AbortSignal,
): Promise<SalesOrderView> {
  const quote =
    "estimateID" in asked ? { estimateId: asked.estimateID } : { estimateNumber: trim(asked.estimateNumber) };
  const body = { action: "check", organizationId: asked.organizationID, ...quote };
  try {
    return answeredView(await client.send({ ...CHECK, body }, signal), asked);
  } catch (error) {
    // A refusal can carry check results, which must pass the same comparison as a successful
    // answer.
    throw checkFailure(error, answer => answeredView(answer, asked));
  }
}

/**
 * Sends a change to a quote once, and returns the new check results. Errors other than `SalesOrderError` mean that
 * nothing was sent.
 */
export async function changeSalesOrder(
  client: PlandrelClient,
  view: SalesOrderView,
  change: SalesOrderChange,
  stillCurrent = () => true,
): Promise<SalesOrderView> {
  const { organizationID: organizationId, estimateID: estimateId, fingerprint } = view;
  // The IDs and fingerprint come last, so that nothing from changeJSON can replace them.
  const body = { ...changeJSON(change, view), organizationId, estimateId, fingerprint };
  // The client marks this object once the request goes out. The catch below relies on it to tell a
  // change that never left from one in doubt.
  const dispatch = { sent: false };
  const read = (answer: JSONObject) => answeredView(answer, view);
  // `read` precedes the catch on purpose: an unreadable answer to a sent change also leaves its
  // outcome unknown.
  const changed = await client
    .send({ ...CHECK, body, dispatch, stillCurrent })
    .then(read)
    .catch(error => {
      throw dispatch.sent ? changeFailure(error, change, read) : error;
    });
  // Has to stay outside the chain above. Its catch would turn this certain refusal into an error
  // saying that the order may have been made.
  if (change.kind === "submit" && isOneOf(["blocked", "ready"], changed.state)) throw notSubmitted(changed);
  return changed;
}

function answeredView(answer: JSONObject, asked: AskedQuote): SalesOrderView {
  const view = salesOrderView(answer.salesOrder);
  const isAsked =
    "estimateID" in asked
      ? view.estimateID === asked.estimateID
      : sameIgnoringCase(view.estimateNumber, trim(asked.estimateNumber));
  // The organization is compared even when the quote matches by ID or number.
  if (!isAsked || view.organizationID !== asked.organizationID) throw unreadableCheck();
  return view;
}
