/*
 * Presses the buttons that move money and checks that the person who pressed sees what came of it.
 * The first table says how to reach a button, which route its request takes and which texts
 * follow; it is crossed with a list of windows, record lengths, input methods and refusals. The
 * route is held during the presses, so the pending text can be seen before the release brings the
 * outcome. A second, shorter table checks that repeated answers are announced again.
 */
import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import { refundsOf } from "../../../app/refunds/refundsState";
import { nextTurn } from "../../computer/timers";
import type { Quoting } from "../../people/quoting";
import { CHECKOUT_ACTION, START_CHECKOUT } from "../../service/money/checkouts";
import { CREATE_LINK, LINK_ACTION } from "../../service/money/paymentLinks";
import { RefundBook } from "../../service/money/refundBook";
import { REFUND_ACTION, START_REFUND } from "../../service/money/refunds";
import { SquareLinks } from "../../service/money/squareLinks";
import { SquareRegister } from "../../service/money/squareRegister";
import { Refusal } from "../../service/routes";
import { NORMAL, SMALLEST } from "../../shot";
import { collecting, records } from "../../states/paymentLinkStates";
import { Counter, kitchenSale } from "../../states/refundStates";
import { listen } from "../hands/listening";
import { onePageForTests } from "../onePage";
import { openComposer } from "../quote/composerPage";
import { isSeen } from "../sight";

const pages = onePageForTests();

/** Opens a long or a short record, ready for the first press. */
type Begin = (isLong: boolean, isRefused: boolean) => Promise<Quoting>;

/**
 * Wraps a step on the counter as a beginning. A long record gets 12 for the kitchen sale instead
 * of 0, and whether the request will be refused makes no difference here.
 */
function refunding(act: (counter: Counter) => unknown): Begin {
  return async isLong => {
    const counter = new Counter(kitchenSale(isLong ? 12 : 0));
    await counter.arrive();
    await act(counter);
    return counter.desk;
  };
}

/** Plans a refund of $369.00, with this amount in cash: everything except three cabinets is returned. */
async function choose(counter: Counter, cash: number): Promise<void> {
  const { send } = counter;
  await counter.open();
  send.refundEverything("501");
  // This has to follow the line above, which returns everything, as it lowers one line to a
  // quantity of 1.
  send.refundLine("501", "601", "quantity", "1");
  await counter.planned();
  send.refundReason("501", "Damaged in transit");
  // The two shares add up to 369: with 100 in cash, 801 gets 100 and 802 gets 269; with 0, the
  // whole amount goes to 802.
  send.refundShare("501", "801", `${cash}`);
  send.refundShare("501", "802", `${369 - cash}`);
}

async function start(counter: Counter, cash: number): Promise<string> {
  await choose(counter, cash);
  counter.send.startRefund("501");
  // Waits for a card that is no longer busy, so that the next step doesn't meet a request still
  // under way. Its id is what the later actions need.
  const { card } = await counter.until(({ card }) => card?.busy === false);
  return card?.id ?? "";
}

async function handBack(counter: Counter): Promise<void> {
  counter.send.beginHandBack(await start(counter, 100), "801");
  // A tender that can be abandoned is the sign that the hand-back has begun, and it is what the
  // button for cash that wasn't handed back depends on.
  await counter.until(({ card }) => card?.busy === false && card.tenders.some(({ abandon }) => abandon));
}

async function sendToReview(counter: Counter): Promise<void> {
  const id = await start(counter, 0);
  const book = counter.service.zoho.of(RefundBook);
  // The book has to know of the stop before the refund is checked, since the check is what leads
  // to a card that can be closed.
  book.stopping.add(id);
  counter.send.checkRefund(id);
  await counter.until(({ card }) => card?.busy === false && card.close !== null);
}

/**
 * Starts from an empty register, so the checkout begun here is the first and only one in it, and a
 * payment can be collected by taking the first entry.
 */
async function collectingOnRegister(isPaid: boolean): Promise<Quoting> {
  const at = await collecting(records());
  const register = at.service.zoho.of(SquareRegister);
  register.all = [];
  // The app has to know whether the register is live before a checkout is asked for; null means
  // that it doesn't yet.
  while (at.app.checkouts.isLive === null) await nextTurn();
  at.send.startCheckout("501");
  while (at.app.checkouts.sale("501") === null) await nextTurn();
  // The payment is collected behind the app's back: no check is sent here, so finding it is left
  // to the press under test.
  if (isPaid) register.collect(register.all[0]?.id);
  return at;
}

const ofCard = (page: Page) => page.locator(".refund-head");
const ofCash = (page: Page) => page.locator(".refund-tenders > li", { hasText: "Cash" });
const ofLink = (page: Page) => page.locator(".payment-links > li");
const ofSale = (page: Page) => page.locator(".checkout-charge");

/**
 * One row of the table: a starting point, the buttons to press in order, and what the page must
 * show during and after the request.
 */
