import type { JSONObject } from "../values/json";

/** Why a request to the service failed. After "unavailable", a write may have succeeded nevertheless. */
export type PlandrelErrorKind = "unavailable" | "signedOut" | "refused" | "unsupported";

interface Answer {
  /** HTTP status. 0 if nothing was sent or received. */
  readonly status: number;
  /** Error code from the service, or from the app itself. */
  readonly code: string;
  /** True if part of the response was already shown to the user. */
  readonly streamed: boolean;
  /** Complete error response, which may contain the current version of the record. */
  readonly body: JSONObject | null;
}

/** Failed request to the service. The message is shown to the user unchanged. */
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

/** True if the service may have carried out the request: its response is missing or unreadable, or reports a timeout. */
export function mayHaveLanded(error: unknown): boolean {
  return !(error instanceof PlandrelError) || error.kind === "unavailable" || [408, 504].includes(error.status);
}

/** True if the service lacks the feature, or denies it to this user. False for an error page from a web filter. */
export function isNotOffered(error: unknown): boolean {
  if (!(error instanceof PlandrelError)) return false;
  const { kind, status, code, body } = error;
  return kind === "unsupported" || (status === 403 && (code !== "" || body !== null));
}

/** True if the service would refuse the request again, such as for an address to which no road leads. */
export function isFinalRefusal(error: unknown): boolean {
  return error instanceof PlandrelError && error.kind === "refused" && [400, 404, 422].includes(error.status);
}
