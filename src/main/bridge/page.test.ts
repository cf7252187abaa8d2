/*
 * Tests a page's message handling with a stub in place of the state push, so that the calls to it
 * can be counted.
 */
import { expect, test, vi } from "vitest";
import { Page } from "./page";
import type { StatePush } from "./statePush";

function page(requests: object = {}) {
  const push = { schedule: vi.fn(), sendAll: vi.fn() };
  return { page: new Page(push as typeof push & StatePush, { open: () => {} }, requests), push };
}

test("a request is followed by a push when it has ended, also when it failed", async () => {
  // Takes over the promise's `reject`, so the request stays open until the test ends it.
  let fail = (_: Error) => {};
  const { page: panel, push } = page({ print: () => new Promise((_, reject) => (fail = reject)) });
  const reply = panel.answer("print", []);
  expect(push.schedule).not.toHaveBeenCalled();
  fail(new Error("No printer."));
  await expect(reply).rejects.toThrow();
  expect(push.schedule).toHaveBeenCalledOnce();
});

test("a state says how many intents it answers, counted as the page does since it was last loaded", () => {
  const { page: panel } = page();
  // The unknown name counts too, since the page counts what it sends and can't tell which intents
  // exist.
  for (const name of ["open", "unknown"]) panel.receive({ kind: "intent", name, args: [] });
  expect(panel.answering({})).toEqual({ answered: 2, sent: 1 });
  panel.receive({ kind: "ready" });
  // Loading the page again resets `answered`, but `sent` goes on rising with each state.
  expect(panel.answering({})).toEqual({ answered: 0, sent: 2 });
});
