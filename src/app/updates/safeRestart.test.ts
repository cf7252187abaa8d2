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
import { mayRestart } from "./safeRestart";
import type { UpdateSystem } from "./updateSystem";

afterEach(() => void vi.useRealTimers());

const WAITS = { text: "Tessan restarts as soon as Zoho has answered.", isProblem: false };
const [COPY, LEAVE] = [0, 1];
const [RESTART, CANCEL] = [0, 1];

/** The user presses this button in every dialog. */
function restarting(app: AppModel, button: number, system: Partial<UpdateSystem> = {}) {
  const copy = vi.spyOn(app.options.platform, "copy").mockResolvedValue();
  const ask = vi.fn(async (_: MessageBox) => button);
  const say = vi.fn();
  return { copy, ask, say, restart: () => mayRestart(app, updateSystem({ ask, ...system }), say) };
}

/** Composer with a cabinet for Ann. The user presses this button in every dialog. */
async function quotingAnn(button: number) {
  const at = await Quoting.forAnn("B30_WS");
  return { at, ...restarting(at.app, button) };
}

test("a restart waits for a quote on its way to Books and says so, and asks again if one was sent under the question", async () => {
  const { at, copy, ask, say, restart } = await quotingAnn(LEAVE);
  let release = at.service.hold(CREATE_ESTIMATE);
  at.send.createOrOpenQuoteDraft();
  const isSafe = vi.fn();
  const restarted = restart().then(isSafe);
  await nextTurn();
  expect([ask.mock.calls, say.mock.calls]).toEqual([[], [[WAITS]]]);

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
  expect(isSafe).toHaveBeenCalledWith(true);
  expect([ask.mock.calls.length, copy.mock.calls.length, say.mock.lastCall]).toEqual([2, 0, [null]]);
});

test("a restart cuts off no quote that has left the composer on its way to Books", async () => {
  const { at, ask, restart } = await quotingAnn(LEAVE);
  const release = at.service.hold(CREATE_ESTIMATE);
  at.send.createOrOpenQuoteDraft();
  at.send.clearQuote();
  expect(at.quote.draft.lines).toEqual([]);
  const isSafe = vi.fn();
  const restarted = restart().then(isSafe);
  await nextTurn();
  expect(isSafe).not.toHaveBeenCalled();
  release();
  await restarted;
  expect([isSafe.mock.calls, ask.mock.calls]).toEqual([[[true]], []]);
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

test("a line that is added under the question is copied too, without another question", async () => {
  const { at, copy, ask, restart } = await quotingAnn(COPY);
  ask.mockImplementationOnce(async () => {
    await at.add("TK8_WS");
    return COPY;
  });
  expect(await restart()).toBe(true);
  expect([ask.mock.calls.length, copy.mock.calls]).toEqual([1, [[expect.stringContaining("TK8_WS")]]]);
});

test.each<{ what: string; begin(at: Quoting): unknown }>([
  {
    what: "a customer who isn't in Zoho yet",
    begin: ({ send }) => {
      send.startNewCustomerQuote();
      send.updateNewCustomer({ lastName: "Lee" });
    },
  },
  { what: "a quote that is there again after the demo", begin: ({ app }) => app.connection.useDemo() },
  {
    what: "the quote of somebody whose sign-in has ended by itself",
    begin: ({ app }) => {
      app.payments.client?.session.end("Sign in again.");
      return expect.poll(() => app.payments.isConnected).toBe(false);
    },
  },
  {
    what: "a job in one's own words",
    begin({ app }) {
      app.drafting.open();
      app.drafting.type("Two sink bases", "description");
      app.drafting.close();
    },
  },
  {
    what: "a form that somebody has left half filled in",
    begin: ({ send }) => send.keepUnsent("holdReason 501", "Balance due"),
  },
  {
    what: "an assistant's quote that nobody has looked at",
    begin: ({ app }) => void app.assistantQuotes.receive(handOff()),
  },
])("whoever would lose $what is asked once, and may go on with it", async ({ begin }) => {
  const at = await Quoting.with("B30_WS");
  await begin(at);
  await at.atRest();
  const { ask, copy, restart } = restarting(at.app, CANCEL);
  expect([await restart(), copy.mock.calls]).toEqual([false, []]);
  expect(ask.mock.calls).toMatchObject([[{ message: "Restart to finish the update?", defaultButton: CANCEL }]]);
});

test("so is whoever is putting a refund together", async () => {
  vi.useFakeTimers();
  const at = await refundCounter();
  await at.choose();
  at.app.search.switchMode("quotes"); // The refund form reopens with its invoice.
  const { ask, restart } = restarting(at.app, CANCEL);
  expect([await restart(), ask.mock.calls.length]).toEqual([false, 1]);
});

test("whoever goes on under the question is told what they would lose by now", async () => {
  const at = await Quoting.with("B30_WS");
  at.send.clearQuote();
  at.send.keepUnsent("holdReason 501", "Balance due");
  const { ask, restart } = restarting(at.app, RESTART);
  ask.mockImplementationOnce(async () => {
    at.send.requestPasteList();
    await expect.poll(() => at.app.pasting.state).not.toBeNull();
    at.send.typePasted("2 B24");
    return RESTART;
  });
  expect(await restart()).toBe(true);
  expect(ask.mock.calls.map(([{ detail }]) => detail.includes("• the pasted list"))).toEqual([false, true]);
});

test("a quote that can't be copied stops the restart, and an empty one isn't asked about", async () => {
  const { at, copy, ask, restart } = await quotingAnn(COPY);
  copy.mockRejectedValue(new Error("The clipboard is held."));
  await expect(restart()).rejects.toThrow("The quote could not be copied. Try again.");
  at.send.clearQuote();
  await restart();
  expect(ask).toHaveBeenCalledOnce();
});
