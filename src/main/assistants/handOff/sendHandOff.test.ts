/*
 * Checks the sender alone, while a `RawPeer` plays whatever listens at the app's address. A valid
 * key is written before each test, so the sender connects unless a test changes or removes the
 * key. The tests then vary the key, the reply to the greeting or the final answer, and compare the
 * delivery that `sendHandOff` reports.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import type { Socket } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { RawPeer } from "../../../testing/computer/rawPeer";
import { handOff } from "../../../testing/records/handOff";
import { HandOffWire } from "./handOffWire";
import { sendHandOff } from "./sendHandOff";

/**
 * 32 bytes give the 64 hex digits that a key needs to be accepted.
 */
const SECRET = Buffer.alloc(32, 7);
const NONCE = "0123456789abcdef".repeat(4);

let folder = "";
let endpoint = "";
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "handoff-"));
  endpoint = join(folder, "Handoff", "tessan.sock");
  mkdirSync(join(folder, "Handoff"));
  writeKey({});
});
afterEach(() => rmSync(folder, { recursive: true }));

function writeKey(changes: object): void {
  // `changes` comes last, so it replaces single fields of a key that is otherwise valid.
  const key = { v: 1, endpoint, secret: SECRET.toString("hex"), ...changes };
  writeFileSync(join(folder, "Handoff", "handoff.json"), JSON.stringify(key));
}

function refused(reason: string) {
  return { status: "refused", reason };
}

/** The app's response to a greeting, with proof that it knows the secret. */
function hello(greeting: string, secret = SECRET): string {
  // The proof covers the nonce that the sender has just made up, so it can't be prepared before
  // the greeting arrives.
  const proof = HandOffWire.serverProof(secret, JSON.parse(greeting).nonce, NONCE);
  return `${JSON.stringify({ v: 1, nonce: NONCE, proof })}\n`;
}

const STRANGER = "Something other than Tessan answered on its hand-off channel, so the quote wasn't sent.";
const SILENT = "Tessan didn't answer in time.";

// The reason depends on whether a whole line arrives. A line without a valid proof comes from a
// stranger; the returned greeting, for example, has no "proof" field. 1,000 characters without a
// line break exceed the limit of 512 bytes, which counts as no answer, just like hanging up or
// silence.
test.each<[what: string, answer: (socket: Socket, greeting: string) => unknown, reason: string]>([
  ["proves another secret", (socket, greeting) => socket.write(hello(greeting, Buffer.alloc(32))), STRANGER],
  ["sends the greeting back", (socket, greeting) => socket.write(`${greeting}\n`), STRANGER],
  ["speaks another protocol", socket => socket.write("HTTP/1.1 400 Bad Request\r\n"), STRANGER],
  ["talks without end", socket => socket.write("x".repeat(1_000)), SILENT],
  ["hangs up", socket => socket.destroy(), SILENT],
  ["says nothing", () => vi.advanceTimersByTime(10_000), SILENT],
])("a stranger who %s never sees the quote", async (_, answer, reason) => {
  // Only the timeouts are faked, so the deadline of 10,000 ms can pass at once while the sockets
  // work as usual.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  const strangers = await RawPeer.listen(endpoint, async peer => answer(peer.socket, await peer.line()));
  expect(await sendHandOff(handOff(), folder)).toEqual(refused(reason));
  const greeting = expect.stringMatching(/^{"v":1,"nonce":"[\da-f]{64}"}\n$/);
  // One entry means that the sender connected once and didn't try again. The pattern covers all
  // that was received, so nothing followed the greeting.
  expect(strangers.map(({ received }) => received)).toEqual([greeting]);
});

// An unknown status such as "busy" counts as a refusal, with a general reason if the message is
// empty. An answer without the "message" field isn't read at all, because a line must have exactly
// the expected keys.
test.each([
  ['{"v":1,"status":"replaced","message":""}', { status: "replaced" }],
  [
    '{"v":1,"status":"unauthorized","message":"No."}',
    refused("Tessan's hand-off key changed while sending; send it again."),
  ],
  ['{"v":1,"status":"invalid","message":"It has no lines."}', refused("It has no lines.")],
  ['{"v":1,"status":"busy","message":""}', refused("Tessan refused it.")],
  ['{"v":1,"status":"shown"}', refused("Tessan's answer couldn't be read.")],
])("the app's answer %s is understood", async (answer, delivery) => {
  await RawPeer.listen(endpoint, async app => {
    app.socket.write(hello(await app.line()));
    // The answer must wait for the line with the quote, which the sender writes only after it has
    // checked the proof.
    await app.line(1);
    app.socket.write(`${answer}\n`);
  });
  expect(await sendHandOff(handOff(), folder)).toEqual(delivery);
});

const MALFORMED = refused("Tessan's hand-off key isn't in the expected form.");

// The first key is valid, but nobody listens at its address. The Windows address has the right
// length, 31 digits and a backslash, but a backslash is no hex digit. It can be tested on each
// system because the key is refused before a connection is made.
test.each([
  ["without an app", {}, process.platform, { status: "notRunning" }],
  ["for another place", { endpoint: "/tmp/elsewhere.sock" }, process.platform, MALFORMED],
  ["for another place on Windows", { endpoint: `${HandOffWire.pipePrefix}${"a".repeat(31)}\\` }, "win32", MALFORMED],
  ["with a short secret", { secret: "07" }, process.platform, MALFORMED],
  ["of another version", { v: 2 }, process.platform, MALFORMED],
] as const)("a key %s: no quote is sent", async (_, changes, platform, delivery) => {
  writeKey(changes);
  expect(await sendHandOff(handOff(), folder, { platform })).toEqual(delivery);
});

test("a key that can't be read is told apart from a missing one", async () => {
  rmSync(join(folder, "Handoff", "handoff.json"));
  // A folder in the key's place exists but can't be read as a file, so the error isn't the one for
  // a missing file, which would mean "notRunning".
  mkdirSync(join(folder, "Handoff", "handoff.json"));
  expect(await sendHandOff(handOff(), folder)).toEqual(refused("Tessan's hand-off key couldn't be read."));
});
