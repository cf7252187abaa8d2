/*
 * Checks how choices survive a file that is held, damaged or can't be written. `KeptChoices` works
 * here on a real `FileStorage` over files in memory, and the switches `isHeld` and `isFull` make
 * these files fail. The helpers `put` and `saved` go straight to `contents`, so they also work
 * while the file is held. `storage.tryAgain()` stands for the regular retry, and `storageNotice`
 * gives the text that the user would see.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { JSONObject } from "../../core/values/json";
import { heldFiles } from "../../testing/computer/heldFiles";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import type { Files } from "./files";
import { KeptChoices } from "./keptChoices";
import { FileStorage } from "./persistence";
import { storageNotice } from "./storageNotice";

const FILE = "preferences-v1.json";
/**
 * Puts the default under the saved values, so a missing file gives `{ paper: "letter" }`.
 */
const texts = (saved: JSONObject) => ({ paper: "letter", ...saved }) as Readonly<Record<string, string>>;

let contents: Map<string, Uint8Array>;
let isHeld: boolean;
let isFull: boolean;
let storage: FileStorage;
beforeEach(() => {
  vi.spyOn(console, "error").mockReturnValue();
  contents = new Map();
  isHeld = false;
  isFull = false;
  const files = heldFiles(memoryFiles(contents), () => isHeld);
  const replace: Files["replace"] = (path, bytes) => {
    if (isFull) throw Object.assign(new Error("ENOSPC: no space left on device"), { code: "ENOSPC" });
    files.replace(path, bytes);
  };
  storage = new FileStorage("", { ...files, replace });
});

const put = (text: string) => contents.set(FILE, new TextEncoder().encode(text));
const saved = () => JSON.parse(new TextDecoder().decode(contents.get(FILE)));
const opened = () => new KeptChoices(storage, FILE, { decode: texts });

test("what is chosen while another program has the file comes on top of what it holds", () => {
  put('{"company":"Quorvel","paper":"a4"}');
  isHeld = true;
  const choices = opened();
  const heard = vi.fn();
  choices.onRead = heard;
  // The change is a function, not a finished value. It can therefore run again on the file's
  // content once that is readable, which is how "company" survives.
  expect(choices.change(before => ({ ...before, paper: "legal" }))).toBe(false);
  expect(storageNotice(storage)).toContain("Another program has your settings open.");
  storage.tryAgain();
  expect([saved(), choices.current]).toEqual([{ company: "Quorvel", paper: "a4" }, { paper: "legal" }]);

  isHeld = false;
  storage.tryAgain();
  expect([saved(), choices.current]).toEqual(Array(2).fill({ company: "Quorvel", paper: "legal" }));
  expect(heard).toHaveBeenCalledExactlyOnceWith({ paper: "legal" });
  expect(storageNotice(storage)).toBeNull();
});

// The first two texts fail to parse. The others are valid JSON, but not an object. The empty file
// counts as damaged, not as missing, because its empty byte array is still truthy.
test.each(['{"company":"Quor', "", "[]", "7", "null"])("damaged choices (%s) stay beside the new ones", text => {
  put(text);
  const choices = opened();
  expect(storageNotice(storage)).toContain("What was saved of your settings on this PC is damaged");
  expect(choices.change(before => ({ ...before, paper: "a4" }))).toBe(true);
  const aside = [...contents.keys()].find(name => name.startsWith(`${FILE}.corrupt-`)) ?? "";
  expect(new TextDecoder().decode(contents.get(aside))).toBe(text);
  expect(saved()).toEqual({ paper: "a4" });
  // The write has already renamed the damaged file, so this only removes the notice.
  storage.seen();
  expect(storageNotice(storage)).toBeNull();
});

test("a choice that can't be saved holds, and is saved as soon as there is room", () => {
  const choices = opened();
  isFull = true;
  expect(choices.change(before => ({ ...before, paper: "a4" }))).toBe(false);
  expect(choices.current).toEqual({ paper: "a4" });
  expect(storageNotice(storage)).toContain("Tessan can't save your settings on this PC now. The disk is full.");
  isFull = false;
  storage.tryAgain();
  expect(saved()).toEqual({ paper: "a4" });
  expect(storageNotice(storage)).toBeNull();
});

test("settings that another program has taken since the start are called held, and saved once it lets go", () => {
  const choices = opened();
  isHeld = true;
  // The first read succeeded and found no file. So this is a failed write ("unwritten"), not a
  // queued change, and the retry saves `current` as it is.
  expect(choices.change(before => ({ ...before, paper: "a4" }))).toBe(false);
  expect(storageNotice(storage)).toBe(
    "Tessan can't save your settings on this PC now. Another program has the file open. Tessan tries again until you quit.",
  );
  isHeld = false;
  storage.tryAgain();
  expect([saved(), storageNotice(storage)]).toEqual([{ paper: "a4" }, null]);
});

test("that a file is damaged is said once, also when nothing is changed after it", () => {
  put("{");
  opened();
  storage.seen();
  opened();
  expect(storageNotice(storage)).toBeNull();
  expect([...contents]).toEqual([[expect.stringContaining(`${FILE}.corrupt-`), new TextEncoder().encode("{")]]);
});

test("however many files somebody has, the app waits for one at a time, and for each in turn", () => {
  const tried: string[] = [];
  const free = new Set<string>();
  // `push` returns the new length, which is above 0, so each path that isn't free is both noted
  // and held.
  const files = heldFiles(memoryFiles(), path => !free.has(path) && tried.push(path) > 0);
  storage = new FileStorage("", files);
  const names = [FILE, "appearance-v1.json", "updates.json"] as const;
  const all = names.map(name => new KeptChoices(storage, name, { decode: texts }));
  // Forgets the reads of the constructors, so that only retries are counted.
  tried.length = 0;
  for (const _ of names) storage.tryAgain();
  expect(tried).toEqual(names);
  for (const name of names.slice(1)) free.add(name);
  // The first call stops at the held first file. The second reads the other two, comes round to
  // the first and stops there again.
  for (const _ of names) storage.tryAgain();
  expect(all.map(({ trouble }) => trouble)).toEqual(["held", null, null]);
});
