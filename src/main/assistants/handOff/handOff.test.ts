/*
 * Runs the listener and the sender against each other over a channel in a temporary folder, and
 * checks what both sides report and what is left on disk. `start` opens the app's side, notes each
 * request in `taken` and gives one fixed answer, so a delivery shows which copy has answered. The
 * sender gets only the folder and finds the app through the key file there, so `start` must run
 * before a quote can arrive.
 */
import {
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  symlinkSync,
  writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, onTestFinished, test } from "vitest";
import type { HandOffDelivery, QuoteHandOffRequest } from "../../../core/assistants/quoteHandOff";
import { RawPeer } from "../../../testing/computer/rawPeer";
import { handOff } from "../../../testing/records/handOff";
import { HandOffListener } from "./handOffListener";
import { sendHandOff } from "./sendHandOff";

let folder = "";
let channel = "";
let keyPath = "";
let taken: QuoteHandOffRequest[] = [];
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "handoff-"));
  channel = join(folder, "Handoff");
  keyPath = join(channel, "handoff.json");
  taken = [];
});
afterEach(() => rmSync(folder, { recursive: true }));

async function start(answer: HandOffDelivery = { status: "shown" }, platform = process.platform) {
  const receive = (request: QuoteHandOffRequest) => {
    taken.push(request);
    return answer;
  };
  const listener = await HandOffListener.start(folder, receive, platform);
  // Vitest runs this after `afterEach`, so `stop` has to cope with a folder that is already
  // deleted. The missing key is then read as null, and nothing is removed.
  if (listener) onTestFinished(() => listener.stop());
  return listener;
}

test.each<HandOffDelivery>([
  { status: "shown" },
  { status: "replaced" },
  { status: "throttled" },
  { status: "refused", reason: "Ask for “less”.\nThen try again." },
])("the app gets the quote, and the sender its answer: %j", async answer => {
  await start(answer);
  // The text has 49,014 characters but 98,015 bytes, because "é" and "ë" take two bytes each. It
  // stays below the limit of 50,000 only if characters are counted, and a piece of data may end in
  // the middle of one.
  const request = handOff(["0.5 TOUCHUP KIT_WS", "2 B30_WS"], `Quote for Zoë\n${"é".repeat(49_000)}`);
  expect(await sendHandOff(request, folder)).toEqual(answer);
  expect(taken).toEqual([request]);
});

test("a quote beyond the limits isn't sent, however long it is", async () => {
  await start();
  const reason = "The quote's text has more than 50,000 characters.";
  // This is also more than the listener's limit of 1,048,576 bytes for a line. The listener would
  // hang up without an answer, so this reason can only come from a check before sending.
  expect(await sendHandOff(handOff([], "x".repeat(2_000_000)), folder)).toEqual({ status: "refused", reason });
});

test("only this user can open the channel, and nothing is left of it when the app stops", async () => {
  const listener = await start();
  const modes = [channel, keyPath, join(channel, "tessan.sock")].map(path => (statSync(path).mode & 0o777).toString(8));
  expect(modes).toEqual(["700", "600", "600"]);
  // `stop` isn't awaited: the socket file and the key must be gone when it returns, since the app
  // may exit right after.
  listener?.stop();
  expect(readdirSync(channel)).toEqual([]);
  expect(await sendHandOff(handOff(), folder)).toEqual({ status: "notRunning" });
});

test("what a killed app has left is no app, and the next start takes its place", async () => {
  const killed = await start();
  const left = join(folder, "left");
  // While the folder has another name, `stop` finds neither the socket file nor the key, so both
  // stay, as after a kill.
  renameSync(channel, left);
  killed?.stop();
  renameSync(left, channel);
  expect(readdirSync(channel)).toEqual(["handoff.json", "tessan.sock"]);
  expect(await sendHandOff(handOff(), folder)).toEqual({ status: "notRunning" });
  await start();
  expect(await sendHandOff(handOff(), folder)).toEqual({ status: "shown" });
});

