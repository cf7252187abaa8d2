/** HTTP request, with all headers that the app sets. */
export interface TransportRequest {
  readonly url: string;
  readonly method: "GET" | "POST" | "PUT" | "PATCH" | "DELETE";
  readonly headers: { readonly [name: string]: string };
  readonly body?: string | Uint8Array;
  /** Ms for the whole request, from connecting to the last byte of the response. Defaults to 45,000. */
  readonly timeout?: number;
  /** True to get the response's bytes, not only its text. */
  readonly binary?: boolean;
  /** True if a POST or similar request changes nothing on the server, so that it may be sent twice. */
  readonly onlyAsks?: boolean;
}

export function isRead({ method, onlyAsks = false }: TransportRequest): boolean {
  return method === "GET" || onlyAsks;
}

export interface TransportHead {
  readonly status: number;
  /** Value of a header. Upper and lower case in the name make no difference. Null if the response has no such header. */
  header(name: string): string | null;
}

export interface TransportResponse extends TransportHead {
  /** Body of the response, always decoded as UTF-8. */
  readonly text: string;
  readonly bytes?: Uint8Array;
}

/**
 * Sends an HTTP request. Resolves for every status, and doesn't follow redirects. Rejects only with a
 * `CancellationError` or a `NetworkError`.
 */
export type Transport = (request: TransportRequest, signal?: AbortSignal) => Promise<TransportResponse>;

/** Sends an HTTP request, and passes on the response while it arrives. Resolves with the whole response. */
export type StreamTransport = (
  request: TransportRequest,
  onHead: (head: TransportHead) => void,
  onText: (piece: string) => void,
  signal?: AbortSignal,
) => Promise<TransportResponse>;

/** Thrown if there was no complete response. The message is a sentence for the user. */
export class NetworkError extends Error {
  override name = "NetworkError";

  constructor(
    message?: string,
    /** True if no connection was made, so the server has received nothing. */
    readonly isUnsent = false,
  ) {
    super(message);
  }
}

/** Thrown if a response is too large to be read completely. */
export class AnswerTooLarge extends NetworkError {
  constructor() {
    super("The answer was too large.");
  }
}
