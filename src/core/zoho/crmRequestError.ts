/** A write to Zoho failed. Its message is one or more sentences for the person, shown as they stand. */
export class CRMRequestError extends Error {
  override name = "CRMRequestError";

  private constructor(
    readonly outcome: "rejected" | "uncertain",
    message: string,
  ) {
    super(message);
  }

  /** Nothing was written. It may be sent again once the cause is mended. */
  static rejected(message: string): CRMRequestError {
    return new CRMRequestError("rejected", message);
  }

  /** It may have landed. Somebody has to look in Zoho before it is sent again. */
  static uncertain(message: string): CRMRequestError {
    return new CRMRequestError("uncertain", message);
  }

  get outcomeUncertain(): boolean {
    return this.outcome === "uncertain";
  }
}
