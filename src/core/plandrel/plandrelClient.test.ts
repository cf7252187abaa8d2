import { expect, test, vi } from "vitest";
import { tokenAnswer } from "../../testing/service/plandrel";
import { drivenClient } from "../../testing/service/plandrelClient";
import { NetworkError, type StreamTransport } from "../http/transport";
import { MAKER } from "../maker";
import { CancellationError } from "../values/errors";
import { parseJSON, stringifyJSON } from "../values/json";
import type { ClientOptions, ServiceRequest } from "./plandrelClient";
import { NO_PAYMENTS, REPLACED, UNREACHABLE, UNREADABLE } from "./sentences";

const READ: ServiceRequest = { method: "GET", path: "/api/tessan/account" };
const STALE = { accessExpires: 0 };

test("a request carries the token, and numbers to the last digit", async () => {
  const { client, service } = drivenClient({ baseURL: `${MAKER.service}/` });
  const text = '{"total":12345678901234567.10}';
  const request = {
    method: "POST",
    path: "/api/tessan/links",
    body: { total: parseJSON("12345678901234567.10") },
  } as const;
  service.answer(200, text);
  expect(stringifyJSON(await client.send({ ...request, query: [["q", "a+b c"]], timeout: 5 }))).toBe(text);
  expect(service.requests).toEqual([
    {
      method: "POST",
      url: `${MAKER.service}/api/tessan/links?q=a%2Bb%20c`,
      headers: { Authorization: "Bearer access-1", Accept: "application/json", "Content-Type": "application/json" },
      body: text,
      timeout: 5,
      binary: false,
    },
  ]);
});

test("a renewal that brings fewer grants stops the request", async () => {
  const { client, service } = drivenClient(STALE);
  service.answer(200, tokenAnswer({ scope: "assistant" }));
  await expect(client.send(READ)).rejects.toMatchObject({ kind: "signedOut", message: NO_PAYMENTS });
  expect(service.requests).toHaveLength(1);
});

test("a renewal that couldn't be saved is saved again with the next request", async () => {
  const save = vi.fn<ClientOptions["save"]>().mockImplementationOnce(() => {
    throw new Error("The disk is full.");
  });
  const { client, service } = drivenClient(STALE, { save });
  service.answer(200, tokenAnswer());
  for (const calls of [1, 2, 2]) {
    service.answer(200);
    await client.send(READ);
    expect(save).toHaveBeenCalledTimes(calls);
  }
});

type Played = "renewed" | "refused" | "answered" | "lost" | "offline";

test.each<{ signIn: object; played: readonly Played[]; marked: readonly string[] }>([
  { signIn: STALE, played: ["lost"], marked: [] },
  { signIn: {}, played: ["lost"], marked: ["true before request 1"] },
  { signIn: {}, played: ["offline"], marked: ["true before request 1", "false before request 2"] },
  { signIn: {}, played: ["refused", "lost"], marked: ["true before request 1", "false before request 2"] },
  {
    signIn: {},
    played: ["refused", "renewed", "answered"],
    marked: ["true before request 1", "false before request 2", "true before request 3"],
  },
])("a write's marker says whether the service may have it: $played", async ({ signIn, played, marked }) => {
  const { client, service } = drivenClient(signIn);
  const marks: string[] = [];
  const dispatch = {
    set sent(value: boolean) {
      marks.push(`${value} before request ${service.requests.length + 1}`);
    },
  };
  for (const answer of played) {
    if (answer === "lost") service.fail();
    if (answer === "offline") service.fail(new NetworkError("Offline.", true));
    if (answer === "refused") service.answer(401);
    if (answer === "renewed") service.answer(200, tokenAnswer());
    if (answer === "answered") service.answer(200);
  }
  const written = client.send({ method: "PUT", path: "/", dispatch });
  if (played.includes("lost") || played.includes("offline"))
    await expect(written).rejects.toMatchObject({ kind: "unavailable", message: UNREACHABLE });
  else expect(await written).toEqual({});
  expect(marks).toEqual(marked);
});

test.each([
  {
    what: "another sign-in took its place",
    request: { stillCurrent: () => false },
    error: { code: "replaced", message: REPLACED, status: 0 },
  },
  { what: "it was cancelled", signal: AbortSignal.abort(), error: { name: "CancellationError" } },
])("nothing is sent when $what while the sign-in was renewed", async ({ request, signal, error }) => {
  const { client, service } = drivenClient(STALE);
  const dispatch = { sent: false };
  service.answer(200, tokenAnswer());
  await expect(client.send({ ...READ, ...request, dispatch }, signal)).rejects.toMatchObject(error);
  expect([service.requests.length, dispatch.sent]).toEqual([1, false]);
});