test("a key that another copy has written stays when the app stops", async () => {
  const listener = await start();
  // `stop` removes the key file only if its text is still the key of this listener.
  writeFileSync(keyPath, "another");
  listener?.stop();
  expect(readFileSync(keyPath, "utf8")).toBe("another");
});

test("a second copy leaves the channel to the first", async () => {
  await start();
  const key = readFileSync(keyPath);
  // The second copy must notice the first before it writes a key. A new key would lock senders out
  // of the copy that is listening.
  expect(await start({ status: "throttled" })).toBeNull();
  expect(readFileSync(keyPath)).toEqual(key);
  expect(await sendHandOff(handOff(), folder)).toEqual({ status: "shown" });
});

test("on Windows only the app itself keeps a second copy from listening, not whoever has its old pipe", async () => {
  const before = process.cwd();
  // The working folder belongs to the whole process, so it is restored even if the test fails.
  onTestFinished(() => process.chdir(before));
  process.chdir(folder); // On other systems, a Windows pipe name creates a socket file in the current folder.
  const first = await start({ status: "shown" }, "win32");
  expect(await sendHandOff(handOff(), folder, { platform: "win32" })).toEqual({ status: "shown" });
  expect(await start({ status: "throttled" }, "win32")).toBeNull();

  // `stop` deletes the key, so it is written back to look like one that a killed app has left. A
  // stranger then listens at its address, but its "hello" is no valid proof. The new copy
  // therefore starts, under a new pipe name that doesn't collide with the stranger's.
  const key = readFileSync(keyPath, "utf8");
  first?.stop();
  writeFileSync(keyPath, key);
  await RawPeer.listen(JSON.parse(key).endpoint, ({ socket }) => void socket.write("hello\n"));
  expect(await start({ status: "replaced" }, "win32")).not.toBeNull();
  expect(await sendHandOff(handOff(), folder, { platform: "win32" })).toEqual({ status: "replaced" });
});

const NOT_PRIVATE = "Tessan's hand-off folder isn't a private folder of this user.";

// The preparations are functions because `channel` and `keyPath` get their values only in
// `beforeEach`.
test.each([
  { what: "a file in its place", prepare: () => writeFileSync(channel, ""), failure: NOT_PRIVATE },
  {
    what: "a link in its place",
    // The link leads to a real folder of this user. It is refused because `lstatSync` looks at the
    // link itself.
    prepare: () => symlinkSync(mkdtempSync(join(folder, "x")), channel),
    failure: NOT_PRIVATE,
  },
  {
    what: "a key that can't be replaced",
    // A file can't be renamed onto a folder, so this fails when the socket is already open. The
    // socket file and the temporary key file must both be removed again.
    prepare: () => mkdirSync(keyPath, { recursive: true }),
    failure: "EISDIR",
  },
])("with $what no channel is opened, and none is left half open", async ({ prepare, failure }) => {
  prepare();
  const before = readdirSync(folder, { recursive: true });
  await expect(start()).rejects.toThrow(failure);
  expect(readdirSync(folder, { recursive: true })).toEqual(before);
});

test("a data folder too deep for a socket has no channel, and no other place gets it", async () => {
  const fitting = 107 - "/Handoff/tessan.sock".length;
  const parent = folder;
  // `join` adds a slash, so the folder has 88 characters and the socket's path 108, one more than
  // Linux allows. Without the last five it has 103, which fits on macOS too.
  folder = join(parent, "x".repeat(fitting - parent.length));
  await expect(start()).rejects.toThrow("The path of Tessan's data folder is too long for its hand-off channel.");
  expect(await sendHandOff(handOff(), folder)).toEqual({ status: "notRunning" });
  folder = folder.slice(0, -5);
  await start();
  expect(await sendHandOff(handOff(), folder)).toEqual({ status: "shown" });
  // `afterEach` deletes `folder`, so it must be the outer folder again.
  folder = parent;
});
