import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { dec } from "../../core/values/decimal";
import { nodeFiles } from "../../main/storage/nodeFiles";
import { heldFiles } from "../../testing/computer/heldFiles";
import { refundOf } from "../../testing/records/refunds";
import { DemoRefundStore } from "../refunds/demoRefundStore";
import type { Files } from "../storage/files";
import { PREVIOUS } from "../storage/keptFiles";
import { FileStorage } from "../storage/persistence";
import { MoneyNoteStore } from "./moneyNoteStore";

const FILE = "refund-starts-v1.json";

let storage: FileStorage;
beforeEach(() => {
  storage = new FileStorage(mkdtempSync(join(tmpdir(), "refunds-")), nodeFiles);
  vi.spyOn(console, "error").mockReturnValue();
});
afterEach(() => rmSync(storage.root, { recursive: true }));

const fail = () => {
  throw new Error("The device doesn't answer.");
};
/** Storage in the same folder, with some file functions replaced by failing ones. */
const troubled = (trouble: Partial<Files>) => new FileStorage(storage.root, { ...nodeFiles, ...trouble });
const noted = () => Object.fromEntries(new MoneyNoteStore(storage).notes ?? [["unreadable", "yes"]]);

test("notes outlast a restart, whoever changes theirs", async () => {
  const store = new MoneyNoteStore(storage);
  expect(store.notes).toEqual(new Map());
  expect(await store.keep("start", "r1")).toBe(true);
  expect(await new MoneyNoteStore(storage).keep("cash", "k1")).toBe(true);
  expect(noted()).toEqual({ start: "r1", cash: "k1" });
  expect([await store.forget("cash", "k2"), noted()]).toEqual([true, { start: "r1", cash: "k1" }]);
  expect([await store.forget("cash", "k1"), noted()]).toEqual([true, { start: "r1" }]);
  expect(storage.readCopy(FILE)).toEqual({ start: "r1" });
});

test.each(['{"start":', "[]", "null", "7", '{"start":7}', '{"start":""}', '{"start":"\xff"}', ""])(
  "a file of %j blocks all refunds, and stays as it is",
  async text => {
    const bytes = Uint8Array.from(text, character => character.charCodeAt(0));
    storage.writeBytes(FILE, bytes);
    const store = new MoneyNoteStore(storage);
    expect([store.notes, await store.keep("start", "r2"), await store.forget("start")]).toEqual([null, false, false]);
    expect(new Uint8Array(storage.readBytes(FILE) ?? [])).toEqual(bytes);
    storage.write(FILE, { start: "r1" });
    expect(store.read()).toEqual(new Map([["start", "r1"]]));
  },
);

test("a file that can't be read isn't taken for a missing one", () => {
  storage.write(FILE, { start: "r1" });
  expect(new MoneyNoteStore(troubled({ read: fail })).notes).toBeNull();
});

test("a note of which nobody can tell whether the device has it doesn't count, and none is lost", async () => {
  await new MoneyNoteStore(storage).keep("start", "r1");
  const store = new MoneyNoteStore(troubled({ flush: fail }));
  expect([await store.keep("cash", "k1"), await store.forget("start")]).toEqual([false, false]);
  expect(noted()).toEqual({ start: "r1", cash: "k1" });
  expect(storage.exists(FILE + PREVIOUS)).toBe(true);
  const mended = new MoneyNoteStore(storage);
  expect([await mended.forget("start"), noted()]).toEqual([true, { cash: "k1" }]);
});

test("what a full disk doesn't take counts for as long as the app runs, and is in the next write", async () => {
  await new MoneyNoteStore(storage).keep("start", "r1");
  const disk = { ...nodeFiles, replace: fail };
  const store = new MoneyNoteStore(new FileStorage(storage.root, disk));
  expect([await store.keep("cash", "k1"), await store.keep("unused", "k2")]).toEqual([false, false]);
  expect([await store.forget("unused"), await store.forget("start")]).toEqual([false, false]);
  expect([Object.fromEntries(store.notes ?? []), noted()]).toEqual([{ start: "r1", cash: "k1" }, { start: "r1" }]);
  Object.assign(disk, nodeFiles);
  expect([await store.forget("start"), noted()]).toEqual([true, { cash: "k1" }]);
});

test("a file that another program had for a moment is read again, and is never written over", async () => {
  await new MoneyNoteStore(storage).keep("start", "r1");
  let isHeld = true;
  const store = new MoneyNoteStore(
    new FileStorage(
      storage.root,
      heldFiles(nodeFiles, () => isHeld),
    ),
  );
  expect([store.notes, await store.keep("cash", "k1")]).toEqual([null, false]);
  isHeld = false;
  expect([await store.keep("other", "k2"), noted()]).toEqual([true, { start: "r1", cash: "k1", other: "k2" }]);
});

test("the demo's refunds are there again after a restart, and none is lost to a full disk or a held file", () => {
  const [first, second] = ["r1", "r2"].map(id => ({ refunds: [refundOf({ id })], owed: new Map([[id, dec("5")]]) }));
  if (!first || !second) throw new Error("Two were made.");
  expect(new DemoRefundStore(storage).keep(first)).toBe(true);
  const both = { refunds: [...second.refunds, ...first.refunds], owed: new Map([...first.owed, ...second.owed]) };
  const full = new DemoRefundStore(troubled({ replace: fail }));
  expect([full.keep(second), full.latest]).toEqual([false, both]);
  let isHeld = true;
  const folder = new FileStorage(
    storage.root,
    heldFiles(nodeFiles, () => isHeld),
  );
  expect(new DemoRefundStore(folder).keep(second)).toBe(false);
  expect(new DemoRefundStore(storage).latest).toEqual(first);
  isHeld = false;
  folder.tryAgain();
  expect(new DemoRefundStore(storage).latest).toEqual(both);
});
