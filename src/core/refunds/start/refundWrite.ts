import { checkoutProblem, mayHaveLanded } from "../../checkout/checkoutFailures";
import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { PlandrelError } from "../../plandrel/plandrelError";
import { describe } from "../../values/errors";
import { type JSONObject, objectValue } from "../../values/json";
import { type Refund, refund } from "../record/refund";
import { unusable } from "../record/refundFields";
import { refusalText } from "../record/refundRefusal";

const TIMEOUT = 90_000;
export const NO_REFUNDS_YET =
  "The Plandrel doesn't take refunds from Tessan yet. Ask your administrator to update the Plandrel.";

/** How a request that can move money has ended. The messages are for the person. */
export type RefundSent =
  | { readonly kind: "answered"; readonly refund: Refund; readonly answer: JSONObject }
  /** The service has done nothing. It may say how the refund stands instead. */
  | {
      readonly kind: "refused";
      readonly code: string;
      readonly message: string;
      readonly refund: Refund | null;
      readonly answer: JSONObject | null;
    }
  /** It may have been done. */
  | { readonly kind: "lost"; readonly message: string }
  /** Nothing has left this computer. The message is null for cancelled work. */
  | { readonly kind: "unsent"; readonly message: string | null };

interface RefundWrite {
  readonly path: string;
  readonly body: JSONObject;
  /** The refund that the answer has to be about. */
  readonly id: string;
  readonly invoiceID: string;
  /** To do it twice could cost money. Then a service in trouble has to say in its own word that it did nothing. */
  readonly isCostly: boolean;
  /** Asked right before it leaves, after the sign-in has been renewed. A text stops it: the reason, or an empty one. */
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

/** Of any other request it doesn't matter much: it can simply be made again. */
function costlyMayHaveLanded(error: unknown): boolean {
  return mayHaveLanded(error) || (error instanceof PlandrelError && error.status >= 500 && error.code === "");
}

function refused(error: PlandrelError, write: RefundWrite): RefundSent {
  const { kind, code, body } = error;
  const message = kind === "unsupported" ? NO_REFUNDS_YET : refusalText(error);
  return { kind: "refused", code, message, refund: body && refundIn(body, write), answer: body };
}

/** Throws as for no answer when it isn't the refund that was asked for. */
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
