/*
 * Drives a whole desk against a simulated service and checks how long the message of a failed
 * action stays on the waiting list. Most tests make the service refuse a request, move the user
 * around the panel, let time pass and then compare `waiting()`. A message leaves that list when it
 * is dropped, opened, or back in its own place, and it is gone for good once it was visible there
 * or above the panes for long enough. The time needed follows from the text's length, so the waits
 * in these tests are chosen around it.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Transport } from "../../core/http/transport";
import { MAKER } from "../../core/maker";
import { stringifyJSON } from "../../core/values/json";
import { nextTurn } from "../../testing/computer/timers";
import { checkoutDesk } from "../../testing/people/checkoutDesk";
import { deskAt } from "../../testing/people/desk";
import { annsHome } from "../../testing/people/packaging";
import { refundCounter } from "../../testing/people/refundCounter";
import { squareDesk } from "../../testing/people/squareDesk";
import { MemoryService } from "../../testing/service/memoryService";
import { START_CHECKOUT } from "../../testing/service/money/checkouts";
import { PAYMENT_LINKS } from "../../testing/service/money/paymentLinks";
import { CREATE_COMBINED_LINK } from "../../testing/service/money/quotePackage";
import { START_REFUND } from "../../testing/service/money/refunds";
import { CLAIM_SALE } from "../../testing/service/money/squareSales";
import { tokenAnswer } from "../../testing/service/plandrel";
import { Refusal, UNKNOWN_TOKEN } from "../../testing/service/routes";
import { ZOHO } from "../../testing/service/zoho/zoho";

// With fake timers, a wait of 600 seconds takes no real time.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

type Desk = Awaited<ReturnType<typeof deskAt>>;
type Counter = Awaited<ReturnType<typeof refundCounter>>;
/**
 * The async variant also lets promise callbacks run between timers, so answers from the service
 * can be processed while time advances.
 */
const later = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
/**
 * 36 characters at 40 ms each, so this message counts as read after 1,440 ms.
 */
const SAID = "Refund of INV-501: The card expired.";

/** Starts a refund that fails because the card has expired. The response arrives when `answer` is called. */
async function refusedLate() {
  const at = await refundCounter();
  await at.choose();
  at.service.next(START_REFUND, { answer: new Refusal(409, { error: "The card expired." }) });
  const answer = at.service.hold(START_REFUND);
  // Returns although the answer is still held, which lets a test leave the record before the
  // refusal arrives.
  await at.send("startRefund", "501");
  return { at, answer };
}

// `back` is set only where the whole panel was hidden. The other rows leave the refund while the
// panel stays visible.
test.each<{ to: string; goOn: (at: Counter) => void; back?: (at: Counter) => void }>([
  { to: "another record", goOn: at => at.press("selectDocument", "502") },
  { to: "another tab", goOn: at => at.press("switchMode", "customers") },
  { to: "the next customer's quote", goOn: at => at.press("toggleQuoteComposer") },
  { to: "another program", goOn: at => at.app.hidden(), back: at => at.app.shown() },
])("whoever has gone on to $to has a refusal waiting until they have been there", async ({ goOn, back }) => {
  const { at, answer } = await refusedLate();
  goOn(at);
  answer();
  await later(600);
  // No time passes between coming back and selecting 502, so this glimpse of the refund doesn't
  // count as reading.
  back?.(at);
  if (back) at.press("selectDocument", "502");
  at.press("switchMode", "items");
  at.press("switchMode", "quotes");
  await later(600);
  // Ten minutes above the panes don't remove the message. Reading ends it only once its own place
  // has been in sight.
  expect(at.waiting()).toEqual([SAID]);
  // The key is the subject and the document's ID. Opening the place counts as reading, so leaving
  // the record again below doesn't bring the message back.
  at.press("openLeft", "Refund 501");
  expect([at.section.invoiceID, at.section.editor?.problem, at.waiting()]).toEqual(["501", "The card expired.", []]);
  at.press("switchMode", "items");
  expect(at.waiting()).toEqual([]);
});

