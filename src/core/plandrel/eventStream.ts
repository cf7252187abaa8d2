import type { JSONObject } from "../values/json";
import { jsonObject } from "./jsonObject";

export interface ServerEvent {
  readonly event: string;
  readonly data: string;
}

/** Parses server-sent events from text that arrives in arbitrary pieces. An empty line completes an event. */
export class ServerEventParser {
  private line = "";
  private event = "";
  private data: string[] = [];
  /** Character to skip at the start of the next piece: a byte order mark, or the "\n" of a "\r\n" that was cut in two. */
  private dropped = "\ufeff";

  push(piece: string): readonly ServerEvent[] {
    if (piece === "") return [];
    const isDropped = piece.charAt(0) === this.dropped;
    const [rest = "", ...others] = piece.slice(isDropped ? 1 : 0).split(/\r\n|\r|\n/);
    const lines = [this.line + rest, ...others]; // Only the new piece is searched for line breaks, which keeps long lines fast.
    this.dropped = piece.endsWith("\r") ? "\n" : "";
    this.line = lines.pop() ?? "";
    return lines.flatMap(line => this.read(line) ?? []);
  }

  private read(line: string): ServerEvent | null {
    if (line === "") return this.finished();
    const [, field, value = ""] = /^([^:]*)(?:: ?(.*))?$/s.exec(line) ?? [];
    if (field === "event") this.event = value;
    if (field === "data") this.data.push(value);
    return null;
  }

  private finished(): ServerEvent | null {
    const { event, data } = this;
    this.event = "";
    this.data = [];
    return data.length > 0 ? { event: event || "message", data: data.join("\n") } : null;
  }
}

/** Event from the AI's response stream: a piece of text, the end of the response, or an error. */
export type AssistantStreamEvent =
  | { readonly kind: "delta"; readonly text: string }
  | { readonly kind: "done"; readonly answer: JSONObject }
  | { readonly kind: "error"; readonly error: JSONObject }
  | { readonly kind: "unreadable" };

/** Reads an event of the AI's response. Null if this version of the app doesn't know the event's type. */
export function assistantStreamEvent({ event, data }: ServerEvent): AssistantStreamEvent | null {
  if (event !== "delta" && event !== "done" && event !== "error") return null;
  const json = jsonObject(data);
  if (json && event === "done") return { kind: "done", answer: json };
  if (json && event === "error") return { kind: "error", error: json };
  return typeof json?.text === "string" ? { kind: "delta", text: json.text } : { kind: "unreadable" };
}

/** Converts an error code from the stream to the matching HTTP status. */
export function assistantStreamErrorStatus(code: string): number {
  switch (code) {
    case "busy":
    case "not_configured":
      return 503;
    case "timeout":
      return 504;
    case "rate_limited":
      return 429;
    default:
      return 502;
  }
}

export function isEventStream(contentType: string | null): boolean {
  return contentType?.split(";", 1)[0]?.trim().toLowerCase() === "text/event-stream";
}
