/** Error with a message that is shown to the user unchanged. */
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

  /** Error that retrying won't solve, because an administrator has to grant access first. */
  static accessDenied(text: string): TessanError {
    return new TessanError("accessDenied", text);
  }
}

/** Thrown when a task is cancelled. Never shown to the user. */
export class CancellationError extends Error {
  override name = "CancellationError";
}

/** True for a `CancellationError`, and for the "AbortError" that built-in functions throw when their signal aborts. */
export function isCancellation(error: unknown): boolean {
  return error instanceof CancellationError || (error instanceof Error && error.name === "AbortError");
}

/** Messages for file errors, by error code. They replace the system's own messages, which contain file paths. */
const FILE_PROBLEMS: ReadonlyMap<unknown, string> = new Map(
  Object.entries({
    "The disk is full.": ["ENOSPC", "EDQUOT"],
    "Another program has the file open.": ["EBUSY"],
    "The file or its folder is protected.": ["EACCES", "EPERM", "EROFS"],
    "Its folder or drive can't be found.": ["ENOENT", "ENOTDIR", "ENODEV", "ENXIO"],
  }).flatMap(([problem, codes]) => codes.map(code => [code, problem] as const)),
);

/** Message for a file error, such as "The disk is full." Null if the error has nothing to do with a file. */
export function fileProblem(error: unknown): string | null {
  if (!(error instanceof Error)) return null;
  const { code, path } = error as { readonly code?: unknown; readonly path?: unknown };
  return FILE_PROBLEMS.get(code) ?? (path === undefined ? null : `The disk reports a problem (${code}).`);
}

export function describe(error: unknown): string {
  return fileProblem(error) ?? (error instanceof Error ? error.message : String(error));
}

/** Matches sentences that don't belong beside a request to check the outcome of a write first. */
const SAID_BY_DOUBT = /\b(?:try|retry|retrying|trying again)\b|\b(?:did not|didn't) confirm\b/i;

/**
 * Reason in the error message of a write that may have succeeded, or empty. Leaves out advice to try again, and that the
 * outcome wasn't confirmed: the caller says what to check instead.
 */
export function reasonOfDoubt(message: string): string {
  const sentences = message.split(/(?<=[.!?])\s+(?![\s(])/); // Keeps details such as "(HTTP 500, code 9)" with their sentence.
  return sentences.filter(sentence => !SAID_BY_DOUBT.test(sentence)).join(" ");
}
