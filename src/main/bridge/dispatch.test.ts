/*
 * Tests how names and values sent by a page are matched to handlers and focus reports. Such input
 * can be anything, so most cases are values that must be turned down or read as the default.
 */
import { expect, test, vi } from "vitest";
import { answerRequest, fieldReport, joined, NO_FOCUS, runIntent } from "./dispatch";

test("only a table's own entries run", async () => {
  const table = { open: vi.fn(() => "opened") };
  // The first three are inherited by every object, "Open" differs in case, and `["open"]` would
  // become "open" if used as a property key.
  for (const name of ["constructor", "toString", "__proto__", "Open", "", 0, null, undefined, ["open"]]) {
    expect(runIntent(table, name, [])).toBe(false);
    expect(await answerRequest(table, name, [])).toBeNull();
  }
  expect(table.open).not.toHaveBeenCalled();
  expect(runIntent(table, "open", ["a", 1])).toBe(true);
  expect(table.open).toHaveBeenCalledWith("a", 1);
  expect(await answerRequest(table, "open", [])).toBe("opened");
});

test("an entry that fails, now or later, is written to the console and counts as run", async () => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  const table = {
    now() {
      throw new Error("now");
    },
    async later() {
      throw new Error("later");
    },
  };
  // True means that the entry was found, not that it succeeded. The caller doesn't wait for the
  // outcome.
  expect(runIntent(table, "now", [])).toBe(true);
  expect(runIntent(table, "later", [])).toBe(true);
  // `setImmediate` fires after the pending promise callbacks, so both errors have been logged by
  // then.
  await new Promise(setImmediate);
  expect(log.mock.calls).toEqual([[new Error("now")], [new Error("later")]]);
});

test("tables with an entry of the same name can't be joined", () => {
  expect(joined({ open: 1 }, { close: 2 })).toEqual({ open: 1, close: 2 });
  expect(() => joined({ open: 1 }, { close: 2 }, { open: 3 })).toThrow("Two entries are named open.");
});

// Only `true` itself counts, so 1 and "true" are read as false. `textEmpty` works the other way
// round and stays true unless it is exactly false.
test.each([
  { what: "nothing known", report: {}, read: NO_FOCUS },
  { what: "what is exactly true", report: { editing: true, modal: 1, search: "true" }, read: { editing: true } },
  { what: "a field with text", report: { textEmpty: false, control: true }, read: { textEmpty: false, control: true } },
  { what: "no report", report: "editing", read: null },
  { what: "a list", report: [true], read: null },
])("a focus report tells $what", ({ report, read }) => {
  expect(fieldReport(report)).toEqual(read && { ...NO_FOCUS, ...read });
});
