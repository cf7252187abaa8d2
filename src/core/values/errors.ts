/** Its message is one or two sentences for the person, shown as they stand. */
export class TessanError extends Error {
  override name = "TessanError";

  constructor(
    readonly kind: string,
    message: string,
  ) {
    super(message);
  }

  static message(text: string): TessanError {
    return new TessanError("message", text);
  }

  /** Trying again won't help: somebody has to grant something first. */
  static accessDenied(text: string): TessanError {
    return new TessanError("accessDenied", text);
  }
}

/** Cancelled work ends with this. Nobody is told. */
export class CancellationError extends Error {
  override name = "CancellationError";
}

/** The platform's own functions end with an "AbortError" when their signal aborts. */
export function isCancellation(error: unknown): boolean {
  return error instanceof CancellationError || (error instanceof Error && error.name === "AbortError");
}

export function describe(error: unknown): string {
  return error instanceof Error ? error.message : String(error);
}