interface Press {
  readonly what: string;
  readonly begin: Begin;
  /**
   * Where a question has to be confirmed, the first entry opens it and the last sends the request.
   */
  readonly buttons: readonly (string | RegExp)[];
  /**
   * Typed just before the last button is pressed, into whatever has the focus by then.
   */
  readonly fill?: string;
  /**
   * The request that is held back, and refused in the ways that ask for it.
   */
  readonly route: string;
  /** Text shown while the request is pending, if there is no spinner. */
  readonly meanwhile?: string;
  /** Texts that the response brings, with their places on the page. */
  readonly outcomes: readonly (readonly [where: (page: Page) => Locator, text: string])[];
}

const PRESSES: readonly Press[] = [
  {
    what: "a refund to a card is started",
    begin: refunding(counter => choose(counter, 0)),
    ...{ buttons: ["Refund $369.00"], route: START_REFUND, meanwhile: "Starting…" },
    outcomes: [[ofCard, "$369.00 back to the customer"]],
  },
  {
    what: "a refund with cash is started",
    begin: refunding(counter => choose(counter, 100)),
    ...{ buttons: ["Refund $369.00"], route: START_REFUND, meanwhile: "Starting…" },
    outcomes: [
      [ofCard, "Waiting for staff to hand the money back"],
      [ofCash, "Has this cash been handed back to the customer?"],
    ],
  },
  {
    what: "somebody hands cash back",
    begin: refunding(counter => start(counter, 100)),
    ...{ buttons: ["Not yet: I'm handing it back now"], route: REFUND_ACTION, meanwhile: "Telling the other devices" },
    outcomes: [[ofCash, "Hand $100.00 back to the customer now"]],
  },
  {
    what: "cash was handed back",
    begin: refunding(counter => start(counter, 100)),
    ...{ buttons: ["Yes, confirm it"], route: REFUND_ACTION, meanwhile: "Recording that the cash was handed back" },
    outcomes: [
      [ofCard, "Waiting for Square"],
      [ofCash, "Handed back"],
    ],
  },
  {
    what: "cash wasn't handed back",
    begin: refunding(handBack),
    ...{ buttons: ["Cash wasn't handed back…", "It wasn't handed back"], route: REFUND_ACTION },
    outcomes: [[ofCash, "Has this cash been handed back to the customer?"]],
  },
  {
    what: "a refund is carried on",
    begin: refunding(counter => start(counter, 0)),
    ...{ buttons: ["Check now"], route: REFUND_ACTION, meanwhile: "Checking…" },
    outcomes: [[ofCard, "Recording"]],
  },
  {
    what: "a refund is closed in review",
    begin: refunding(sendToReview),
    ...{
      buttons: ["Close in review…", "Close it"],
      fill: "Paid by check",
      route: REFUND_ACTION,
      meanwhile: "Closing…",
    },
    outcomes: [[ofCard, "Closed"]],
  },
  {
    what: "a checkout is started",
    begin: async () => {
      const at = await collecting(records());
      at.service.zoho.of(SquareRegister).all = [];
      while (at.app.checkouts.isLive === null) await nextTurn();
      return at;
    },
    ...{ buttons: ["Checkout on Square Register"], route: START_CHECKOUT, meanwhile: "Preparing the Square invoice…" },
    outcomes: [[ofSale, "Ready on Square Register"]],
  },
  {
    what: "a checkout's payment is checked",
    // Paid unless the check is to be refused, so a refused check has no completed sale behind it
    // that could show up instead of the problem.
    begin: (_, isRefused) => collectingOnRegister(!isRefused),
    ...{ buttons: ["Check payment"], route: CHECKOUT_ACTION, meanwhile: "Checking…" },
    outcomes: [[ofSale, "Sale complete"]],
  },
  {
    what: "a checkout is cancelled",
    begin: () => collectingOnRegister(false),
    ...{ buttons: ["Cancel checkout…", "Cancel checkout"], route: CHECKOUT_ACTION },
    outcomes: [[page => page.locator(".checkout button"), "Checkout on Square Register"]],
  },
  {
    what: "a payment link is made",
    // One link exists from the start, as RET-00001, so the new one has to be RET-00002 and stand
    // first in the list.
    begin: () => collecting(records("500")),
    ...{ buttons: ["Request payment with Square…", "Create link"], route: CREATE_LINK },
    outcomes: [[page => ofLink(page).first(), "RET-00002"]],
  },
  {
    what: "a payment link is checked",
    begin: async () => {
      const at = await collecting(records("500"));
      const links = at.service.zoho.of(SquareLinks);
      // The link is paid before the page opens, and the check has to find that out.
      links.pay(links.ofQuote("501")[0]?.id ?? "");
      return at;
    },
    ...{ buttons: ["Check now"], route: LINK_ACTION },
    outcomes: [[ofLink, "Paid"]],
  },
  {
    what: "a payment link is cancelled",
    begin: () => collecting(records("500")),
    ...{ buttons: ["Cancel link…", "Cancel link"], route: LINK_ACTION },
    outcomes: [[ofLink, "Cancelled"]],
  },
];

