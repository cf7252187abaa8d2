/*
 * Tests that of several starts with one data folder, a single one gets the server and the others
 * get its answer. Each test has a new temporary folder. `start` records in `handedOver` what
 * reaches the running instance, whose callback answers "here".
 */
import { mkdtempSync, readdirSync, rmSync } from "node:fs";
import { connect } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { text } from "node:stream/consumers";
import { afterEach, beforeEach, expect, onTestFinished, test } from "vitest";
import { RawPeer } from "../../../testing/computer/rawPeer";
import { claimInstance } from "./singleInstance";

let folder = "";
let handedOver: (readonly string[])[] = [];
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "instance-"));
  handedOver = [];
});
afterEach(() => rmSync(folder, { recursive: true }));

async function start(...args: readonly string[]) {
  const claim = await claimInstance(folder, args, given => {
    handedOver.push(given);
    return "here";
  });
  // Only the start that runs has a server, which would otherwise go on listening after the test.
  if ("server" in claim) onTestFinished(() => void claim.server.close());
  return claim;
}

test.each([
  { what: "a new folder", hasRun: false },
  { what: "the socket of an app that has ended", hasRun: true },
])("of starts at the same moment with $what, one runs and is handed the others", async ({ hasRun }) => {
  const before = hasRun && (await start());
  if (before && "server" in before) before.server.close();
  const names = ["a", "b", "c", "d", "e"];
  const claims = await Promise.all(names.map(name => start(name)));
  const running = names.filter((_, place) => "server" in (claims[place] ?? {}));
  expect(claims.filter(claim => "answer" in claim)).toEqual(Array(4).fill({ answer: "here" }));
  // The name of the running start and those handed to it must together give each name once, so no
  // start is lost or passed on twice.
  expect([...running, ...handedOver.flat()].sort()).toEqual(names);
  // The two entries are the "instance" folder and its socket, so the temporary folders of the
  // other starts are gone.
  expect(readdirSync(folder, { recursive: true })).toHaveLength(2);
});

test("a start that can't close its half of the connection, as on Windows, is answered all the same", async () => {
  await start();
  const [name = ""] = readdirSync(join(folder, "instance"));
  const peer = await RawPeer.connect(join(folder, "instance", name));
  // The line break ends the message while the connection stays open, so the answer can't depend on
  // its end.
  peer.socket.write('["--login"]\n');
  expect(await peer.rest()).toBe('"here"');
});

test.each(["", "hello", "{}", "null", "[1]"])("'%s' on the socket is no start, and the app goes on", async sent => {
  await start();
  const [name = ""] = readdirSync(join(folder, "instance"));
  // `end` closes the sending half, which completes the message without a line break. Even "[1]" is
  // refused, because its element isn't a string.
  expect(await text(connect(join(folder, "instance", name)).end(sent))).toBe("");
  expect(await start("--login")).toEqual({ answer: "here" });
  expect(handedOver).toEqual([["--login"]]);
});
