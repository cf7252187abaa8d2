import { checkoutProblem } from "../../checkout/checkoutFailures";
import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { mayHaveLanded, PlandrelError } from "../../plandrel/plandrelError";
import { describe } from "../../values/errors";
import { type JSONObject, objectValue } from "../../values/json";
import { type Refund, refund } from "../record/refund";
import { unusable } from "../record/refundFields";
import { refusalText } from "../record/refundRefusal";

const TIMEOUT = 90_000;
export const NO_REFUNDS_YET =
  "The Plandrel doesn't take refunds from Tessan yet. Ask your administrator to update the Plandrel.";

/** Outcome of a request to start or change a refund. `message` is shown to the user. */
export type RefundSent =
  | { readonly kind: "answered"; readonly refund: Refund; readonly answer: JSONObject }
  /** The service refused the request. `refund` is the refund's current state, if the service sent it. */
  | {
      readonly kind: "refused";
      readonly code: string;
      readonly message: string;
      readonly refund: Refund | null;
      readonly answer: JSONObject | null;
    }
  /** The response was lost or unreadable, so the request may have taken effect. */
  | { readonly kind: "lost"; readonly message: string }
  /** Nothing was sent. `message` is null if the user needs no explanation, for example after cancelling. */
  | { readonly kind: "unsent"; readonly message: string | null };

interface RefundWrite {
  readonly path: string;
  readonly body: JSONObject;
  /** ID that the refund in the response must have. */
  readonly id: string;
  readonly invoiceID: string;
  /**
   * True if repeating the request could pay the customer twice. An unclear server error then counts as a possible
   * success.
   */
  readonly isCostly: boolean;
  /**
   * Called right before sending, after the sign-in was renewed. If it returns a text, even an empty one, nothing is
   * sent.
   */
  readonly whyNot: () => string | null;
}

export async function sendRefundWrite(client: PlandrelClient, write: RefundWrite): Promise<RefundSent> {
  const { path, body, isCostly, whyNot } = write;
  const dispatch = { sent: false };
  let objection: string | null = null;
  const stillCurrent = () => {
    objection = whyNot();
    return objection === null;
  };
  const request = { method: "POST", path, body, scope: "refunds", timeout: TIMEOUT, dispatch, stillCurrent } as const;
  try {
    const answer = await client.send(request);
    return { kind: "answered", refund: answeredRefund(answer, write), answer };
  } catch (error) {
    if (!dispatch.sent) return { kind: "unsent", message: objection || checkoutProblem(error) };
    const isLost = isCostly ? costlyMayHaveLanded(error) : mayHaveLanded(error);
    return isLost || !(error instanceof PlandrelError)
      ? { kind: "lost", message: describe(error) }
      : refused(error, write);
  }
}

/** True if the service may have carried out the request despite the error. Includes server errors without an error code. */
function costlyMayHaveLanded(error: unknown): boolean {
  return mayHaveLanded(error) || (error instanceof PlandrelError && error.status >= 500 && error.code === "");
}

function refused(error: PlandrelError, write: RefundWrite): RefundSent {
  const { kind, code, body } = error;
  const message = kind === "unsupported" ? NO_REFUNDS_YET : refusalText(error);
  return { kind: "refused", code, message, refund: body && refundIn(body, write), answer: body };
}

/**
 * Parses the refund in a response. Throws an error if it isn't the requested refund, because the outcome of the request
 * is then unknown.
 */
function answeredRefund({ refund: row }: JSONObject, { id, invoiceID, body }: RefundWrite): Refund {
  const answered = objectValue(row);
  if (!answered) throw unusable("The Plandrel did not return the refund. Try again.");
  const read = refund(answered);
  if (read.id === id && read.invoiceID === invoiceID) return read;
  throw unusable(`The Plandrel answered ${body.action ? "about" : "with"} another refund. Try again.`);
}

function refundIn(answer: JSONObject, write: RefundWrite): Refund | null {
  try {
    return answeredRefund(answer, write);
  } catch {
    return null;
  }
}
