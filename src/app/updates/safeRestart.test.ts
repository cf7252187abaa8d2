import { setImmediate as nextTurn } from "node:timers/promises";
import { expect, test, vi } from "vitest";
import { Quoting } from "../../testing/quoting";
import { SHIPPING } from "../../testing/service/shipping";
import { CREATE_ESTIMATE } from "../../testing/service/zohoEstimates";
import type { MessageBox } from "../shell/messageBox";
import { safeToRestart } from "./safeRestart";

const [COPY, LEAVE] = [0, 1];

/** Somebody with a cabinet for Ann, who presses this button when a restart asks about their quote. */
async function restarting(button: number) {
  const at = await Quoting.with("B30_WS");
  await at.choose("Ann");
  const copy = vi.spyOn(at.app.options.platform, "copy").mockResolvedValue();
  const ask = vi.fn(async (_: MessageBox) => button);
  return { at, copy, ask, restart: () => safeToRestart(at.app, ask) };
}

test("a restart waits for a quote on its way to Books, and asks again if one was sent under the question", async () => {
  const { at, copy, ask, restart } = await restarting(LEAVE);
  let release = at.service.hold(CREATE_ESTIMATE);
  at.send.createOrOpenQuoteDraft();
  const isSafe = vi.fn();
  const restarted = restart().then(isSafe);
  await nextTurn();
  expect(ask).not.toHaveBeenCalled();

  ask.mockImplementationOnce(async () => {
    release = at.service.hold(CREATE_ESTIMATE);
    at.app.quoteActions.showQuoteComposer();
    at.send.setShippingText("25");
    at.send.createOrOpenQuoteDraft();
    return LEAVE;
  });
  release();
  await expect.poll(() => at.service.askedOf(CREATE_ESTIMATE).length).toBe(2);
  expect(isSafe).not.toHaveBeenCalled();
  release();
  await restarted;
  expect([ask.mock.calls.length, copy.mock.calls.length]).toEqual([2, 0]);
});

test("the quote is copied with the shipping that is being worked out, and its picture's details are told of", async () => {
  const { at, copy, ask, restart } = await restarting(COPY);
  at.send.setSheet("project", "Lake house");
  const release = at.service.hold(SHIPPING);
  at.send.setShippingDestination("500 Oak Lane, Dayton");
  const restarted = restart();
  await expect.poll(() => at.service.askedOf(SHIPPING).length).toBe(1);
  expect(copy).not.toHaveBeenCalled();
  release();
  await restarted;
  expect(copy.mock.calls).toEqual([[expect.stringMatching(/B30_WS.*175\.00/s)]]);
  expect(ask.mock.lastCall?.[0].detail).toContain("The text does not include the quote picture's name");
});

test("a restart waits until nothing is open that somebody may be writing in", async () => {
  const { at, ask, restart } = await restarting(LEAVE);
  at.app.trim.open(false);
  const restarted = restart();
  await nextTurn();
  expect([at.app.trim.isOpen, ask.mock.calls.length]).toEqual([true, 0]);
  at.app.trim.close();
  await restarted;
  expect(ask).toHaveBeenCalledOnce();
});

test("a quote that can't be copied stops the restart, and an empty one isn't asked about", async () => {
  const { at, copy, ask, restart } = await restarting(COPY);
  copy.mockRejectedValue(new Error("The clipboard is held."));
  await expect(restart()).rejects.toThrow("The quote could not be copied. Try again.");
  at.send.clearQuote();
  await restart();
  expect(ask).toHaveBeenCalledOnce();
});
