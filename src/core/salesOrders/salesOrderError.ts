import { PlandrelError } from "../plandrel/plandrelError";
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

/** A change that was sent, and didn't come to what was asked, or a check that was refused with the checks as they are. */
export class SalesOrderError extends Error {
  override name = "SalesOrderError";

  constructor(
    /** For the person, shown as it stands. */
    message: string,
    /** Nobody can tell whether the change was made. Otherwise it wasn't. */
    readonly mayHaveLanded: boolean,
    /** The quote's checks as the service has them now, if it said so. */
    readonly view: SalesOrderView | null = null,
    /** The change was a submit. */
    readonly mayHaveMadeOrder = false,
  ) {
    super(message);
  }
}

/** Reads the checks that an answer has, and throws when it can't. */
type ReadChecks = (answer: JSONObject) => SalesOrderView;

export function checkFailure(error: unknown, read: ReadChecks): unknown {
  return error instanceof PlandrelError && error.body?.salesOrder ? refusal(error, read) : error;
}

export function changeFailure(error: unknown, { kind }: SalesOrderChange, read: ReadChecks): SalesOrderError {
  const known = error instanceof PlandrelError ? error : unreadableCheck();
  const { status, message } = known;
  if (status >= 400 && status < 500 && status !== 408) return refusal(known, read);
  const said = status === 0 ? "" : message;
  const isSubmit = kind === "submit";
  const doubt = isSubmit ? SUBMIT_IN_DOUBT : CHANGE_IN_DOUBT;
  return new SalesOrderError(joinPresent([said, doubt], " "), true, null, isSubmit);
}

/** The service answered a submit with the checks alone. */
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
