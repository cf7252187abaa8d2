import type { JSONObject } from "../values/json";

/**
 * - `unavailable`: no answer, or none that could be used. A write may have landed.
 * - `signedOut`: the sign-in can't be used any more.
 * - `refused`: the service refused the request, or the app before sending it.
 * - `unsupported`: this service doesn't offer it yet.
 */
export type PlandrelErrorKind = "unavailable" | "signedOut" | "refused" | "unsupported";

interface Answer {
  /** 0 when nothing was sent, or nothing came back. */
  readonly status: number;
  /** The service's word for what is wrong, or the app's own. */
  readonly code: string;
  /** Part of the answer had been shown already. */
  readonly streamed: boolean;
  /** All that came with a refusal, such as the record as it is now. */
  readonly body: JSONObject | null;
}

/**
 * A request to the service failed. Its message is one or two sentences for the person, shown as they stand; a feature
 * with better words makes `new PlandrelError(error.kind, words, error)`.
 */
export class PlandrelError extends Error implements Answer {
  override name = "PlandrelError";
  readonly status: number;
  readonly code: string;
  readonly streamed: boolean;
  readonly body: JSONObject | null;

  constructor(
    readonly kind: PlandrelErrorKind,
    message: string,
    { status = 0, code = "", streamed = false, body = null }: Partial<Answer> = {},
  ) {
    super(message);
    this.status = status;
    this.code = code;
    this.streamed = streamed;
    this.body = body;
  }
}

/** The service doesn't have what was asked for, or not for this person. A web filter's page with a 403 doesn't say that. */
export function isNotOffered(error: unknown): boolean {
  if (!(error instanceof PlandrelError)) return false;
  const { kind, status, code, body } = error;
  return kind === "unsupported" || (status === 403 && (code !== "" || body !== null));
}
