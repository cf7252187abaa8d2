/*
 * Checks the mark on sheets that reopen by themselves, which keeps their fields from taking the
 * focus. Both tests leave work unfinished, switch to the demo and return, so that `Comebacks`
 * stores the work and brings it back.
 */
import { afterEach, expect, test, vi } from "vitest";
import { aMoment } from "../../testing/people/desk";
import { Quoting } from "../../testing/people/quoting";
import { refundCounter } from "../../testing/people/refundCounter";
import { panelState } from "./panelState";

afterEach(() => void vi.useRealTimers());

test("a sheet over the composer that comes back by itself takes no letters", async () => {
  const { app, send } = await Quoting.with("B30_WS");
  app.quoteActions.requestQuoteImport();
  await expect.poll(() => app.pasting.state).not.toBeNull();
  send.typePasted("Quote for Ann");
  send.tryDemo();
  app.connection.returnToConnectedCatalog();
  expect(panelState(app, "1.0.0", null)).toMatchObject({ pasted: { text: "Quote for Ann" }, cameBack: true });
});

test("what opens after something came back beside a refund takes letters again", async () => {
  vi.useFakeTimers();
  const at = await refundCounter();
  const { app } = at;
  await at.choose();
  app.messages.messageDocument("email");
  await aMoment();
  await at.send("updateMessage", "body", "Until Friday");
  app.connection.useDemo();
  app.connection.returnToConnectedCatalog();
  await vi.advanceTimersByTimeAsync(1_000);
  // The message covers the panel, which keeps the mark set.
  expect([app.messages.form !== null, app.refunds.isEditing, app.comebacks.isBack]).toEqual([true, true, true]);
  app.messages.close();
  // The refund is still being edited, but it doesn't count as a cover. With the message closed,
  // the mark is cleared.
  expect([app.refunds.isEditing, app.comebacks.isBack]).toEqual([true, false]);
});