/**
 * Every press is played in each of these ways, so 13 presses make 78 tests. Not all combinations
 * are listed: long and short, mouse and keyboard take turns across the two window sizes.
 */
const WAYS = [
  { viewport: NORMAL, isLong: false, isByHand: true, isRefused: false, how: "in a normal window" },
  { viewport: NORMAL, isLong: true, isByHand: false, isRefused: false, how: "of a long record, by keyboard" },
  { viewport: SMALLEST, isLong: false, isByHand: false, isRefused: false, how: "in the smallest window, by keyboard" },
  {
    viewport: SMALLEST,
    isLong: true,
    isByHand: true,
    isRefused: false,
    how: "of a long record in the smallest window",
  },
  { viewport: SMALLEST, isLong: false, isByHand: true, isRefused: true, how: "if it is refused" },
  { viewport: SMALLEST, isLong: true, isByHand: false, isRefused: true, how: "if it is refused, by keyboard" },
];
const REFUSAL = "The stand-in refuses this.";
/**
 * Stands in for a press's own outcomes when it is refused: the reason has to appear as a problem
 * inside the record.
 */
const REFUSED: Press["outcomes"] = [[page => page.locator(".record [data-news=problem]"), REFUSAL]];

test.each(PRESSES.flatMap(press => WAYS.map(way => ({ ...press, ...way }))))(
  "when $what, whoever has pressed sees what has become of it, $how",
  async ({ begin, buttons, fill, route, meanwhile, outcomes, viewport, isLong, isByHand, isRefused }) => {
    const at = await begin(isLong, isRefused);
    const { page, answer } = await openComposer(pages, at, { viewport });
    // Set up after the beginning, because a beginning may use the same route itself and would then
    // take the refusal.
    if (isRefused) at.service.next(route, { answer: new Refusal(409, { error: REFUSAL }) });
    const release = at.service.hold(route); // If the request is refused, this delays the request after it.
    for (const name of buttons) {
      // No field is clicked first, so this also needs the opened question to have put the focus in
      // its text field.
      if (fill && name === buttons.at(-1)) await page.keyboard.type(fill);
      // A confirming button comes later in the page than the one that opened it, and its name may
      // be part of the other's: "Cancel link" also fits "Cancel link…". Hence the last match. The
      // second condition makes the press wait while that button is marked as unread.
      const button = page.getByRole("button", { name }).last().and(page.locator(":not([data-unread])"));
      await (isByHand ? button.click() : button.press("Enter"));
      await answer();
    }
    const look = async (outcome: Locator, text: string) => {
      // Asks for the app's answer again in every round, as the page would otherwise keep what it
      // last got. Being in the page isn't enough, so the next line also asks whether the text can
      // be seen without scrolling.
      await expect.poll(() => answer().then(() => outcome.count()), { message: text }).toBe(1);
      expect(await isSeen(outcome), text).toBe(true);
    };
    // Has to come before the release, since this text is there only while the request is pending.
    // A refusal is answered without the hold, so there is nothing to wait for.
    if (meanwhile && !isRefused) await look(page.locator(".record").getByText(meanwhile).first(), meanwhile);
    release();
    for (const [where, text] of isRefused ? REFUSED : outcomes) {
      await look(where(page).filter({ hasText: text }).first(), text);
    }
  },
);

// Each row asks for something and waits in the app alone until it is done. The page gets its
// answer afterwards, so it may go from one finished state to the next without a busy one between.
test.each([
  {
    what: "a checkout is checked",
    begin: () => collectingOnRegister(false),
    async ask({ app, send }: Quoting) {
      const id = app.checkouts.sale("501")?.id ?? "";
      send.checkCheckout(id);
      while (app.checkouts.isBusy(id)) await nextTurn();
    },
    says: "Ready on Square Register: $",
  },
  {
    what: "a refund is checked",
    begin: refunding(counter => start(counter, 100)),
    // The card is looked up anew in each round, because the shown document's refund changes while
    // the check runs.
    async ask({ app, send }: Quoting) {
      const card = () => app.shownDocument && refundsOf(app, app.shownDocument)?.card;
      send.checkRefund(card()?.id ?? "");
      while (card()?.busy) await nextTurn();
    },
    says: "$369.00 back to the customer: ",
  },
  {
    what: "a list is opened and refreshed",
    begin: () => collectingOnRegister(false),
    async ask({ app, send }: Quoting) {
      send.showCheckouts();
      while (app.checkouts.list.isReading) await nextTurn();
    },
    says: "1 checkout.",
  },
])("when $what, each answer is heard, even if the page has never drawn that it was awaited", async asked => {
  const { begin, ask, says } = asked;
  const at = await begin(false, false);
  const { page, answer } = await openComposer(pages, at);
  const heard = await listen(page);
  const told = async () => (await heard()).filter(text => text.includes(says)).length;
  // The same words come twice. Counting 1 and then 2 shows that the second answer is announced
  // although its text is no different.
  for (const times of [1, 2]) {
    await ask(at);
    await answer();
    await expect.poll(told).toBe(times);
  }
});
