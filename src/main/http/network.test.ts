import { getEventListeners, once } from "node:events";
import { createServer, type IncomingMessage, type RequestListener, type Server, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { setFlagsFromString } from "node:v8";
import { runInNewContext } from "node:vm";
import { gzipSync } from "node:zlib";
import { afterEach, beforeEach, describe, expect, test } from "vitest";
import { NetworkError, type Transport, type TransportRequest } from "../../core/http/transport";
import { CancellationError } from "../../core/values/errors";
import { net } from "../../testing/electron/module/net";
import { session } from "../../testing/electron/module/protocol";
import { readiness } from "../../testing/electron/module/readiness";
import { nodeFetch } from "../desktop/browser/nodeFetch";
import { electronFetch } from "../desktop/electron/electronFetch";
import { LARGEST_ANSWER, Network, networkErrorMessage } from "./network";

setFlagsFromString("--expose-gc");
const collectGarbage: () => void = runInNewContext("gc");
const nothing = () => {};

let server: Server;
let answer: RequestListener;
let requests: IncomingMessage[];

beforeEach(async () => {
  requests = [];
  server = createServer((request, response) => {
    requests.push(request);
    answer(request, response);
  }).listen(0, "127.0.0.1");
  await once(server, "listening");
});
afterEach(() => {
  server.closeAllConnections();
  server.close();
});

function get(more: Partial<TransportRequest> = {}): TransportRequest {
  const { port } = server.address() as AddressInfo;
  return { url: `http://127.0.0.1:${port}/items`, method: "GET", headers: {}, ...more };
}

const TIMED_OUT = "The request timed out.";
const LOST = "The network connection was lost.";
const sendHalf: RequestListener = (_, response) => response.write("half");
const faults: readonly { what: string; fault: RequestListener; timeout?: number; message: string }[] = [
  { what: "a head that never comes", fault: nothing, timeout: 200, message: TIMED_OUT },
  { what: "a body that never ends", fault: sendHalf, timeout: 200, message: TIMED_OUT },
  { what: "a drop before the head", fault: (_, response) => response.destroy(), message: LOST },
  {
    what: "a drop in the middle of the body",
    fault: (_, response) => response.write("half", () => response.destroy()),
    message: LOST,
  },
];
readiness.reached();

const byNode = new Network(nodeFetch);
const byElectron = new Network(electronFetch({ net, session } as unknown as Parameters<typeof electronFetch>[0]));
const streamed =
  ({ fetchStreamTransport }: Network): Transport =>
  (request, signal) =>
    fetchStreamTransport(request, nothing, nothing, signal);

describe.each([
  { way: "Node.js", network: byNode },
  { way: "Electron", network: byElectron },
])("by $way", ({ network }) => {
  const { fetchTransport, fetchStreamTransport } = network;
  const transports = [
    { name: "fetchTransport", transport: fetchTransport },
    { name: "fetchStreamTransport", transport: streamed(network) },
  ];

  test.each([
    { what: "text", body: "8″ – été" },
    { what: "bytes", body: Uint8Array.of(0, 255, 13, 10) },
  ])("a request is sent as it is, with a body of $what", async ({ body }) => {
    const received: Buffer[] = [];
    answer = async (request, response) => {
      for await (const piece of request) received.push(piece);
      response.writeHead(204).end();
    };
    await fetchTransport(get({ method: "PUT", headers: { "X-Key": "1", "Content-Type": "a/b" }, body }));
    expect(requests[0]).toMatchObject({ method: "PUT", headers: { "x-key": "1", "content-type": "a/b" } });
    expect(Buffer.concat(received)).toEqual(Buffer.from(body));
  });

  test.each(transports)("$name gives a redirect as the answer", async ({ transport }) => {
    answer = (_, response) => response.writeHead(302, { Location: "/elsewhere" }).end("moved");
    const moved = await transport(get());
    expect(moved.status).toBe(302);
    expect([moved.header("LOCATION"), moved.header("x-none")]).toEqual(["/elsewhere", null]);
    expect(requests).toHaveLength(1);
  });

  test("an error in place of a file is given as text too", async () => {
    const error = '{"error":"Kein Schlüssel"}';
    answer = (_, response) => response.writeHead(500).end(error);
    const refused = await fetchTransport(get({ binary: true }));
    expect(refused).toMatchObject({ status: 500, text: error });
    expect(Buffer.from(refused.bytes ?? [])).toEqual(Buffer.from(error));
  });

  test("an answer before the whole request is one, whatever its headers hold", async () => {
    const inches = Buffer.from("8″").toString("latin1"); // Node reads header bytes as Latin-1.
    answer = (_, response) => response.writeHead(413, { "X-Size": ["a", inches] }).end("Too much");
    const refused = await fetchTransport(get({ method: "POST", body: Buffer.alloc(20_000_000) }));
    expect([refused.status, refused.text, refused.header("x-size")]).toEqual([413, "Too much", `a, ${inches}`]);
  });

  test("a write is sent once, though its connection was used before and breaks", async () => {
    const methods = ["GET", "PUT", "POST"] as const;
    answer = (request, response) => (request.method === "POST" ? request.socket.destroy() : response.end("1"));
    for (const method of methods) await fetchTransport(get({ method })).catch(nothing);
    expect(requests.map(({ method }) => method)).toEqual(methods);
  });

  test("no read waits for the answers to others", async () => {
    const held: ServerResponse[] = [];
    answer = (_, response) => {
      held.push(response);
      if (held.length === 13) for (const each of held) each.end("1");
    };
    const answers = await Promise.all(Array.from({ length: 13 }, () => fetchTransport(get())));
    expect(answers).toHaveLength(13);
  });

  test("a proxy that wants a password gives none of its own answers", async () => {
    answer = (_, response) => response.writeHead(407, { "Proxy-Authenticate": "Basic" }).end("Who are you?");
    await expect(fetchTransport(get())).rejects.toThrow(LOST);
  });

  test("no cookie and no answer is kept for the next exchange", async () => {
    answer = (_, response) => response.writeHead(200, { "Set-Cookie": "a=1", "Cache-Control": "max-age=600" }).end("1");
    await fetchTransport(get());
    await fetchTransport(get());
    expect(requests.map(request => request.headers.cookie)).toEqual([undefined, undefined]);
  });

  test.each([
    { what: "a character cut in two", body: ["caf\xc3", "\xa9!"], pieces: ["caf", "é!"] },
    { what: "an end within a character", body: ["caf\xc3"], pieces: ["caf", "\ufffd"] },
    { what: "no body", body: [], pieces: [] },
  ])("a stream with $what", async ({ body, pieces }) => {
    const left = [...body];
    let sendNext = nothing;
    answer = (_, response) => {
      response.flushHeaders();
      sendNext = () => (left.length > 0 ? response.write(left.shift(), "latin1") : response.end());
    };
    const given: unknown[] = [];
    const give = (part: unknown) => {
      given.push(part);
      sendNext();
    };
    const whole = await fetchStreamTransport(get(), ({ status }) => give(status), give);
    expect(given).toEqual([200, ...pieces]);
    expect(whole.text).toBe(pieces.join(""));
  });

  test.each(transports.flatMap(each => faults.map(fault => ({ ...each, ...fault }))))(
    "$name fails after $what, whatever garbage is collected meanwhile",
    async ({ transport, fault, message, ...more }) => {
      answer = fault;
      const collecting = setInterval(collectGarbage, 20);
      const failure = await transport(get(more)).catch(error => error);
      clearInterval(collecting);
      expect(failure).toBeInstanceOf(NetworkError);
      expect(failure).toMatchObject({ message, isUnsent: false });
    },
  );

  test("an answer that came while the computer slept is read, however late it is", async () => {
    answer = (_, response) => {
      response.end("1");
      const woken = performance.now() + 1_200;
      while (performance.now() < woken);
    };
    expect(await fetchTransport(get({ method: "POST", timeout: 1_000 }))).toMatchObject({ text: "1" });
  });

  test.each(["127.0.0.1", "localhost"])("nothing was sent to %s if no connection came about", async host => {
    const request = get({ method: "POST" });
    server.close();
    const url = request.url.replace("127.0.0.1", host);
    const failure = await fetchTransport({ ...request, url }).catch(error => error);
    expect(failure).toMatchObject({ message: "Could not connect to the server.", isUnsent: true });
  });

  test.each([
    { when: "before it begins", sent: 0 },
    { when: "before the head", sent: 1 },
    { when: "in the middle of the body", sent: 1 },
  ])("an exchange cancelled $when", async ({ when, sent }) => {
    const controller = new AbortController();
    const cancel = () => controller.abort();
    if (when === "before it begins") cancel();
    answer = when === "before the head" ? cancel : sendHalf;
    await expect(fetchStreamTransport(get(), nothing, cancel, controller.signal)).rejects.toThrow(CancellationError);
    expect(requests).toHaveLength(sent);
  });

  test.each(transports)("$name leaves no timer, and nothing on its caller's signal", async ({ transport }) => {
    const timers = () => process.getActiveResourcesInfo().filter(kind => kind === "Timeout").length;
    const before = timers();
    const { signal } = new AbortController();
    answer = (_, response) => (requests.length % 2 === 0 ? response.end("done") : response.destroy());
    await Promise.allSettled(Array.from({ length: 20 }, () => transport(get(), signal)));
    expect(getEventListeners(signal, "abort")).toEqual([]);
    expect(timers() - before).toBeLessThan(10); // The test runner has some timers, too.
  });
});

test("only a write takes a new connection, and not what is sent as a POST to ask something", async () => {
  answer = (_, response) => response.end("1");
  const asked = [{ method: "GET" }, { method: "POST", onlyAsks: true }, { method: "POST" }] as const;
  for (const request of asked) await byElectron.fetchTransport(get(request));
  const [first, ...next] = requests.map(({ socket }) => socket);
  expect(next.map(socket => socket === first)).toEqual([true, false]);
});

test("when the computer changes its network, a read is asked again and a write isn't", async () => {
  answer = (_, response) => (requests.length % 2 === 0 ? response.end("1") : net.changeNetwork());
  expect(await byElectron.fetchTransport(get())).toMatchObject({ text: "1" });
  const failure = await byElectron.fetchTransport(get({ method: "POST" })).catch(error => error);
  expect(failure).toMatchObject({ message: LOST, isUnsent: false });
  expect(requests.map(({ method }) => method)).toEqual(["GET", "GET", "POST"]);
});

test.each([
  { name: "fetchTransport", transport: byNode.fetchTransport },
  { name: "fetchStreamTransport", transport: streamed(byElectron) },
])("$name takes the largest answer, and hangs up on a larger one", async ({ transport }) => {
  const packed = (size: number) => gzipSync(Buffer.alloc(size, "8"), { level: 1 });
  const headers = { "Content-Encoding": "gzip" };
  answer = (_, response) => response.writeHead(200, headers).end(packed(LARGEST_ANSWER));
  expect((await transport(get())).text).toHaveLength(LARGEST_ANSWER);
  answer = (_, response) => response.writeHead(200, headers).write(packed(LARGEST_ANSWER + 1));
  const failure = await transport(get()).catch(error => error);
  expect(failure).toBeInstanceOf(NetworkError);
  expect(failure).toMatchObject({ message: "The answer was too large.", isUnsent: false });
  await expect.poll(() => requests[1]?.socket.destroyed).toBe(true);
});

const caused = (...codes: readonly string[]): unknown =>
  codes.reduceRight<unknown>((cause, code) => ({ name: "Error", code, cause }), undefined);
test.each([
  { codes: ["ECONNREFUSED", "ETIMEDOUT"], message: TIMED_OUT },
  { codes: ["UND_ERR_CONNECT_TIMEOUT"], message: TIMED_OUT },
  { codes: ["EAI_AGAIN"], message: "A server with the specified hostname could not be found." },
  { codes: ["", "ECONNREFUSED"], message: "Could not connect to the server." },
  { codes: ["ENETUNREACH"], message: "The Internet connection appears to be offline." },
  {
    codes: ["ERR_TLS_CERT_ALTNAME_INVALID"],
    message: "An SSL error has occurred and a secure connection to the server cannot be made.",
  },
  { codes: ["", "", "", "", "ECONNREFUSED"], message: LOST },
  { codes: [], message: LOST },
])("the sentence for $codes", ({ codes, message }) => expect(networkErrorMessage(caused(...codes))).toBe(message));