test("a refusal that somebody saw for a blink waits, and one that they could read doesn't", async () => {
  const { at, answer } = await refusedLate();
  answer();
  // 300 ms is less than the 1,440 ms that the text needs. Nothing waits yet, because the message
  // is still visible in its own section.
  await later(0.3);
  expect([at.section.editor?.problem, at.waiting()]).toEqual(["The card expired.", []]);
  at.press("selectDocument", "502");
  expect(at.waiting()).toEqual([SAID]);
  at.press("selectDocument", "501");
  // Together with the first 300 ms, this is well over the time needed, so leaving the record now
  // removes the message.
  await later(5);
  at.press("selectDocument", "502");
  expect(at.waiting()).toEqual([]);
});

test("a refusal that somebody hadn't read is there again once they have signed in, or ends when they drop it", async () => {
  const { at, answer } = await refusedLate();
  at.press("selectDocument", "502");
  answer();
  await later(1);
  at.app.connection.useDemo();
  expect(at.waiting()).toEqual([]);
  at.app.connection.returnToConnectedCatalog();
  // The text looks up the record's number whenever it is asked for, so INV-501 can be named only
  // once that record is loaded again.
  await later(5);
  expect(at.waiting()).toEqual([SAID]);
  at.press("dropLeft", "Refund 501");
  expect(at.waiting()).toEqual([]);
});

test("a quote that couldn't be loaded is told to whoever has gone on, and ends where it is said", async () => {
  const at = await refundCounter();
  at.press("switchMode", "quotes");
  await later(1);
  at.press("selectDocument", "701");
  at.service.always(`${ZOHO}?path=estimates/701`, { answer: new Refusal(404, { message: "Gone." }) });
  at.press("addSelectedToQuote");
  at.press("switchMode", "customers");
  await later(30);
  expect(at.waiting()).toHaveLength(1);
  // The default only satisfies the type, since the length has just been checked.
  const [said = ""] = at.waiting();
  // A message of the quote pane uses its own text as key unless another text is given, so `said`
  // serves as both.
  at.press("openLeft", said);
  expect([at.app.quote.notice?.text, at.waiting()]).toEqual([said, []]);
});

const BUSY = { answer: new Refusal(409, { error: "Register is busy." }) };

test.each([
  {
    what: "a claim",
    // The notice is checked before the sheet closes, which proves that the refusal had arrived. No
    // call of `later` lies between the two, so there was no time to read it.
    async press() {
      const desk = await squareDesk();
      await desk.send("openSquareClaim");
      desk.service.next(CLAIM_SALE, BUSY);
      await desk.send("claimSquareSale", "sq-1002");
      expect(desk.row("sq-1002")?.notice).toBe("Register is busy.");
      desk.press("closeSquareClaim");
      return desk;
    },
    says: "Sale R1002: Register is busy.",
  },
  {
    what: "a package's link",
    async press() {
      const desk = await deskAt("quotes", new MemoryService(annsHome()));
      desk.press("selectDocument", "501");
      await later(1);
      await desk.send("beginPackage");
      await desk.send("toggleQuoteInPackage", "502");
      desk.service.next(CREATE_COMBINED_LINK, BUSY);
      await desk.send("createPackageLink");
      // Same order as for the claim: first the message in the sheet, then closing it.
      expect(desk.app.quotePackage.message).toBe("Register is busy.");
      desk.press("closePackage");
      return desk;
    },
    says: "Payment link for quotes QT-501, QT-502: Register is busy.",
  },
])("why $what was refused waits when its sheet closes before anybody can have read it", async ({ press, says }) => {
  const desk = await press();
  expect(desk.waiting()).toEqual([says]);
});

test("what was read over the panes, or in several looks, doesn't come back", async () => {
  const desk = await checkoutDesk();
  // Long on purpose for this test: with "Checkout of QT-501: " in front it has 122 characters and
  // needs 4,880 ms, more than a single look of 2 seconds.
  const error =
    "Register is busy with another customer's sale. Finish or cancel that one first, then start this again.";
  // Contains no `await`, so both steps are done when the call returns, and the test can leave the
  // quote straight away.
  const refused = async () => {
    desk.service.next(START_CHECKOUT, { answer: new Refusal(409, { error }) });
    desk.press("startCheckout", "501");
  };
  const look = async (seconds: number) => {
    desk.press("selectDocument", "501");
    await later(seconds);
    desk.press("selectDocument", "502");
  };
  refused();
  desk.press("selectDocument", "502");
  await later(10);
  // The 10 seconds above the panes were enough for reading. This short look puts the message back
  // in its place, so that leaving again removes it.
  await look(0.5);
  expect(desk.waiting()).toEqual([]);
  desk.press("selectDocument", "501");
  refused();
  await later(1);
  desk.press("selectDocument", "502");
  expect(desk.waiting()).toHaveLength(1);
  // The times of separate looks add up: 1 second before and 3 times 2 seconds here make 7, above
  // the 4.88 needed.
  for (let looks = 0; looks < 3; looks += 1) await look(2);
  expect(desk.waiting()).toEqual([]);
});

