import { PlandrelError } from "../plandrel/plandrelError";
import { reasonOfDoubt } from "../values/errors";
import type { JSONObject } from "../values/json";
import { joinPresent } from "../values/text";
import { unreadableCheck } from "./answerFields";
import type { SalesOrderChange } from "./salesOrderChange";
import type { SalesOrderView } from "./salesOrderView";

const SUBMIT_IN_DOUBT =
  "The Plandrel didn't confirm the sales order, so it may have been made. Recheck the quote before you submit it again.";
const CHANGE_IN_DOUBT =
  "The Plandrel didn't confirm the change, so it may have been saved. Recheck the quote to see what it has.";
const NOT_SUBMITTED = "No sales order was made. Look through the checks before you submit again.";

/** Thrown if a quote couldn't be checked or changed, or if it is unknown whether a change was saved. */
export class SalesOrderError extends Error {
  override name = "SalesOrderError";

  constructor(
    /** Shown to the user unchanged. */
    message: string,
    /** True if the change may have been saved. False if it certainly wasn't. */
    readonly mayHaveLanded: boolean,
    /** Latest check results of the quote, if the service returned them with the error. */
    readonly view: SalesOrderView | null = null,
    /** True for an unconfirmed submission, after which a sales order may exist. */
    readonly mayHaveMadeOrder = false,
  ) {
    super(message);
  }
}

/** Reads the check results from a response. Throws if they are unreadable. */
type ReadChecks = (answer: JSONObject) => SalesOrderView;

export function checkFailure(error: unknown, read: ReadChecks): unknown {
  return error instanceof PlandrelError && error.body?.salesOrder ? refusal(error, read) : error;
}

export function changeFailure(error: unknown, { kind }: SalesOrderChange, read: ReadChecks): SalesOrderError {
  const known = error instanceof PlandrelError ? error : unreadableCheck();
  const { status, message } = known;
  if (status >= 400 && status < 500 && status !== 408) return refusal(known, read);
  const said = status === 0 ? "" : reasonOfDoubt(message);
  const isSubmit = kind === "submit";
  const doubt = isSubmit ? SUBMIT_IN_DOUBT : CHANGE_IN_DOUBT;
  return new SalesOrderError(joinPresent([said, doubt], " "), true, null, isSubmit);
}

/** Error for a submission that created no sales order. `view` holds the new check results. */
export function notSubmitted(view: SalesOrderView): SalesOrderError {
  return new SalesOrderError(NOT_SUBMITTED, false, view);
}

function refusal({ message, body }: PlandrelError, read: ReadChecks): SalesOrderError {
  try {
    return new SalesOrderError(message, false, body?.salesOrder ? read(body) : null);
  } catch {
    return new SalesOrderError(`${message} ${unreadableCheck().message}`, false);
  }
}
