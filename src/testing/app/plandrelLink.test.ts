import { expect, onTestFinished, test } from "vitest";
import { MAKER } from "../../core/maker";
import { openInBrowser } from "../../main/shell/longAddress";
import { chromiumBrowser } from "../computer/chromium";
import { linkPayload, standInForPlandrel } from "../service/quote/plandrelPage";
import { quoting } from "../states/quoteStates";
import { startApp } from "./app";
import { person } from "./person";

/**
 * Serves as the limit of the simulated browser, and in the last test as the length that the link
 * must exceed to prove anything.
 */
const LONGEST_ON_WINDOWS = 2_080;

/** Opens links in a browser, but refuses long addresses, as Windows does. */
async function browserOnWindows() {
  const browser = await chromiumBrowser();
  await standInForPlandrel(browser);
  const tab = await browser.newPage();
  onTestFinished(() => tab.context().close());
  const openAddress = async (address: string) => {
    // An error here fails the test, so `openInBrowser` has to hand over something shorter than the
    // link itself.
    if (address.length > LONGEST_ON_WINDOWS) throw new Error("The address is too long.");
    await tab.goto(address);
  };
  return {
    open: (address: string) => openInBrowser({ openAddress }, address),
    async arrived() {
      await tab.waitForURL(`${MAKER.service}/**`);
      // `location.href` includes the fragment, which holds the quote and is never sent to a
      // server.
      return tab.evaluate(() => location.href);
    },
  };
}

test("a quote of 200 lines arrives in a browser with its whole fragment", async () => {
  const [at, { open, arrived }] = await Promise.all([quoting(200, "Olivia"), browserOnWindows()]);
  // Replaced before the quote is opened, so that the link goes to the simulated browser.
  at.app.options.platform.openURL = open;
  at.send.openQuoteInPlandrel();
  const { customerId, items } = linkPayload(await arrived());
  expect(items.map(({ quantity, sku }) => `${quantity} ${sku}`)).toEqual(
    at.pane.lines.map(({ quantity, title }) => `${quantity} ${title}`),
  );
  // Every one of the 200 items must still have its description, so nothing was left out to shorten
  // the link.
  expect([customerId, items.filter(item => item.description).length]).toEqual(["21", 200]);
  await expect.poll(() => at.toast).toBe("Opening 200 SKUs in the Plandrel");
});

test("so does the longest link that there can be", async () => {
  const { open, arrived } = await browserOnWindows();
  // Three characters 20,000 times make a fragment of 60,000. The exact comparison also fails if an
  // escaped quotation mark is decoded or escaped twice on the way.
  const address = `${MAKER.service}/#${"%22".repeat(20_000)}`;
  await open(address);
  expect(await arrived()).toBe(address);
});

test("the app opens a long quote by way of a redirect, with the quantity that was still being typed", async () => {
  const app = await startApp();
  const { keyboard, panel, shows } = person(app);
  const context = app.screen.context();
  await standInForPlandrel(context.browser());
  await (await panel()).getByRole("button", { name: "Try the demo" }).click();
  await shows("Demo · Fictional products");
  // Clears the demo's search, so that the list offers enough items for twelve different lines.
  await keyboard.press("Control+KeyA");
  await keyboard.press("Backspace");
  await keyboard.press("Control+Digit0");
  await shows("BEP_WS");
  for (let lines = 1; lines <= 12; lines += 1) {
    await keyboard.press("Alt+Enter");
    // Waits for the new line before moving down, so that each Alt+Enter is finished before the
    // selection changes.
    await (await panel())
      .locator(".quote-line")
      .nth(lines - 1)
      .waitFor();
    await keyboard.press("ArrowDown");
  }
  // The field isn't left before the button is clicked, so the link must include a 7 that is still
  // being edited.
  await (await panel()).getByLabel("Quantity of").first().fill("7");

  // Filtered by address, because a hidden window of the app may be loading too.
  const arrival = context.waitForEvent("request", request => request.url().startsWith(MAKER.service));
  // Like the wait for the request, this starts before the click, or a quick new tab could be
  // missed.
  const opened = context.waitForEvent("page");
  await (await panel()).getByRole("button", { name: "Open in Plandrel" }).click();
  const tab = await opened;
  await tab.waitForURL(`${MAKER.service}/**`);
  const address = await tab.evaluate(() => location.href);
  expect(address.length).toBeGreaterThan(LONGEST_ON_WINDOWS);
  expect(linkPayload(address).items[0]).toMatchObject({ quantity: 7 });
  // The request must come from a redirect on this computer, whose path is a single part of 36
  // characters. So the browser was given a short address, not the long link.
  expect((await arrival).redirectedFrom()?.url()).toMatch(/^http:\/\/127\.0\.0\.1:\d+\/[\w-]{36}$/);
});
