/*
 * Checks which unsaved work is named before the app quits, signs out or restarts for an update,
 * and that nobody is asked when there is none. The tests bring a shop into some state and call
 * `mayEnd` with a fake `ask` that presses a fixed button. What would be lost is read from the
 * `detail` of the message box, one name per line below its heading. `named` waits for messages and
 * quotes under way, as a quit does, while `asking` supplies a `workEnded` that is over at once.
 */
import { afterEach, describe, expect, test, vi } from "vitest";
import { holdReasonPlace } from "../../core/pickups/holdReason";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { Messaging } from "../../testing/people/messaging";
import { Quoting, smallShop } from "../../testing/people/quoting";
import { signedInFiles } from "../../testing/people/signedIn";
import { updateSystem } from "../../testing/records/updates";
import { MemoryService } from "../../testing/service/memoryService";
import { connectionWith } from "../../testing/service/plandrel";
import { Refusal } from "../../testing/service/routes";
import { ZOHO_WRITE } from "../../testing/service/zoho/zoho";
import { CREATE_ESTIMATE } from "../../testing/service/zoho/zohoEstimates";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { mayRestart } from "../updates/safeRestart";
import { mayEnd } from "./heldWork";
import type { MessageBox } from "./messageBox";

// Single tests replace `console.error` and the clock. Without this, a clock set to the next
// morning would stay so for the tests that follow.
afterEach(() => void vi.restoreAllMocks());

/**
 * Indexes into the buttons as `agreesToLose` orders them: first the one that ends, then Cancel.
 */
const [YES, CANCEL] = [0, 1];

/** Unsaved work that the app lists before it quits or signs out. Empty if the app doesn't ask. */
async function named(app: AppModel, end: "app" | "sign-in" = "app"): Promise<readonly string[]> {
  // Cancel keeps the work, so a test can call `named` again later. It also ends the loop in
  // `mayEnd` after the first box, so a name can't be collected from a second one.
  const ask = vi.fn(async (_: MessageBox) => CANCEL);
  const { messages, quote } = app;
  await mayEnd(end, app, { ask, workEnded: () => Promise.all([messages.settled, quote.creation.settled]) });
  // The first line of `detail` is the heading "You would lose:", so it is cut off. Without a box
  // there are no calls, and the list is empty.
  return ask.mock.calls.flatMap(([{ detail }]) => detail.split("\n").slice(1));
}

async function endSignIn({ app }: Quoting): Promise<void> {
  app.payments.client?.session.end("Sign in again.");
  // A test that asked before the model has noticed the end would still check the signed-in state.
  await expect.poll(() => app.payments.isConnected).toBe(false);
}

describe("what a form of the page holds", () => {
  // The page stores every value as JSON (`useUnsent`).
  test("is named as it was typed", async () => {
    const at = await new Quoting().ready();
    at.send.keepUnsent(holdReasonPlace("501"), JSON.stringify("Balance due"));
    expect(await named(at.app)).toEqual(["• the reason to hold a pickup"]);
  });

  test("is no work if it is only what somebody has looked for", async () => {
    const at = await new Quoting().ready();
    // The filter isn't empty, as its text is "lee". So it has to be the place, "historyFilter",
    // that keeps it from being named.
    at.send.keepUnsent("historyFilter", JSON.stringify({ text: "lee", kind: null, from: "", to: "" }));
    expect(await named(at.app)).toEqual([]);
  });

  test("is still named the next morning", async () => {
    const at = await new Quoting().ready();
    at.send.keepUnsent(holdReasonPlace("501"), JSON.stringify("Balance due"));
    // 15 hours of 3,600,000 ms each, so 54,000,000 ms later: typed text has to outlast a night.
    // Only the app's clock is moved; timers run on as usual.
    const morning = Date.now() + 15 * 3_600_000;
    vi.spyOn(clock, "now").mockReturnValue(morning);
    expect(await named(at.app)).toHaveLength(1);
  });
});