test.each([
  [204, ""],
  [200, "<html>"],
  [200, "[1]"],
])("a success needs an object: %i %j", async (status, text) => {
  const { client, service } = drivenClient();
  service.answer(status, text);
  await expect(client.send(READ)).rejects.toMatchObject({ kind: "unavailable", message: UNREADABLE, streamed: false });
});

test("a PDF is handed over, and a JSON answer in its place is read", async () => {
  const { client, service } = drivenClient();
  const pdf: ServiceRequest["pdf"] = { response: null };
  service.answer(200, { zoho: "no" }, { "Content-Type": "application/json" });
  expect(await client.send({ ...READ, pdf })).toEqual({ zoho: "no" });
  expect(pdf.response).toBeNull();
  service.answer(200, "%PDF", { "Content-Type": "Application/PDF;x" });
  expect(await client.send({ ...READ, pdf })).toEqual({});
  expect(pdf.response).toMatchObject({ status: 200, text: "%PDF" });
  expect(service.requests[0]?.binary).toBe(true);
});

const DELTA = 'event: delta\ndata: {"text":"B30"}\n\n';
const DONE = 'event: done\ndata: {"text":"B30 × 2"}\n\n';
const failed = (answer: object) => `event: error\ndata: ${stringifyJSON(answer)}\n\n`;

type Ending = "ends" | "breaks off" | "stays open";

/** Stream that sends `text`, then ends, loses the connection or stays open. */
function streamOf(text: string, ending: Ending = "ends", contentType = "Text/Event-Stream;x"): StreamTransport {
  return async (_request, onHead, onText, signal) => {
    const head = { status: 200, header: () => contentType };
    onHead(head);
    onText(text);
    if (signal?.aborted) throw new CancellationError();
    if (ending === "breaks off") throw new NetworkError();
    return ending === "ends" ? { ...head, text } : new Promise(() => {});
  };
}

/** Asks the AI. Returns the answer or the error, and the text that was shown meanwhile. */
async function ask(streamTransport: StreamTransport, signal?: AbortSignal, onText = () => {}) {
  const { client } = drivenClient({}, { streamTransport });
  const shown: string[] = [];
  const stream = {
    started: false,
    onText: (piece: string) => {
      shown.push(piece);
      onText();
    },
  };
  const request: ServiceRequest = { method: "POST", path: "/api/tessan/assistant", scope: "assistant", stream };
  const result: unknown = await client.send(request, signal).catch(error => error);
  return { result, shown };
}

const ANSWER = { text: "B30 × 2" };
const unavailable = (message: string) => ({ kind: "unavailable", message, status: 0, streamed: true });
const BROKEN_OFF = unavailable("The connection to the Plandrel broke off before Quorvel's AI finished. Try again.");
const IN_TROUBLE = unavailable("The Plandrel is not answering right now. Try again in a few minutes.");

test.each<{ what: string; stream: StreamTransport; result: object; shown?: readonly string[] }>([
  { what: "ends", stream: streamOf(DELTA + DONE + DELTA), result: ANSWER },
  {
    what: "is finished, and then the connection breaks off",
    stream: streamOf(DELTA + DONE, "breaks off"),
    result: ANSWER,
  },
  { what: "breaks off", stream: streamOf(DELTA, "breaks off"), result: BROKEN_OFF },
  { what: "ends without its last line", stream: streamOf(DELTA + DONE.trimEnd()), result: BROKEN_OFF },
  {
    what: "can't be read",
    stream: streamOf(`${DELTA}event: delta\ndata: {"text":1}\n\n`, "stays open"),
    result: unavailable(UNREADABLE),
  },
  {
    what: "fails with a reason",
    stream: streamOf(DELTA + failed({ error: "Too many ask.", code: " busy " }), "breaks off"),
    result: { kind: "refused", message: "Too many ask.", status: 503, code: "busy", streamed: true },
  },
  { what: "fails somehow", stream: streamOf(DELTA + failed({ error: "Null pointer", code: "x" })), result: IN_TROUBLE },
  {
    what: "is no stream",
    stream: streamOf('{"text":"B30 × 2"}', "ends", "application/json"),
    result: ANSWER,
    shown: [],
  },
])("an answer of the AI that $what", async ({ stream, result, shown = ["B30"] }) => {
  expect(await ask(stream)).toMatchObject({ result, shown });
});

test("an answer of the AI stops when the person cancels it", async () => {
  const controller = new AbortController();
  const { result } = await ask(streamOf(DELTA, "stays open"), controller.signal, () => controller.abort());
  expect(result).toBeInstanceOf(CancellationError);
});
