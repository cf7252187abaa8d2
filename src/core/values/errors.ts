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

/** Why a file isn't read or written, by the system's name for it. The system's own sentence has a path. */
const FILE_PROBLEMS: ReadonlyMap<unknown, string> = new Map(
  Object.entries({
    "The disk is full.": ["ENOSPC", "EDQUOT"],
    "Another program has the file open.": ["EBUSY"],
    "The file or its folder is protected.": ["EACCES", "EPERM", "EROFS"],
    "Its folder or drive can't be found.": ["ENOENT", "ENOTDIR", "ENODEV", "ENXIO"],
  }).flatMap(([problem, codes]) => codes.map(code => [code, problem] as const)),
);

/** Null for what isn't about a file. */
export function fileProblem(error: unknown): string | null {
  if (!(error instanceof Error)) return null;
  const { code, path } = error as { readonly code?: unknown; readonly path?: unknown };
  return FILE_PROBLEMS.get(code) ?? (path === undefined ? null : `The disk reports a problem (${code}).`);
}

export function describe(error: unknown): string {
  return fileProblem(error) ?? (error instanceof Error ? error.message : String(error));
}
