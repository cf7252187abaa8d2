/*
 * Tests `FileStorage` on a real temporary folder, which is made before each test and removed after
 * it. To let the device fail, a test builds a second storage on the same folder and replaces
 * single functions of `nodeFiles`. The first storage, or a new one, then shows what is really on
 * the disk. The later tests follow a flushed write and its backup copy through success, doubt and
 * failure.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { Decimal, dec } from "../../core/values/decimal";
import { nodeFiles } from "../../main/storage/nodeFiles";
import type { Files } from "./files";
import { PREVIOUS } from "./keptFiles";
import { FileStorage } from "./persistence";

let storage: FileStorage;
beforeEach(() => {
  storage = new FileStorage(mkdtempSync(join(tmpdir(), "storage-")), nodeFiles);
});
afterEach(() => rmSync(storage.root, { recursive: true }));

const asBytes = (text: string) => new TextEncoder().encode(text);

test("a record is read back with its decimals", () => {
  storage.write("quotes/draft.json", {
    note: "8″ – été",
    lines: [{ rate: dec("189.5"), count: 2 }],
    total: Decimal.zero,
  });
  const read = storage.readCopy("quotes/draft.json") as { lines: { rate: Decimal; count: number }[]; total: Decimal };
  expect(read).toMatchObject({ note: "8″ – été", lines: [{ count: 2 }] });
  // Calculating with the value proves that it is a decimal object again, not the saved `$decimal`
  // record.
  expect(read.lines[0]?.rate.plus(dec("0.5")).eq(dec("190"))).toBe(true);
  expect(read.total.isZero()).toBe(true);
});

test.each([
  { what: "a missing file", text: null, value: null },
  { what: "a file cut short", text: '{"lines":[', value: null },
  { what: "an empty file", text: "", value: null },
  { what: "a decimal that is none", text: '{"rate":{"$decimal":"x"}}', value: { rate: { $decimal: "x" } } },
])("read of $what", ({ text, value }) => {
  // Null stands for no file at all. An empty text does create a file, which then fails to parse.
  if (text !== null) storage.writeBytes("record.json", asBytes(text));
  expect(storage.readCopy("record.json")).toEqual(value);
});

test("a member named __proto__ sets no prototype", () => {
  storage.writeBytes("record.json", asBytes('{"__proto__":{"isAdmin":true,"rate":{"$decimal":"1"}}}'));
  const read = storage.readCopy("record.json");
  expect(Object.getPrototypeOf(read)).toBe(Object.prototype);
  expect(read).not.toHaveProperty("isAdmin");
});

test("files and folders are listed, renamed and removed", () => {
  storage.writeBytes("Photos/a.jpg", Uint8Array.of(1, 2));
  storage.rename("Photos/a.jpg", "Photos/b.jpg");
  expect(storage.list("Photos")).toEqual(["b.jpg"]);
  expect(storage.list("")).toEqual(["Photos"]);
  expect(storage.readBytes("Photos/a.jpg")).toBeNull();
  expect([...(storage.readBytes("Photos/b.jpg") ?? [])]).toEqual([1, 2]);
  storage.remove("Photos");
  storage.remove("Photos");
  expect(storage.exists("Photos")).toBe(false);
  expect(storage.list("Photos")).toEqual([]);
});

test("what is there but can't be read as bytes or listed is a failure", () => {
  storage.writeBytes("Photos/a.jpg", Uint8Array.of(1));
  // Null and an empty list mean "missing", so they would be wrong answers for something that
  // exists.
  expect(() => storage.readBytes("Photos")).toThrow();
  expect(() => storage.list("Photos/a.jpg")).toThrow();
});

test("a flushed write keeps what was there until it is known to hold", async () => {
  let holds = true;
  const flush = (path: string) => {
    // `FileStorage` catches this error and takes the write as done but unconfirmed, so `write`
    // itself doesn't throw.
    if (!holds) throw new Error("The device doesn't answer.");
    nodeFiles.flush(path);
  };
  const device = new FileStorage(storage.root, { ...nodeFiles, flush });
  async function written(count: number, isConfirmed: boolean) {
    holds = isConfirmed;
    device.write("record.json", { count }, { flush: true });
    // Knows nothing of the unconfirmed writes that `device` keeps in memory. It can tell only from
    // the backup copy on the disk.
    const afterRestart = new FileStorage(storage.root, nodeFiles);
    return {
      now: device.readCopy("record.json"),
      before: device.readCopy(`record.json${PREVIOUS}`),
      durable: [await device.durable("record.json"), await afterRestart.durable("record.json")],
    };
  }
  expect(await written(1, true)).toEqual({ now: { count: 1 }, before: null, durable: [true, true] });
  expect(await written(2, false)).toEqual({ now: { count: 2 }, before: { count: 1 }, durable: [false, false] });
  // The backup stays at 1, because an existing one is never replaced. Version 2 was not confirmed,
  // so 1 is still the last content known to be on the disk.
  expect(await written(3, false)).toEqual({ now: { count: 3 }, before: { count: 1 }, durable: [false, false] });
  expect(await written(4, true)).toEqual({ now: { count: 4 }, before: null, durable: [true, true] });
});

// In the first case there is no backup, so only the note in memory makes `durable` false. In the
// second, both texts are 11 bytes long, so comparing lengths wouldn't be enough.
test.each<{ what: string; faults: Partial<Files> }>([
  { what: "can't be read back", faults: { read: () => null } },
  { what: "reads as something else", faults: { read: () => asBytes('{"count":2}') } },
])("a first flushed write that $what isn't durable", async ({ faults }) => {
  const device = new FileStorage(storage.root, { ...nodeFiles, ...faults });
  device.write("record.json", { count: 1 }, { flush: true });
  expect(await device.durable("record.json")).toBe(false);
});

test("a flushed write that fails leaves the file as it was, and nothing beside it", () => {
  storage.write("record.json", { count: 1 });
  const replace: Files["replace"] = (path, bytes, options) => {
    // The backup's path ends in ".prev", so it is still written. The failure comes after it, and
    // `write` has to remove the backup again.
    if (path.endsWith("record.json")) throw new Error("The disk is full.");
    nodeFiles.replace(path, bytes, options);
  };
  const device = new FileStorage(storage.root, { ...nodeFiles, replace });
  expect(() => device.write("record.json", { count: 2 }, { flush: true })).toThrow("The disk is full.");
  expect(storage.list("")).toEqual(["record.json"]);
  expect(storage.readCopy("record.json")).toEqual({ count: 1 });
});
