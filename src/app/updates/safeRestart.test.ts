import { setImmediate as nextTurn } from "node:timers/promises";
import { afterEach, expect, test, vi } from "vitest";
import { Quoting } from "../../testing/people/quoting";
import { refundCounter } from "../../testing/people/refundCounter";
import { handOff } from "../../testing/records/handOff";
import { updateSystem } from "../../testing/records/updates";
import { SHIPPING } from "../../testing/service/quote/shipping";
import { CREATE_ESTIMATE } from "../../testing/service/zoho/zohoEstimates";
import type { AppModel } from "../appModel";
import type { MessageBox } from "../shell/messageBox";
import { safeToRestart } from "./safeRestart";

const [COPY, LEAVE] = [0, 1];

afterEach(() => void vi.useRealTimers());

/** Somebody who presses this button when a restart asks about their quote. */
function restarting(app: AppModel, button: number, system = updateSystem()) {
  const copy = vi.spyOn(app.options.platform, "copy").mockResolvedValue();
  const ask = vi.fn(async (_: MessageBox) => button);
  return { copy, ask, restart: () => safeToRestart(app, system, ask) };
}

/** The same, with a cabinet for Ann. */
async function quotingAnn(button: number, system = updateSystem()) {
  const at = await Quoting.with("B30_WS");
  await at.choose("Ann");
  return { at, ...restarting(at.app, button, system) };
}

test("a restart waits for a quote on its way to Books, and asks again if one was sent under the question", async () => {
  const { at, copy, ask, restart } = await quotingAnn(LEAVE);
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
  const { at, copy, ask, restart } = await quotingAnn(COPY);
  at.send.setSheet("project", "Lake house");
  at.send.setShippingDestination("500 Oak Lane, Dayton");
  const release = at.service.hold(SHIPPING);
  const restarted = restart();
  await expect.poll(() => at.service.askedOf(SHIPPING).length).toBe(1);
  expect(copy).not.toHaveBeenCalled();
  release();
  await restarted;
  expect(copy.mock.calls).toEqual([[expect.stringMatching(/B30_WS.*175\.00/s)]]);
  expect(ask.mock.lastCall?.[0].detail).toContain("The text does not include the quote picture's name");
});

test("a line that is added while the last write ends is copied too", async () => {
  const at = await Quoting.with("B30_WS");
  const workEnded = vi.fn(async () => {});
  const { copy, restart } = restarting(at.app, COPY, updateSystem({ workEnded }));
  workEnded.mockImplementationOnce(() => at.add("TK8_WS"));
  await restart();
  expect(copy.mock.calls).toEqual([[expect.not.stringContaining("TK8_WS")], [expect.stringContaining("TK8_WS")]]);
});

test.each<{ what: string; begin(at: Quoting): unknown; end(at: Quoting): void }>([
  {
    what: "a sheet under a hidden composer",
    begin: ({ app, send }) => {
      app.trim.open(false);
      send.toggleQuoteComposer();
    },
    end: ({ app }) => app.trim.close(),
  },
  {
    what: "a customer who isn't in Zoho yet",
    begin: ({ send }) => {
      send.startNewCustomerQuote();
      send.updateNewCustomer({ lastName: "Lee" });
    },
    end: ({ send }) => send.clearQuote(),
  },
  {
    what: "a quote that is there again after the demo",
    begin: ({ app }) => app.connection.useDemo(),
    end: ({ app, send }) => {
      app.connection.returnToConnectedCatalog();
      send.clearQuote();
    },
  },
  {
    what: "the quote of somebody whose sign-in has ended by itself",
    begin: ({ app }) => {
      app.payments.client?.session.end("Sign in again.");
      return expect.poll(() => app.payments.isConnected).toBe(false);
    },
    end: ({ app }) => app.connection.disconnect(),
  },
  {
    what: "a job in one's own words",
    begin({ app }) {
      app.drafting.open();
      app.drafting.type("Two sink bases", "description");
      app.drafting.close();
    },
    end: ({ app }) => app.drafting.type("", "description"),
  },
  {
    what: "a form that somebody has left half filled in",
    begin: ({ send }) => send.keepUnsent("holdReason 501", "Balance due"),
    end: ({ send }) => send.keepUnsent("holdReason 501", ""),
  },
  {
    what: "an assistant's quote that nobody has looked at",
    begin: ({ app }) => void app.assistantQuotes.receive(handOff()),
    end: ({ app }) => app.assistantQuotes.dismiss(),
  },
])("a restart waits for $what", async ({ begin, end }) => {
  const at = await Quoting.with("B30_WS");
  await begin(at);
  await at.atRest();
  const { ask, restart } = restarting(at.app, LEAVE);
  const isSafe = vi.fn();
  const restarted = restart().then(isSafe);
  await new Promise(resolve => setTimeout(resolve, 300));
  expect([ask.mock.calls.length, isSafe.mock.calls.length]).toEqual([0, 0]);
  end(at);
  await restarted;
});

test("a restart waits for a refund that is being put together", async () => {
  vi.useFakeTimers();
  const at = await refundCounter();
  await at.choose();
  at.app.search.switchMode("quotes"); // It is there again with its invoice.
  const isSafe = vi.fn();
  void restarting(at.app, LEAVE).restart().then(isSafe);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(isSafe).not.toHaveBeenCalled();
  at.press("closeRefund", "501");
  await vi.advanceTimersByTimeAsync(1_000);
  expect(isSafe).toHaveBeenCalled();
});

test("what nobody has gone on with for half a day is asked about, and may stay for another", async () => {
  const at = await Quoting.with("B30_WS");
  at.send.clearQuote();
  vi.useFakeTimers();
  at.send.requestPasteList();
  await vi.advanceTimersByTimeAsync(100);
  at.send.typePasted("2 B24");
  at.send.hideQuoteComposer();
  const ask = vi.fn(async (_: MessageBox) => 1);
  const isSafe = vi.fn();
  void safeToRestart(at.app, updateSystem(), ask).then(isSafe);
  const hours = (count: number) => {
    vi.setSystemTime(Date.now() + count * 3_600_000);
    return vi.advanceTimersByTimeAsync(1_000);
  };
  await hours(11);
  at.send.typePasted("2 B24, 3 W3030");
  at.send.keepUnsent("holdReason 501", "Balance due");
  await hours(11);
  expect(ask).not.toHaveBeenCalled();
  await hours(12);
  expect(ask.mock.calls).toMatchObject([[{ detail: expect.stringContaining("• the pasted list") }]]);
  ask.mockResolvedValue(0);
  await hours(11);
  expect([ask.mock.calls.length, isSafe.mock.calls.length]).toEqual([1, 0]);
  await hours(2);
  expect([ask.mock.calls.length, isSafe.mock.calls.length]).toEqual([2, 1]);
});

test("a quote that can't be copied stops the restart, and an empty one isn't asked about", async () => {
  const { at, copy, ask, restart } = await quotingAnn(COPY);
  copy.mockRejectedValue(new Error("The clipboard is held."));
  await expect(restart()).rejects.toThrow("The quote could not be copied. Try again.");
  at.send.clearQuote();
  await restart();
  expect(ask).toHaveBeenCalledOnce();
});
