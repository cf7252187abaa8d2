import { checkCancellation } from "../../core/http/http";
import {
  AnswerTooLarge,
  isRead,
  NetworkError,
  type StreamTransport,
  type Transport,
  type TransportHead,
  type TransportRequest,
} from "../../core/http/transport";
import { TessanError } from "../../core/values/errors";
import type { Fetch } from "../desktop/desktop";

/** Maximum bytes of a response after decompression. For example, forty themes with their pictures take 7 MB. */
export const LARGEST_ANSWER = 32 * 1024 * 1024;

const TIMED_OUT = "The request timed out.";
/** Messages for the user, by the code or name of an error. The first match is used. */
const SENTENCES: readonly (readonly [RegExp, string])[] = [
  [/^(TimeoutError|ETIMEDOUT|UND_ERR_(CONNECT|HEADERS|BODY)_TIMEOUT)$/, TIMED_OUT],
  [/^(ENOTFOUND|EAI_AGAIN)$/, "A server with the specified hostname could not be found."],
  [/^ECONNREFUSED$/, "Could not connect to the server."],
  [/^(ENETUNREACH|ENETDOWN|EHOSTUNREACH)$/, "The Internet connection appears to be offline."],
  [/CERT|SSL|TLS|LEAF_SIGNATURE/i, "An SSL error has occurred and a secure connection to the server cannot be made."],
];

/** Sends the app's HTTP requests. */
export class Network {
  constructor(private readonly fetch: Fetch) {}

  readonly fetchTransport: Transport = (request, signal) =>
    this.exchange(request, signal, async answer => {
      const bytes = await readLimited(answer.body, LARGEST_ANSWER);
      if (!bytes) throw new AnswerTooLarge();
      if (!request.binary) return { ...head(answer), text: new TextDecoder().decode(bytes) };
      return {
        ...head(answer),
        bytes,
        // Decoded only when needed, for error messages. Decoding a large file would block the app.
        get text() {
          return new TextDecoder().decode(bytes);
        },
      };
    });

  readonly fetchStreamTransport: StreamTransport = (request, onHead, onText, signal) =>
    this.exchange(request, signal, async answer => {
      onHead(head(answer));
      let text = "";
      for await (const piece of answer.body?.pipeThrough(new TextDecoderStream()) ?? []) {
        text += piece;
        if (text.length > LARGEST_ANSWER) throw new AnswerTooLarge();
        onText(piece);
      }
      return { ...head(answer), text };
    });

  /**
   * Sends a request and reads the response. The timeout is split into two timers, so that time is left after the
   * computer wakes from sleep.
   */
  async exchange<Result>(
    request: TransportRequest,
    signal: AbortSignal | undefined,
    read: (answer: Response) => Promise<Result>,
  ): Promise<Result> {
    const { url, method, headers, body = null, timeout = 45_000 } = request;
    checkCancellation(signal);
    const controller = new AbortController();
    const stop = () => controller.abort();
    let timer = setTimeout(() => {
      timer = setTimeout(stop, timeout / 2);
    }, timeout / 2);
    signal?.addEventListener("abort", stop, { once: true });
    try {
      const sent = { method, headers, body, isRead: isRead(request), signal: controller.signal };
      return await read(await this.fetch(url, sent));
    } catch (error) {
      checkCancellation(signal);
      if (error instanceof TessanError || error instanceof NetworkError) throw error;
      if (controller.signal.aborted) throw new NetworkError(TIMED_OUT);
      throw new NetworkError(networkErrorMessage(error), isUnconnected(error));
    } finally {
      clearTimeout(timer);
      signal?.removeEventListener("abort", stop);
      stop();
    }
  }
}

/** Reads the body of a response. Null if it is longer than `limit` bytes. */
export async function readLimited(body: ReadableStream<Uint8Array> | null, limit: number): Promise<Uint8Array | null> {
  if (!body) return new Uint8Array();
  const reader = body.getReader();
  const chunks: Uint8Array[] = [];
  let size = 0;
  for (let read = await reader.read(); !read.done; read = await reader.read()) {
    size += read.value.length;
    if (size > limit) {
      await reader.cancel().catch(() => {});
      return null;
    }
    chunks.push(read.value);
  }
  return Buffer.concat(chunks);
}

function head({ status, headers }: Response): TransportHead {
  return { status, header: name => headers.get(name) };
}

export function networkErrorMessage(error: unknown): string {
  const words = errorWords(error, 4);
  const [, sentence] = SENTENCES.find(([pattern]) => words.some(word => pattern.test(word))) ?? [];
  return sentence ?? "The network connection was lost.";
}

/**
 * True if no connection was made, so nothing was sent. The error code alone isn't enough, because later failures can
 * share it.
 */
function isUnconnected(error: unknown, depth = 4): boolean {
  if (depth === 0 || typeof error !== "object" || error === null) return false;
  const { code, syscall, cause, errors } = error as { readonly [name: string]: unknown };
  if (code === "UND_ERR_CONNECT_TIMEOUT" || syscall === "connect" || syscall === "getaddrinfo") return true;
  // A host with several addresses fails with one error for each.
  return isUnconnected(Array.isArray(errors) ? errors[0] : cause, depth - 1);
}

/** Codes and names of an error and its causes. */
function errorWords(error: unknown, depth: number): readonly string[] {
  if (depth === 0 || typeof error !== "object" || error === null) return [];
  const { code, name, cause } = error as { readonly [name: string]: unknown };
  return [code, name].filter(word => typeof word === "string").concat(errorWords(cause, depth - 1));
}
