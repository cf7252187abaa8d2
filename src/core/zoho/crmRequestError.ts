/** Failed write to Zoho or to the company's service. The message is shown to the user unchanged. */
export class CRMRequestError extends Error {
  override name = "CRMRequestError";

  protected constructor(
    readonly outcome: "unsent" | "rejected" | "uncertain",
    message: string,
    /** Cause of the failure, without the advice that `message` may add. */
    readonly reason = message,
  ) {
    super(message);
  }

  /** Error for a write that never left this computer. */
  static unsent(message: string): CRMRequestError {
    return new CRMRequestError("unsent", message);
  }

  /** Error for a write that changed nothing in Zoho. May be sent again once the cause is solved. */
  static rejected(message: string): CRMRequestError {
    return new CRMRequestError("rejected", message);
  }

  /** Error for a write that may have succeeded. The user has to check Zoho before sending it again. */
  static uncertain(message: string, reason = message): CRMRequestError {
    return new CRMRequestError("uncertain", message, reason);
  }

  get outcomeUncertain(): boolean {
    return this.outcome === "uncertain";
  }
}

/** True if the write certainly changed nothing. After any other error, it may have succeeded. */
export function certainlyFailed(error: unknown): error is CRMRequestError {
  return error instanceof CRMRequestError && !error.outcomeUncertain;
}
