import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import { readPageFile } from "./pageFiles";

let folder = "";
beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), "pages-"));
  mkdirSync(join(folder, "pages", "assets"), { recursive: true });
  mkdirSync(join(folder, "pages-old"));
  for (const file of ["secret.js", "pages-old/index.js", "pages/assets/index.js", "pages/notes.txt"]) {
    writeFileSync(join(folder, file), "1");
  }
});
afterAll(() => rmSync(folder, { recursive: true }));

test("a page's file comes with its type", () =>
  expect(readPageFile(join(folder, "pages"), "assets/index.js")).toEqual({
    type: "text/javascript; charset=utf-8",
    bytes: new Uint8Array([49]),
  }));

test.each([
  "../secret.js",
  "/../secret.js",
  "assets/../../pages-old/index.js",
  "notes.txt",
  "gone.js",
  "assets",
  "\0.js",
])("nothing comes for %j", path => expect(readPageFile(join(folder, "pages"), path)).toBeNull());
