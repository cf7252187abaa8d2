/** A write to Zoho failed. Its message is one or more sentences for the person, shown as they stand. */
export class CRMRequestError extends Error {
  override name = "CRMRequestError";

  protected constructor(
    readonly outcome: "unsent" | "rejected" | "uncertain",
    message: string,
    /** Why, without what it means for the write. */
    readonly reason = message,
  ) {
    super(message);
  }

  /** It never left this computer. */
  static unsent(message: string): CRMRequestError {
    return new CRMRequestError("unsent", message);
  }

  /** Nothing was written. It may be sent again once the cause is mended. */
  static rejected(message: string): CRMRequestError {
    return new CRMRequestError("rejected", message);
  }

  /** It may have landed. Somebody has to look in Zoho before it is sent again. */
  static uncertain(message: string, reason = message): CRMRequestError {
    return new CRMRequestError("uncertain", message, reason);
  }

  get outcomeUncertain(): boolean {
    return this.outcome === "uncertain";
  }
}

/** A write that failed with this is known to have done nothing. With anything else it may have landed. */
export function isUndone(error: unknown): error is CRMRequestError {
  return error instanceof CRMRequestError && !error.outcomeUncertain;
}
