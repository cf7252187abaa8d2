import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { SearchIndex } from "../../core/catalog/search";
import { dec } from "../../core/values/decimal";
import { nodeFiles } from "../../main/storage/nodeFiles";
import { manyItems } from "../../testing/records/catalog";
import { item } from "../../testing/records/items";
import type { Files } from "../storage/files";
import { FileStorage } from "../storage/persistence";
import { type CatalogSnapshot, CatalogStore } from "./catalogStore";

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "tessan-catalog-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

const store = (files: Files = nodeFiles) => new CatalogStore(new FileStorage(folder, files));
const items = [...manyItems(600), item({ name: "Two\nlines ″", rate: dec("9007199254740993.015") })];

function snapshot(syncedAt = 1_000): CatalogSnapshot {
  const { searchOrder } = SearchIndex.of(items);
  const composite = { includesComposite: true, marksComposite: true };
  return { organizationID: "700", region: "com", items, searchOrder, syncedAt, ...composite };
}

test("a snapshot is read back as it was, for its own organization and region only", async () => {
  await store().save(snapshot());
  expect(await store().load("700", "com")).toEqual(snapshot());
  expect([await store().load("701", "com"), await store().load("700", "eu")]).toEqual([null, null]);
  store().clear();
  expect(await store().load("700", "com")).toBeNull();
});

test("an item that an older version saved at 0 has no price", async () => {
  const free = item({ rate: dec("0") });
  await store().save({ ...snapshot(), items: [free], searchOrder: [free] });
  const read = await store().load("700", "com");
  expect([read?.items, read?.searchOrder]).toEqual(Array(2).fill([{ ...free, rate: null }]));
});

test.each([
  { what: "ends in a line", damage: (text: string) => text.slice(0, -100) },
  { what: "lacks a line", damage: (text: string) => text.replace(/\n.*\n/, "\n") },
  { what: "has a place twice", damage: (text: string) => text.replace("[7,{", "[8,{") },
  { what: "has what is no item", damage: (text: string) => text.replace('"sku":"B30"', '"sku":null') },
])("a file that $what counts as none", async ({ damage }) => {
  await store().save(snapshot());
  const file = join(folder, readdirSync(folder).join());
  writeFileSync(file, damage(readFileSync(file, "utf8")));
  expect(await store().load("700", "com")).toBeNull();
});

test.each([
  { what: "is stopped after its last line", end: (stop: AbortController) => stop.abort(), said: "CancellationError" },
  { what: "fails", end: () => Promise.reject(new Error("The disk is full.")), said: "could not be saved" },
])("a save that $what leaves the snapshot before, and nothing else", async ({ end, said }) => {
  await store().save(snapshot(1));
  const stop = new AbortController();
  const writeLarge: Files["writeLarge"] = (...args) => nodeFiles.writeLarge(...args).then(() => end(stop));
  await expect(store({ ...nodeFiles, writeLarge }).save(snapshot(2), stop.signal)).rejects.toSatisfy(error =>
    String(error).includes(said),
  );
  expect((await store().load("700", "com"))?.syncedAt).toBe(1);
  expect(readdirSync(folder)).toHaveLength(1);
});

test("of saves at the same time the last one stays", async () => {
  const one = store();
  await Promise.all([one.save(snapshot(1)), one.save({ ...snapshot(2), items: [], searchOrder: [] })]);
  expect(await one.load("700", "com")).toMatchObject({ syncedAt: 2, items: [] });
});
