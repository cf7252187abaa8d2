/*
 * Tests both sweeps on real files in a temporary folder that is new for each test.
 * `sweepLeftovers` goes through the data folder, and `sweepTemporary` goes through the folder that
 * holds the pictures and prints. Most checks compare what is left with a list of names that look
 * similar but must stay.
 */
import { existsSync, mkdirSync, mkdtempSync, readdirSync, rmSync, utimesSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { FileStorage } from "../../app/storage/persistence";
import { Stage } from "../../testing/computer/stage";
import { sweepLeftovers, sweepTemporary, TemporaryFolder } from "./leftovers";
import { nodeFiles } from "./nodeFiles";

let folder = "";
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "leftovers-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

test("what killed writes left is removed from every folder of the app's, and nothing else", async () => {
  const storage = new FileStorage(folder, nodeFiles);
  const left = ["a.json.tmp-41", "a.json.prev.tmp-41", "lines.jsonl.tmp", "Photos/b.jpg.tmp-7", "links/1/c.json.tmp-7"];
  // "a.tmp-41.json" has the mark in the middle, "old.tmp" is a folder, and "Shell" is never
  // entered, although its file ends in ".tmp".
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
      // Sweeps after the bytes are written but before `writeLines` goes on. If the sweep took the
      // file, the lines could not be read below.
      await sweepLeftovers(storage);
    },
  });
  await storage.writeLines("Lists/lines.jsonl", [{ count: 1 }]);
  expect(await storage.readLines("Lists/lines.jsonl")).toEqual([{ count: 1 }]);
});

test("the next start sweeps them", async () => {
  const dataFolder = join(folder, "Tessan");
  const left = join(folder, TemporaryFolder.pictures("Tessan"));
  mkdirSync(dataFolder);
  mkdirSync(left);
  // A folder changed since the app's start would be spared, so this one is dated 1970.
  utimesSync(left, new Date(0), new Date(0));
  new Stage({ dataFolder, desktop: { folder: () => folder } });
  // The sweep doesn't block the start, so the test has to wait for its result.
  await expect.poll(() => existsSync(left)).toBe(false);
});

test("a killed app's pictures and prints go, but none of this run's and none of another build's", async () => {
  const DAY = 86_400_000;
  const made = (app: string) => [TemporaryFolder.pictures(app), `${TemporaryFolder.print(app)}a1B2c3`];
  // These names test the exact match. "tessan-print-Tessan-PR-7-a1B2c3" also starts with
  // "tessan-print-Tessan-", but the rest, "PR-7-a1B2c3", isn't six letters or digits.
  const others = ["Tessan-PR-7", "Tessan-Service", "Tess"].flatMap(made);
  const [left, running] = [made("Tessan"), made("Tessan")];
  for (const name of [...left, ...others, "Tessan-Pictures-of mine", "Tessan"]) {
    mkdirSync(join(folder, name));
    writeFileSync(join(folder, name, "page.png"), "");
    // Must come after the file is written, because adding a file to a folder renews the folder's
    // time.
    utimesSync(join(folder, name), new Date(Date.now() - DAY), new Date(Date.now() - DAY));
  }
  // Picture folders differ by their random UUID, but both print folders would have the same name.
  // The running ones keep their fresh time, which is what saves them.
  running[1] = running[1]?.replace("a1B2c3", "d4E5f6") ?? "";
  for (const name of running) mkdirSync(join(folder, name));
  await sweepTemporary(folder, "Tessan");
  expect(readdirSync(folder).toSorted()).toEqual(
    [...running, ...others, "Tessan-Pictures-of mine", "Tessan"].toSorted(),
  );
});
