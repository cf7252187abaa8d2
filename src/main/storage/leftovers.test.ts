import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { FileStorage } from "../../app/storage/persistence";
import { sweepLeftovers } from "./leftovers";
import { nodeFiles } from "./nodeFiles";

let folder = "";
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "leftovers-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

test("what killed writes left is removed from every folder of the app's, and nothing else", async () => {
  const storage = new FileStorage(folder, nodeFiles);
  const left = ["a.json.tmp-41", "a.json.prev.tmp-41", "lines.jsonl.tmp", "Photos/b.jpg.tmp-7", "links/1/c.json.tmp-7"];
  const kept = ["a.json", "a.json.prev", "a.tmp-41.json", "Photos/b.jpg", "old.tmp/d.json", "Shell/cache.tmp"];
  for (const name of [...left, ...kept]) storage.write(name, {});
  await sweepLeftovers(storage);
  expect([...left, ...kept].filter(name => storage.exists(name))).toEqual(kept);
});

test("a large file that is being written is left to be finished", async () => {
  const storage: FileStorage = new FileStorage(folder, {
    ...nodeFiles,
    async writeLarge(path, pieces) {
      await nodeFiles.writeLarge(path, pieces);
      await sweepLeftovers(storage);
    },
  });
  await storage.writeLines("Lists/lines.jsonl", [{ count: 1 }]);
  expect(await storage.readLines("Lists/lines.jsonl")).toEqual([{ count: 1 }]);
});
