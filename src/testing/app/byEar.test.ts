/*
 * Works through the app as somebody who hears announcements and the name of the focused element,
 * and sees nothing. listener starts an app on a local service and records what is announced. The
 * tests then alternate between keys, hears for news and isAt for the focus. Each hears uses up all
 * announcements so far, so the order of the calls is part of what is tested.
 */
import { expect, onTestFinished, test } from "vitest";
import { listen, spoken } from "../pages/hands/listening";
import { company } from "../service/company/company";
import { startService } from "../service/service";
import { Documents } from "../service/zoho/zohoDocuments";
import { startApp } from "./app";
import { person } from "./person";

async function listener() {
  const service = await startService();
  onTestFinished(() => service.stop());
  service.zoho = company();
  const app = await startApp({ signedIn: service });
  const { keyboard, panel } = person(app);
  const page = await panel();
  // Listening starts before the first key, so no announcement caused by the test is missed.
  const heard = await listen(page);
  // Number of announcements that earlier calls of hears have dealt with.
  let known = 0;
  // Gives an empty name when nothing has the focus, which hears treats as a failure.
  const focused = async () => (await spoken(page)).find(({ hasFocus }) => hasFocus)?.name ?? "";
  return {
    service,
    keyboard,
    page,
    /** Expects exactly one matching announcement since the last call, and a focused element. */
    async hears(news: RegExp) {
      // With 5 known and 7 heard, only the last two are searched. If one matches, known becomes 7,
      // and the other can't be matched by a later call either.
      const since = async () => (await heard()).slice(known).filter(text => news.test(text));
      // Two matches fail as surely as none, so news that is announced twice is noticed.
      await expect.poll(since).toHaveLength(1);
      known = (await heard()).length;
      // An action may remove the focused element, and a listener would then be lost on the page.
      await expect.poll(focused).not.toBe("");
    },
    /** Expects this to be the last total heard. The right total may come later than other news, with the quote's tax. */
    hearsTotal: (total: string) =>
      expect.poll(async () => (await heard()).join(" ").split("Estimated total ").at(-1)).toMatch(`${total}.`),
    isAt: (name: RegExp) => expect.poll(focused).toMatch(name),
    async goTo(name: RegExp) {
      // Tabs on until the name matches. A name that never comes up keeps the loop going until the
      // test's time limit.
      while (!name.test(await focused())) await keyboard.press("Tab");
    },
  };
}

