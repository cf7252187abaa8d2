import { expect, test, vi } from "vitest";
import { Quoting } from "../../testing/people/quoting";
import { mayEnd } from "./heldWork";
import type { MessageBox } from "./messageBox";

const [YES, CANCEL] = [0, 1];

function asking({ app }: Quoting, button: number) {
  const ask = vi.fn(async (_: MessageBox) => button);
  return { ask, quit: () => mayEnd("app", app, ask), signOut: () => mayEnd("sign-in", app, ask) };
}

test("whoever quits or signs out is asked once, and told all that they would lose", async () => {
  const at = await Quoting.with("B30_WS");
  const { ask, quit, signOut } = asking(at, CANCEL);
  await at.choose("Ann");
  at.send.requestPasteList();
  await expect.poll(() => at.app.pasting.state).not.toBeNull();
  at.send.typePasted("2 B24");
  at.send.hideQuoteComposer();
  at.send.keepUnsent("hold SO-501", "Balance due");
  expect([await quit(), await signOut()]).toEqual([false, false]);
  const lost = ["the quote for Ann Plain with 1 line", "“Balance due”", "the pasted list"];
  for (const [{ detail }] of ask.mock.calls) {
    expect(detail.split("\n").slice(1).sort()).toEqual(lost.map(name => `• ${name}`).sort());
  }
});

test("nobody is asked about what Books has, or what was never begun", async () => {
  const at = await Quoting.with("B30_WS");
  const { ask, quit, signOut } = asking(at, YES);
  await at.choose("Ann");
  at.send.createOrOpenQuoteDraft();
  await at.atRest();
  expect([await quit(), await signOut(), ask.mock.calls]).toEqual([true, true, []]);
  at.send.clearQuote();
  at.send.requestPasteList();
  expect([await quit(), ask.mock.calls]).toEqual([true, []]);
});

test("in the demo the company's quote would be lost too", async () => {
  const at = await Quoting.with("B30_WS");
  const { ask, quit } = asking(at, YES);
  at.app.connection.useDemo();
  expect(await quit()).toBe(true);
  expect(ask.mock.calls).toMatchObject([[{ detail: "You would lose:\n• the quote that you were composing" }]]);
});
