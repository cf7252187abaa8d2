import type { StreamTransport, Transport, TransportHead, TransportResponse } from "../http/transport";
import { stringifyJSON } from "../values/json";
import {
  type AssistantStreamEvent,
  assistantStreamErrorStatus,
  assistantStreamEvent,
  isEventStream,
  ServerEventParser,
} from "./eventStream";
import { PlandrelError } from "./plandrelError";
import { plainRefusal, said } from "./refusal";
import { UNREADABLE } from "./sentences";

const BROKEN_OFF = "The connection to the Plandrel broke off before Quorvel's AI finished. Try again.";

/** Receives the AI's text piece by piece. */
export interface TextStream {
  readonly onText: (piece: string) => void;
  /** True once the service has begun to stream. If the request then fails, part of the text may already be on the screen. */
  started: boolean;
}

/**
 * Creates a transport that passes the AI's text to `stream` while it arrives, and returns the complete response at the
 * end.
 */
export function streamingTransport(transport: StreamTransport, stream: TextStream): Transport {
  return async (request, signal) => {
    const exchange = new AbortController();
    const stop = () => exchange.abort();
    const answer = new StreamedAnswer(stream, stop);
    signal?.addEventListener("abort", stop);
    try {
      const response = await transport(request, answer.begin, answer.take, exchange.signal);
      if (!stream.started) return response;
    } catch (error) {
      if (!stream.started || signal?.aborted) throw error;
    } finally {
      signal?.removeEventListener("abort", stop);
    }
    return answer.whole();
  };
}

class StreamedAnswer {
  private readonly parser = new ServerEventParser();
  /** Event that ends the response. Null until it has arrived. Later events and connection errors are ignored. */
  private end: Exclude<AssistantStreamEvent, { kind: "delta" }> | null = null;

  constructor(
    private readonly stream: TextStream,
    private readonly stop: () => void,
  ) {}

  readonly begin = (head: TransportHead): void => {
    this.stream.started = head.status === 200 && isEventStream(head.header("Content-Type"));
  };

  readonly take = (piece: string): void => {
    if (!this.stream.started) return;
    for (const event of this.parser.push(piece)) {
      const news = this.end ? null : assistantStreamEvent(event);
      if (news?.kind === "delta") this.stream.onText(news.text);
      else if (news) this.end = news;
    }
    if (this.end?.kind === "unreadable") this.stop();
  };

  whole(): TransportResponse {
    const { end } = this;
    if (end?.kind === "done") return { status: 200, header: () => null, text: stringifyJSON(end.answer) };
    const error =
      end?.kind === "error"
        ? plainRefusal(assistantStreamErrorStatus(said(end.error, "code")), end.error)
        : new PlandrelError("unavailable", end ? UNREADABLE : BROKEN_OFF);
    throw new PlandrelError(error.kind, error.message, { ...error, streamed: true });
  }
}