describe("nobody is asked in vain", () => {
  test.each<{ what: string; before(at: Quoting): unknown }>([
    {
      what: "a quote that Books has",
      before: async at => {
        await at.choose("Ann");
        await at.create();
      },
    },
    { what: "a quote that was cleared", before: at => at.send.clearQuote() },
  ])("after the sign-in has ended over $what", async ({ before }) => {
    const at = await Quoting.with("B30_WS");
    await before(at);
    // Asked before and after the sign-in ends, because its end alone must not make a finished or
    // cleared quote count as unsaved.
    expect(await named(at.app)).toEqual([]);
    await endSignIn(at);
    expect(await named(at.app)).toEqual([]);
  });

  test("about a new customer's form in which nothing is typed", async () => {
    const at = await new Quoting().ready();
    // Opens the form and leaves its fields as they are. An open form alone is no work.
    at.send.startNewCustomerQuote();
    await at.atRest();
    expect(await named(at.app)).toEqual([]);
  });
});

test("whoever goes on under the question is told what they would lose by now", async () => {
  const at = await Quoting.with("B30_WS");
  const ask = vi.fn(async (_: MessageBox) => YES);
  // Answers the first box only after a customer and a second line were added, as if the user had
  // gone on working under the question. The quote's name has then changed, so `mayEnd` finds a
  // name that it hasn't shown and has to ask again.
  ask.mockImplementationOnce(async () => {
    await at.choose("Ann");
    await at.add("W3030_WS");
    return YES;
  });
  await mayEnd("app", at.app, { ask, workEnded: async () => {} });
  // The last call is that second question. `YES` answers it too, and as nothing new has come up
  // since, the loop ends.
  expect(ask.mock.lastCall?.[0].detail).toContain("the quote for Ann Plain with 2 lines");
});

test("what is typed for a quote's picture once Books has the quote is named", async () => {
  const at = await Quoting.createdForAnn("B30_WS");
  at.send.setSheet("project", "Lake house");
  at.send.setSheet("assemblyFeeText", "250");
  await at.atRest();
  // Two fields were filled in, but they belong to one quote and make one entry.
  expect(await named(at.app)).toHaveLength(1);
});

test("whoever signs out in the demo is told of a new customer's quote that Zoho has begun to make", async () => {
  // Keeps the console quiet, as a request is refused on purpose below.
  vi.spyOn(console, "error").mockReturnValue();
  // Both `memoryFiles` work on this one map. The sign-in is written through the first, the shop
  // uses the second, and `kept` looks at the names of the files.
  const disk = new Map<string, Uint8Array>();
  signedInFiles(connectionWith(), memoryFiles(disk));
  const at = await new Quoting(new MemoryService(smallShop()), memoryFiles(disk)).ready();
  await at.add("B30_WS");
  await at.fillIn({ firstName: "Ann", lastName: "Lee", dealName: "Ann's kitchen" });
  const refused = new Refusal(400, { error: "Not now." });
  // Refuses to convert the lead, so the creation stops halfway and its record stays in
  // `new-customer-quotes/`. Has to be set up before `pressCreate` sends the request.
  at.service.next(`${ZOHO_WRITE}?path=Leads/7300001/actions/convert`, { answer: refused });
  await at.pressCreate();
  const kept = () => [...disk.keys()].some(name => name.startsWith("new-customer-quotes/"));
  // The quote is in the composer and on disk at once, yet it is named a single time.
  expect([kept(), await named(at.app, "sign-in")]).toEqual([true, ["• the quote for Ann Lee with 1 line"]]);

  at.send.tryDemo();
  // Asked as "sign-in", because `mayEnd` counts `heldOnDisk` for that end only. The names have to
  // be collected before `disconnect`, which deletes the file that they tell of.
  const names = await named(at.app, "sign-in");
  at.app.connection.disconnect();
  expect(kept()).toBe(false); // Signing out has deleted the saved quote.
  expect(names).toHaveLength(1);
});

test("a quote that has no lines yet is named, also before an update restarts", async () => {
  const at = await new Quoting().ready();
  await at.choose("Ann");
  at.send.setSheet("project", "Lake house");
  await at.atRest();
  // Without lines the name stops after the customer and doesn't say "with 0 lines".
  expect(await named(at.app)).toEqual(["• the quote for Ann Plain"]);
  const ask = vi.fn(async (_: MessageBox) => CANCEL);
  // The restart asks through the `ask` of the update system. Cancel has to make it false, so that
  // the app keeps running.
  expect(await mayRestart(at.app, updateSystem({ ask }), () => {})).toBe(false);
  expect(ask.mock.lastCall?.[0].detail).toContain("• the quote for Ann Plain");
});

