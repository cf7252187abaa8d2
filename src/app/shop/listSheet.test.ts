/*
 * Tests which of several overlapping loads may change a `ListSheet`, and what stays visible while
 * a load runs or after it fails. A fake source collects each request in `reads`, in the order they
 * were made, and the test answers or fails them by index. Each letter in an answer stands for one
 * row, so a list can be compared as a string such as "abcd". The access key sits in
 * `surroundings`, where `moveTo` changes it and then calls `follow`, as the app does after a
 * change.
 */
import { afterEach, expect, test, vi } from "vitest";
import type { ListPage } from "../../core/shop/listPage";
import { ListSheet } from "./listSheet";

afterEach(() => void vi.useRealTimers());

/** List sheet whose requests the test answers in any order. */
function opened(keepsPage = false) {
  const reads: { answer(ids: string): Promise<void>; fail(): Promise<void>; after: unknown }[] = [];
  const surroundings = { readUnder: "1" as string | null };
  const sheet = new ListSheet<ListPage>({
    readUnder: () => surroundings.readUnder,
    read: shown =>
      new Promise((resolve, reject) => {
        // Adds one row per letter to the rows already shown. `next` is never null, so `hasMore` is
        // true for every loaded list.
        const page = (ids: string) => ({
          rows: [...(shown?.rows ?? []), ...[...ids].map(id => ({ id }))],
          next: "older",
        });
        // `setImmediate` fires after the pending promise callbacks, so the sheet has handled the
        // answer by the time this resolves.
        const landed = () => new Promise<void>(done => setImmediate(done));
        reads.push({
          after: shown?.next ?? null,
          answer(ids) {
            resolve(page(ids));
            return landed();
          },
          fail() {
            reject(new Error("No answer."));
            return landed();
          },
        });
      }),
    notify: () => {},
    keepsPage,
  });
  const shows = () => sheet.page?.rows.map(({ id }) => id).join("") ?? sheet.notice;
  /** Simulates a change of the sign-in, organization or account check. */
  const moveTo = async (readUnder: string | null) => {
    surroundings.readUnder = readUnder;
    sheet.follow();
    await null;
  };
  const act = async (action: () => void) => {
    action();
    await null;
  };
  return { sheet, reads, shows, moveTo, act };
}

test("a list is read when its sheet opens, once it can be, and anew under another access", async () => {
  const { sheet, reads, shows, moveTo, act } = opened();
  await moveTo(null);
  await act(() => sheet.open());
  expect(reads).toHaveLength(0);
  await moveTo("2");
  await reads[0]?.answer("a");
  expect(shows()).toBe("a");
  await moveTo("3");
  expect([shows(), sheet.isReading, reads.length]).toEqual([null, true, 2]);
  // Closing cancels the second read, so its late answer "b" is dropped, and the next change of
  // access starts no read.
  await act(() => sheet.close());
  await reads[1]?.answer("b");
  await moveTo("4");
  expect([shows(), reads.length]).toEqual([null, 2]);
});

test("of two reads only the later one's answer shows", async () => {
  const { sheet, reads, shows, act } = opened();
  await act(() => sheet.open());
  await act(() => sheet.refresh());
  await reads[1]?.answer("b");
  await reads[0]?.answer("a");
  expect(shows()).toBe("b");
  await act(() => sheet.more());
  expect([reads[2]?.after, sheet.isReading]).toEqual(["older", true]);
});

test.each([
  { keepsPage: false, shown: "No answer." },
  { keepsPage: true, shown: "a" },
])("after a failure an old list stays only where it is of use: $keepsPage", async ({ keepsPage, shown }) => {
  const { sheet, reads, shows, act } = opened(keepsPage);
  await act(() => sheet.open());
  await reads[0]?.answer("a");
  // Without `keepsPage`, the refresh drops "a" at once, so `shows` falls back to the notice after
  // the failure.
  await act(() => sheet.refresh());
  await reads[1]?.fail();
  expect([shows(), sheet.notice, sheet.isReading]).toEqual([shown, "No answer.", false]);
});

test("a list in sight is read anew as far as it is shown, and stays until all of that has come", async () => {
  const { sheet, reads, shows, act } = opened();
  await act(() => sheet.open());
  await reads[0]?.answer("ab");
  await act(() => sheet.more());
  await reads[1]?.answer("cd");
  await act(() => sheet.lookAgain());
  await act(() => sheet.lookAgain());
  // The second `lookAgain` did nothing because the first was still running. "xa" has two rows but
  // four were shown, so the sheet requests another page and keeps "abcd" until "bc" completes the
  // four.
  await reads[2]?.answer("xa");
  expect([shows(), sheet.isReading, reads.length]).toEqual(["abcd", false, 4]);
  await reads[3]?.answer("bc");
  expect(shows()).toBe("xabc");
  await act(() => sheet.lookAgain());
  // A background refresh doesn't count as `isReading`, so `more` may replace it. The late "yx" is
  // then ignored.
  await act(() => sheet.more());
  await reads[5]?.answer("d");
  await reads[4]?.answer("yx");
  expect(shows()).toBe("xabcd");
});

test("a list that can't be read again stays, and says since when and why", async () => {
  // Only `Date` is faked, because `landed` needs the real `setImmediate`.
  vi.useFakeTimers({ toFake: ["Date"], now: 0 });
  const { sheet, reads, shows, act } = opened();
  await act(() => sheet.open());
  await reads[0]?.fail();
  await act(() => sheet.lookAgain());
  expect([shows(), sheet.isReading]).toEqual(["No answer.", false]);
  vi.setSystemTime(60_000);
  await reads[1]?.answer("a");
  // `readAt` is the time of the request, 0, and not that of the answer, 60,000.
  expect([shows(), sheet.notice, sheet.readAt]).toEqual(["a", null, 0]);
  await act(() => sheet.lookAgain());
  await reads[2]?.fail();
  expect([shows(), sheet.notice, sheet.problem, sheet.readAt]).toEqual(["a", null, "No answer.", 0]);
  await act(() => sheet.lookAgain());
  await reads[3]?.answer("a");
  expect([sheet.problem, sheet.readAt]).toEqual([null, 60_000]);
});
