/*
 * Checks what the log of sent messages concludes from the files it finds at a start, and when it
 * writes again after a failure. Each start is a new log over the same in-memory disk.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { isObject } from "../../core/values/json";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { FileStorage } from "./persistence";
import { SentLog } from "./sentLog";

const FILE = "sent-messages.json";
const DAY = 86_400_000;

let disk: Map<string, Uint8Array>;
beforeEach(() => {
  // The fixed time makes lostAt exact. Moving it to day 9 later shows that the second start takes
  // day 1 from the file.
  vi.useFakeTimers({ now: DAY });
  vi.spyOn(console, "error").mockReturnValue();
  disk = new Map();
});
afterEach(() => void vi.useRealTimers());

const put = (name: string, text: string) => disk.set(name, new TextEncoder().encode(text));
const started = () =>
  new SentLog(new FileStorage("", memoryFiles(disk)), FILE, { member: "messages", isEntry: isObject });

test("where the first write never ended, nothing had left before it", () => {
  put(`${FILE}.tmp-41`, '{"messages":[');
  expect(started().lostAt).toBeNull();
});

test.each([
  { what: "damaged", name: FILE },
  { what: "gone, but for a copy of it", name: `${FILE}.prev` },
])("a list that is $what was lost once, and not again at each start", ({ name }) => {
  // The row 5 is no object, so the list counts as damaged, but its valid entry is recovered.
  put(name, '{"messages":[{"key":"a"},5]}');
  expect(started()).toMatchObject({ lostAt: DAY, entries: [{ key: "a" }] });
  vi.setSystemTime(9 * DAY);
  expect(started()).toMatchObject({ lostAt: DAY, entries: [{ key: "a" }] });
});

test("what couldn't be written is written later, but not once somebody has signed out", () => {
  const files = memoryFiles(disk);
  const storage = new FileStorage("", files);
  const log = new SentLog(storage, FILE, { member: "messages", isEntry: isObject });
  const fail = () => {
    const full = vi.spyOn(files, "replace").mockImplementation(() => {
      throw new Error("ENOSPC");
    });
    log.trySave();
    full.mockRestore();
  };
  log.entries = [{ key: "a" }];
  fail();
  storage.tryAgain();
  expect(storage.readCopy(FILE)).toMatchObject({ messages: [{ key: "a" }] });
  // This failure leaves entries waiting to be saved. If removeAll didn't clear that mark, tryAgain
  // would write the deleted log back.
  fail();
  log.removeAll();
  storage.tryAgain();
  expect([...disk.keys()]).toEqual([]);
});