describe("what the quit waits for, and so arrives, isn't called lost", () => {
  test("an email on its way", async () => {
    const at = await Messaging.at("quotes");
    await at.open("email");
    at.send.updateMessage("body", "Until Friday");
    const email = `${ZOHO_WRITE}?path=estimates/501/email`;
    // 300 ms is well within the 2,000 ms that `mayEnd` waits at most, so the email has arrived
    // before a question would be put.
    at.service.next(email, { late: 300 });
    at.send.sendMessage();
    // Without this the test could ask before the email has set out, and would prove nothing about
    // one on its way.
    await at.until(email);
    const names = await named(at.app);
    await at.app.messages.settled; // Quitting waits for this.
    expect(at.went.emails).toHaveLength(1);
    expect(names).toEqual([]);
  });

  test("a quote on its way to Books", async () => {
    const at = await Quoting.forAnn("B30_WS");
    at.service.next(CREATE_ESTIMATE, { late: 300 });
    at.send.createOrOpenQuoteDraft();
    // The request has gone out and its answer is still 300 ms away, so the quote is neither unsent
    // nor known to be in Books when `named` starts.
    await expect.poll(() => at.service.askedOf(CREATE_ESTIMATE).length).toBe(1);
    const names = await named(at.app);
    await at.quote.creation.settled; // Quitting waits for this.
    expect(at.quote.creation.inBooks()).toBe("yes");
    expect(names).toEqual([]);
  });
});

function asking({ app }: Quoting, button: number) {
  // Quitting and signing out share this `ask`, so its calls hold the questions of both.
  // `workEnded` resolves at once, which spares these tests the wait of up to two seconds.
  const ask = vi.fn(async (_: MessageBox) => button);
  const system = { ask, workEnded: async () => {} };
  return { ask, quit: () => mayEnd("app", app, system), signOut: () => mayEnd("sign-in", app, system) };
}

test("whoever quits or signs out is asked once, and told all that they would lose", async () => {
  const at = await Quoting.with("B30_WS");
  const { ask, quit, signOut } = asking(at, CANCEL);
  await at.choose("Ann");
  at.send.requestPasteList();
  // The pasted list doesn't open at once, so typing has to wait until it has a state.
  await expect.poll(() => at.app.pasting.state).not.toBeNull();
  at.send.typePasted("2 B24");
  // A hidden composer must not take the quote or the pasted list off the list of losses.
  at.send.hideQuoteComposer();
  at.send.keepUnsent("holdReason 501", "Balance due");
  // Cancel leaves everything in place, so the sign-out meets the same work as the quit before it.
  // `mayEnd` returns false only after a box was answered, so the loop below has boxes to look at.
  expect([await quit(), await signOut()]).toEqual([false, false]);
  const lost = ["the quote for Ann Plain with 1 line", "the reason to hold a pickup", "the pasted list"];
  for (const [{ detail }] of ask.mock.calls) {
    // Both sides are sorted, because the order of the names is left open.
    expect(detail.split("\n").slice(1).sort()).toEqual(lost.map(name => `• ${name}`).sort());
  }
});

test("nobody is asked about what Books has, or what was never begun", async () => {
  const at = await Quoting.with("B30_WS");
  const { ask, quit, signOut } = asking(at, YES);
  await at.choose("Ann");
  await at.pressCreate();
  // With `YES` as the button, both ends would return true even after a question. Only the empty
  // list of calls shows that none was put.
  expect([await quit(), await signOut(), ask.mock.calls]).toEqual([true, true, []]);
  at.send.clearQuote();
  // Nothing is typed into the list, and an open but empty one isn't work.
  at.send.requestPasteList();
  expect([await quit(), ask.mock.calls]).toEqual([true, []]);
});

test("in the demo the company's quote would be lost too", async () => {
  const at = await Quoting.with("B30_WS");
  const { ask, quit } = asking(at, YES);
  at.app.connection.useDemo();
  expect(await quit()).toBe(true);
  // The quote from before the demo is still held, but its name gives neither customer nor lines.
  // Arrays have to match in length, so this also proves that there was exactly one question.
  expect(ask.mock.calls).toMatchObject([[{ detail: "You would lose:\n• the quote that you were composing" }]]);
});
