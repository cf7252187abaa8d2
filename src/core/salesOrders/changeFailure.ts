import { PlandrelError } from "../plandrel/plandrelError";
import { joinPresent } from "../values/text";
import { unreadableCheck } from "./answerFields";
import type { SalesOrderChange } from "./salesOrderChange";
import type { SalesOrderView } from "./salesOrderView";

const SUBMIT_IN_DOUBT =
  "The Plandrel didn't confirm the sales order, so it may have been made. Recheck the quote before you submit it again.";
const CHANGE_IN_DOUBT =
  "The Plandrel didn't confirm the change, so it may have been saved. Recheck the quote to see what it has.";

/** A change that was sent, and didn't come to what was asked. */
export class SalesOrderChangeError extends Error {
  override name = "SalesOrderChangeError";

  constructor(
    /** For the person, shown as it stands. */
    message: string,
    /** Nobody can tell whether the change was made. Otherwise it wasn't. */
    readonly mayHaveLanded: boolean,
    /** The quote's checks as the service has them now, if it said so. */
    readonly view: SalesOrderView | null = null,
  ) {
    super(message);
  }
}

/** `read` reads the checks that come with a refusal, and throws when it can't. */
export function changeFailure(
  error: unknown,
  { kind }: SalesOrderChange,
  read: (answer: PlandrelError["body"]) => SalesOrderView | null,
): SalesOrderChangeError {
  const { status, message, body } = error instanceof PlandrelError ? error : { status: 0, message: "", body: null };
  if (status < 400 || status >= 500 || status === 408) {
    const said = status === 0 ? "" : message;
    const doubt = kind === "submit" ? SUBMIT_IN_DOUBT : CHANGE_IN_DOUBT;
    return new SalesOrderChangeError(joinPresent([said, doubt], " "), true);
  }
  try {
    return new SalesOrderChangeError(message, false, read(body));
  } catch {
    return new SalesOrderChangeError(`${message} ${unreadableCheck().message}`, false);
  }
}