test("a morning at the counter for somebody who only listens", async () => {
  const { service, keyboard, hears, hearsTotal, isAt, goTo } = await listener();

  await keyboard.type("b30 white");
  await isAt(/^B30_WS, .+, \$319\.00, 8 available$/);
  await keyboard.press("Alt+Enter");
  await hears(/B30_WS added · 1 in quote\./);
  // The total is $19.94 above the item's $319.00. Selecting Alvarez Builders below brings it back
  // to $319.00.
  await hearsTotal("$338.94");
  await keyboard.press("Control+Digit2");
  await isAt(/^Alvarez Builders, /);
  await keyboard.press("Alt+Enter");
  await hears(/Alvarez Builders selected for the quote\./);
  await hearsTotal("$319.00");
  await keyboard.press("Control+Digit0");
  await keyboard.press("Control+Enter");
  await hears(/QT-00401/);
  // After saving, the focus is on the new quote, so the listener can go on from there without
  // searching.
  await isAt(/^QT-00401, Alvarez Builders, \$319\.00, /);

  await keyboard.press("Control+Shift+KeyR");
  await hears(/^Synced\.$/);
  await goTo(/^Request payment with Square…$/);
  await keyboard.press("Enter");
  await isAt(/^Amount/);
  await keyboard.press("Enter");
  // Enter in the amount creates nothing yet. It names the button to press, and the link comes only
  // from that button.
  await hears(/^Press Create link\.$/);
  await goTo(/^Create link$/);
  await keyboard.press("Enter");
  await hears(/^Square link for quote QT-00401 copied\.$/);

  await keyboard.press("Control+KeyK");
  await keyboard.type("pickups");
  await isAt(/^Pickups…$/);
  await keyboard.press("Enter");
  await hears(/16 pickups\./);
  await goTo(/^Mark picked up SO-00195, Irene García$/);
  await keyboard.press("Enter");
  await hears(/SO-00195, Irene García: Picked up\./);
  // The focus was on the button for marking and must land on the order itself afterwards.
  await isAt(/^SO-00195, Irene García$/);
  await keyboard.press("Escape");

  await keyboard.press("Control+Digit6");
  await keyboard.type("INV-00028");
  await isAt(/^INV-00028, .+, \$3,272\.30, Paid, /);
  await goTo(/^Refund or exchange…/);
  await keyboard.press("Enter");
  await isAt(/^Refund quantity of White Shaker Accessory PAINT, 1 sold, /);
  await keyboard.type("1");
  // The refund's amount is announced while the quantity is typed, before anything is sent.
  await hears(/\$324\.65 back, 1 item isn't coming back\./);
  await goTo(/^Refund \$324\.65$/);
  await keyboard.press("Enter");
  // The first attempt has no reason, so it is answered with what to do. The same button works once
  // the reason is filled in.
  await hears(/^Say why it is refunded\.$/);
  await goTo(/^Reason$/);
  await keyboard.type("Wrong colour");
  await goTo(/^Refund \$324\.65$/);
  await keyboard.press("Enter");
  await hears(/\$324\.65 back to the customer/);
  // Another quote stored by the later steps, such as the payment link or the refund, would make
  // this 402.
  expect(service.zoho.of(Documents).all("quotes")).toHaveLength(401);
});

test("whoever only listens hears once what came of it, and what to do next", async () => {
  const { service, keyboard, page, hears, isAt, goTo } = await listener();
  await keyboard.type("b30 white");
  await isAt(/^B30_WS, /);
  // B30_WS isn't a wall cabinet, so this filter hides the item just found. The announcement has to
  // give both the cause and the key that helps.
  await page.getByLabel("Category").selectOption("wall");
  await hears(/A filter hides all matching items\. Press F6 for Show all items\.$/);
  await keyboard.press("F6");
  await isAt(/^Show all items$/);
  await keyboard.press("Enter");
  await isAt(/^B30_WS, /);

  await keyboard.press("Alt+Enter");
  await hears(/B30_WS added/);
  await keyboard.press("Control+Digit2");
  await isAt(/^Alvarez Builders, /);
  await keyboard.press("Alt+Enter");
  await hears(/Alvarez Builders selected/);
  await keyboard.press("Control+Digit0");
  await goTo(/^By the mile/);
  await keyboard.press("Enter");
  await isAt(/^Delivery address$/);
  await keyboard.press("Enter");
  await hears(/Shipping by the mile is /);
  await keyboard.press("Control+Alt+KeyT");
  await isAt(/^Toe kick length/);
  // Goes through trimKey as a move of the highlight, and useTrimFocus then puts the focus in the
  // next row's length field.
  await keyboard.press("ArrowDown");
  await isAt(/^Crown length/);
  // The focus alone tells only the field's name, so whether the row is ticked has to be announced.
  await hears(/^CM4_WS: not ticked\.$/);
  // Leaves the trim sheet without setting anything on the quote.
  await keyboard.press("Escape");
  await keyboard.press("Control+Enter");
  await hears(/QT-00401/);

  await isAt(/^QT-00401, /);
  await keyboard.press("Control+Digit2");
  await keyboard.press("ArrowDown");
  await isAt(/^Alvarez Construction LLC, /);
  await keyboard.press("Alt+Enter");
  // The same warning is heard in two places with different advice: here how to get to the quote,
  // and on the quote itself which key leads to the remedy.
  await hears(/From QT-00401 for Alvarez Builders: .+\. To change that, open the quote \(Ctrl\+0\)\./);
  await keyboard.press("Control+Digit0");
  await hears(/From QT-00401 for Alvarez Builders: .+\. Press F6 for Take them off\./);

  await keyboard.press("Control+Digit3");
  await goTo(/^Payment$/);
  await keyboard.press("Enter");
  await isAt(/^Square payment$/);
  await goTo(/^Checkout on Square Register$/);
  await keyboard.press("Enter");
  await hears(/^Ready on Square Register: /);
  await isAt(/^In-person checkout$/);
  await goTo(/^Check payment$/);
  await keyboard.press("Enter");
  // The text is the same as before, but hears counts only what is new, so the check must have
  // announced its result again.
  await hears(/^Ready on Square Register: /);
  await keyboard.press("Control+KeyK");
  await keyboard.type("payment link");
  await hears(/^\d+ results?\.$/);
  await keyboard.press("Escape");
  // Delays the service's answers from here on, so that the wait itself can be heard before the
  // focus reaches the field.
  service.always("", { late: 900 });
  await keyboard.press("Control+KeyE");
  await hears(/^Reading…$/);
  await isAt(/^Reference$/);
});
