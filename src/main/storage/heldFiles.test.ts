/*
 * Checks on real files which names `filesReleased` waits for, with a fake busy check in place of
 * real locks.
 */
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { basename, join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { filesReleased } from "./heldFiles";

test("a start waits until the files that it reads are free, and for no others", async () => {
  const folder = mkdtempSync(join(tmpdir(), "held-"));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const read = ["catalog-v1.jsonl", "updates.json"];
  const others = ["connection-v2.bin", "updates.json.corrupt-2026-01-05", "updates.json.tmp-41"];
  for (const name of [...read, ...others]) writeFileSync(join(folder, name), "");
  const held = new Set([...read, ...others]);
  // `delete` returns true only the first time, so each file that is asked about seems busy once.
  // Names still in the set were never asked about.
  await filesReleased(folder, path => held.delete(basename(path)));
  expect([...held]).toEqual(others);
});
