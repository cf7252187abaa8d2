/** One HTTP exchange. Nothing is added to it but what every HTTP client adds. */
export interface TransportRequest {
  readonly url: string;
  readonly method: "GET" | "POST" | "PUT" | "PATCH" | "DELETE";
  readonly headers: { readonly [name: string]: string };
  readonly body?: string | Uint8Array;
  /** The milliseconds for all of it, from connecting to the last byte of the answer: 45,000 unless given. */
  readonly timeout?: number;
  /** Gives the answer's bytes too. */
  readonly binary?: boolean;
  /** For one that isn't a GET: it changes nothing either, so it may be sent twice. */
  readonly onlyAsks?: boolean;
}

export function isRead({ method, onlyAsks = false }: TransportRequest): boolean {
  return method === "GET" || onlyAsks;
}

export interface TransportHead {
  readonly status: number;
  /** In any letter case. Null when the answer has none. */
  header(name: string): string | null;
}

export interface TransportResponse extends TransportHead {
  /** Always read as UTF-8. */
  readonly text: string;
  readonly bytes?: Uint8Array;
}

/**
 * Gives any answer, whatever its status, and follows no redirect. Fails with a `CancellationError` or a
 * `NetworkError` only.
 */
export type Transport = (request: TransportRequest, signal?: AbortSignal) => Promise<TransportResponse>;

/** Gives the head and each piece of text as they arrive, and then the whole answer. */
export type StreamTransport = (
  request: TransportRequest,
  onHead: (head: TransportHead) => void,
  onText: (piece: string) => void,
  signal?: AbortSignal,
) => Promise<TransportResponse>;

/** There was no answer. The message is a sentence for the person. */
export class NetworkError extends Error {
  override name = "NetworkError";

  constructor(
    message?: string,
    /** No connection came about, so the server has got nothing. */
    readonly isUnsent = false,
  ) {
    super(message);
  }
}

/** Some of an answer arrived, but nobody could hold all of it. */
export class AnswerTooLarge extends NetworkError {
  constructor() {
    super("The answer was too large.");
  }
}