test("only what the page has in sight is read in its place, and the newest stands first over the panes", async () => {
  const { at, answer } = await refusedLate();
  at.press("selectDocument", "502");
  answer();
  await later(1);
  // Reports that no text is visible in its section and that `SAID` is readable above the panes.
  // Selecting 501 therefore doesn't move the message into its place, however long the user stays.
  at.press("seeUnread", [], SAID);
  at.press("selectDocument", "501");
  await later(10);
  expect(at.waiting()).toEqual([SAID]);
  at.app.refusals.addAlone("Another one.");
  expect(at.waiting()).toEqual(["Another one.", SAID]);
  // Now the page reports `SAID` as visible in its section, so it leaves the list above the panes.
  // The other message has no such place and stays.
  at.press("seeUnread", [SAID], "Another one.");
  expect(at.waiting()).toEqual(["Another one."]);
});

test("whoever is in the demo by the time that a Checkout would leave is told that it didn't", async () => {
  const desk = await checkoutDesk();
  const answer = desk.service.hold(PAYMENT_LINKS); // The app reads the payment links right before it starts a checkout.
  await desk.start();
  // Switches while the payment links are still being read, so the checkout itself hasn't been
  // requested yet.
  desk.app.connection.useDemo();
  answer();
  await later(1);
  expect(desk.waiting()).toEqual([expect.stringMatching(/^Checkout of QT-501: .* nothing was sent/)]);
});

test.each([
  { where: "at the quote", goOn: () => {} },
  { where: "at another one", goOn: (desk: Desk) => desk.press("selectDocument", "502") },
])(
  "whoever finds at a Checkout that their sign-in has ended, and is $where, is told once they are back",
  async ({ goOn }) => {
    const service = (await checkoutDesk()).service;
    const says = (status: number, body: object) => ({ status, text: stringifyJSON({ ...body }), header: () => null });
    let isOver = false;
    // While `isOver` is true, token requests fail with `invalid_grant` and the rest with 401, so
    // the app can't get a new token and carry on.
    const transport: Transport = async (request, signal) => {
      const isToken = request.url.includes("/api/oauth/");
      if (isToken) return isOver ? says(400, { error: "invalid_grant" }) : says(200, tokenAnswer());
      return isOver ? says(401, { ...UNKNOWN_TOKEN.body }) : service.transport(request, signal);
    };
    // Plays the browser's part: it answers at once with the `state` from the address, which ties
    // the callback to this sign-in. `desk` is declared further down, so this must not run before
    // `deskAt` has finished.
    const openURL = async (address: string) => {
      const state = new URL(address).searchParams.get("state");
      desk.app.deliverSignInCallback(
        `com.quorvel.tessan://plandrel/callback?code=1&state=${state}&iss=${MAKER.service}`,
      );
    };
    const desk: Desk = await deskAt("quotes", service, { transport, platform: { openURL } });
    // Set after the desk is ready, so that it starts with a valid sign-in.
    isOver = true;
    desk.press("startCheckout", "501");
    goOn(desk);
    await later(5);
    isOver = false;
    // Not awaited yet, because the sign-in may need the fake clock to advance. The loop moves it
    // by 0.1 seconds at a time until the connection is there.
    const signingIn = desk.app.payments.signIn();
    for (; !desk.app.payments.isConnected; await nextTurn()) await later(0.1);
    await signingIn;
    await later(5);
    // Both rows expect the same text, even though in the first one nobody has left the quote.
    expect(desk.waiting()).toEqual(["Checkout of QT-501: The sign-in had ended by then, so do it again."]);
  },
);
