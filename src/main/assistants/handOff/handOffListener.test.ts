/*
 * Speaks the protocol by hand with a running listener, to send it greetings, messages and numbers
 * of connections that a proper sender wouldn't. `start` reads the address and the secret from the
 * key file that the listener has written, `greeted` does the first half of the handshake, and
 * `message` signs a body with the nonce from it, so they must run in this order. The mock
 * `receive` takes the place of the app and shows whether a quote got through.
 */
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { type HandOffDelivery, QuoteHandOffRequest } from "../../../core/assistants/quoteHandOff";
import { RawPeer } from "../../../testing/computer/rawPeer";
import { handOff } from "../../../testing/records/handOff";
import { HandOffListener } from "./handOffListener";
import { HandOffWire } from "./handOffWire";
import { sendHandOff } from "./sendHandOff";

const NONCE = "0123456789abcdef".repeat(4);
const HELLO = `{"v":1,"nonce":"${NONCE}"}`;
const BODY = QuoteHandOffRequest.body(handOff());

let folder = "";
let secret = Buffer.of();
let endpoint = "";
const receive = vi.fn<(request: QuoteHandOffRequest) => HandOffDelivery>();
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "handoff-"));
  // The reset also drops calls and one-time behaviour left over from the test before.
  receive.mockReset().mockReturnValue({ status: "shown" });
});
afterEach(() => rmSync(folder, { recursive: true }));

async function start(deadline?: number): Promise<void> {
  const listener = await HandOffListener.start(folder, receive, process.platform, deadline);
  onTestFinished(() => listener?.stop());
  const key = JSON.parse(readFileSync(join(folder, "Handoff", "handoff.json"), "utf8"));
  secret = Buffer.from(key.secret, "hex");
  endpoint = key.endpoint;
}

/** Connects and sends the greeting. Returns the app's nonce. */
async function greeted(): Promise<{ peer: RawPeer; nonce: string }> {
  const peer = await RawPeer.connect(endpoint);
  peer.socket.write(`${HELLO}\n`);
  return { peer, nonce: JSON.parse(await peer.line()).nonce };
}

/**
 * The default for `key` is evaluated at each call, so it is the secret that the latest `start` has
 * read.
 */
function message(nonce: string, body: string, key = secret): string {
  return JSON.stringify({ v: 1, proof: HandOffWire.clientProof(key, NONCE, nonce, body), body });
}

function answer(status: string, sentence = ""): string {
  return `${JSON.stringify({ v: 1, status, message: sentence })}\n`;
}

// Each greeting breaks one rule only. The first gets its keys back in lower case, so just the
// nonce's digits are wrong. The last is valid JSON padded with spaces to 513 bytes, one over the
// limit.
test.each([
  ["upper-case digits", HELLO.toUpperCase().replace('"V":1,"NONCE"', '"v":1,"nonce"')],
  ["another version", HELLO.replace("1", "2")],
  ["another key", HELLO.replace("}", ',"more":1}')],
  ["another protocol", "GET / HTTP/1.1\r"],
  ["too long a line", HELLO.padEnd(513)],
])("a greeting with %s gets no answer", async (_, hello) => {
  await start();
  const peer = await RawPeer.connect(endpoint);
  peer.socket.write(`${hello}\n`);
  expect(await peer.rest()).toBe("");
});

const FORMAT = answer("invalid", "The hand-off wasn't in Tessan's format.");
const UNPROVEN = answer("unauthorized", "The hand-off didn't prove it knows this Tessan's key.");

// The messages are functions because a valid proof needs the nonce of the open connection. `NONCE`
// in the place of the app's nonce gives a proof for some other connection, and replacing "Acme"
// changes the body after it was signed. The body "{}" is signed correctly, so it passes the proof
// and fails only as a quote.
test.each<[what: string, message: (nonce: string) => string, answer: string]>([
  ["no object", () => "[1]", FORMAT],
  ["a proof that is no text", () => '{"v":1,"proof":1,"body":"{}"}', FORMAT],
  ["another secret's proof", nonce => message(nonce, BODY, Buffer.alloc(32)), UNPROVEN],
  ["an earlier connection's proof", () => message(NONCE, BODY), UNPROVEN],
  ["another quote's proof", nonce => message(nonce, BODY).replace("Acme", "Bo"), UNPROVEN],
  ["a body that is no quote", nonce => message(nonce, "{}"), answer("invalid", "The quote isn't in Tessan's format.")],
])("a message with %s is answered, and never reaches the inbox", async (_, messageFor, expected) => {
  await start();
  const { peer, nonce } = await greeted();
  peer.socket.write(`${messageFor(nonce)}\n`);
  // The received text also contains the app's greeting, so the answer is only searched for in it.
  expect(await peer.rest()).toMatch(expected);
  expect(receive).not.toHaveBeenCalled();
});

test("a message may have a mebibyte, and not a byte more", async () => {
  await start();
  for (const [length, expected] of [
    [1_048_576, answer("shown")],
    [1_048_577, ""],
  ] as const) {
    const { peer, nonce } = await greeted();
    const hello = peer.received;
    const line = message(nonce, BODY);
    // JSON allows spaces at the end, so they bring the line to the exact length without changing
    // the message. The proof covers only the body and stays valid.
    peer.socket.write(`${line}${" ".repeat(length - Buffer.byteLength(line))}\n`);
    expect((await peer.rest()).slice(hello.length)).toBe(expected);
  }
});

test("a fifth connection is turned away while four are open", async () => {
  await start();
  const [first] = await Promise.all([greeted(), greeted(), greeted(), greeted()]);
  expect(await (await RawPeer.connect(endpoint)).rest()).toBe("");
  const reason = "Tessan didn't answer in time.";
  // To the sender, a connection that is closed at once looks the same as an app that stays silent.
  expect(await sendHandOff(handOff(), folder)).toEqual({ status: "refused", reason });
  first.peer.socket.destroy();
  // The listener notices a closed connection a little later, so the first tries may still be
  // refused.
  await expect.poll(() => sendHandOff(handOff(), folder)).toEqual({ status: "shown" });
});

test("four that have their answer and never close don't keep others out", async () => {
  await start(100);
  const peers = await Promise.all(Array.from({ length: 4 }, () => RawPeer.connect(endpoint)));
  // "[1]" is answered as malformed, and these peers then leave their connections open. With a
  // deadline of 100 ms instead of 10,000, their places become free while `expect.poll` is still
  // trying.
  for (const { socket } of peers) socket.write(`${HELLO}\n[1]\n`);
  await expect.poll(() => sendHandOff(handOff(), folder)).toEqual({ status: "shown" });
});

test("a failure in the app is told, and the next quote is taken", async () => {
  const told = vi.spyOn(console, "error").mockReturnValue();
  onTestFinished(() => told.mockRestore());
  await start();
  // Only the first call throws. The second quote gets the "shown" that `beforeEach` has set.
  receive.mockImplementationOnce(() => {
    throw new Error("no panel");
  });
  expect(await sendHandOff(handOff(), folder)).toEqual({ status: "refused", reason: "The quote couldn't be read." });
  expect(told).toHaveBeenCalledOnce();
  expect(await sendHandOff(handOff(), folder)).toEqual({ status: "shown" });
});
