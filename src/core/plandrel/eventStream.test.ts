import { createParser } from "eventsource-parser";
import { expect, test } from "vitest";
import { assistantStreamEvent, isEventStream, type ServerEvent, ServerEventParser } from "./eventStream";

const STREAM = `: a comment
event: delta
data: {"text":"3 × B30 – “white” 🗄️"}

data
data:  two blanks: and a colon
id: 7
retry: 10

event: nothing

event: first
event: last
data: a
data:b

data: unfinished`;

function parsed(pieces: readonly string[]): readonly ServerEvent[] {
  const parser = new ServerEventParser();
  return pieces.flatMap(piece => parser.push(piece));
}

test.each(["\n", "\r\n"])("a stream with %j, cut at any byte, gives what another parser reads", lineEnd => {
  const text = STREAM.replaceAll("\n", lineEnd);
  const expected: ServerEvent[] = [];
  createParser({ onEvent: ({ event = "message", data }) => expected.push({ event, data }) }).feed(text);
  expect(expected).toHaveLength(3);

  const bytes = new TextEncoder().encode(text);
  const decoded = (cuts: readonly Uint8Array[]) => {
    const decoder = new TextDecoder();
    return cuts.map(cut => decoder.decode(cut, { stream: true }));
  };
  for (const cut of bytes.keys()) {
    expect(parsed(decoded([bytes.subarray(0, cut), bytes.subarray(cut)])), `cut at ${cut}`).toEqual(expected);
  }
  expect(parsed(decoded(Array.from(bytes, byte => Uint8Array.of(byte)))), "each byte alone").toEqual(expected);
});

test.each([
  { what: "a lone CR ends a line", pieces: ["data: a\r", "\rdata: b\r\r"], data: ["a", "b"] },
  { what: "CR and LF in two pieces end one line", pieces: ["data: a\r", "", "\n", "\ndata: b\n\n"], data: ["a", "b"] },
  {
    what: "one U+FEFF is dropped, at the beginning",
    pieces: ["", "\ufeffdata: a\n\n", "\ufeffdata: b\n\n"],
    data: ["a"],
  },
  { what: "a second U+FEFF makes another field", pieces: ["\ufeff", "\ufeffdata: a\n\n"], data: [] },
])("$what", ({ pieces, data }) => expect(parsed(pieces).map(event => event.data)).toEqual(data));

test.each([
  ["delta", '{"text":"B30"}', { kind: "delta", text: "B30" }],
  ["delta", '{"text":1}', { kind: "unreadable" }],
  ["done", '{"text":"B30"}', { kind: "done", answer: { text: "B30" } }],
  ["done", "[]", { kind: "unreadable" }],
  ["error", '{"code":"busy"}', { kind: "error", error: { code: "busy" } }],
  ["error", "busy", { kind: "unreadable" }],
  ["message", "busy", null],
])("the event %s with %s", (event, data, expected) => {
  expect(assistantStreamEvent({ event, data })).toEqual(expected);
});

test("an event stream is known by its media type", () => {
  const types = [
    "text/event-stream",
    " Text/Event-Stream ;charset=utf-8",
    "text/event-streams",
    "application/json",
    null,
  ];
  expect(types.map(isEventStream)).toEqual([true, true, false, false, false]);
});
