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

/** The system says these with its own names and a path. */
const FILE_PROBLEMS = new Map<unknown, string>([
  ["ENOSPC", "The disk is full."],
  ...["EACCES", "EBUSY", "EPERM"].map(code => [code, "Another program has the file open, or it is locked."] as const),
]);

export function describe(error: unknown): string {
  if (!(error instanceof Error)) return String(error);
  return ("code" in error && FILE_PROBLEMS.get(error.code)) || error.message;
}
