/*
 * Follows payment links from the request form to being copied, checked, paid, cancelled or closed
 * by hand. Where timing between page and app matters, the tests join both through the composer and
 * let answers arrive step by step; elsewhere a prepared state is opened and the sent intents are
 * read. A thread through many of them is that a repeated or late key press must not do a second
 * thing, and that the focus ends where the user can go on.
 */
import { describe, expect, test } from "vitest";
import { SquareLinks } from "../../service/money/squareLinks";
import { SMALLEST, WINDOWS } from "../../shot";
import { atRest, collecting, PAYMENT_LINK_STATES, records } from "../../states/paymentLinkStates";
import { shown } from "../../states/quoteStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import { focused, openComposer, press } from "../quote/composerPage";
import { isInSight, spilling } from "../sight";

const pages = onePageForTests();

const REQUEST = "Request payment with Square…";

describe("a new link", () => {
  test("is asked for by keyboard alone, once however often Enter is pressed, and can be copied next", async () => {
    const at = await collecting(records());
    const { page, answer, asked } = await openComposer(pages, at);
    await page.getByRole("button", { name: REQUEST }).focus();
    // The key stays down across the opening of the form, and is released only after it has
    // repeated once more in the amount field.
    await page.keyboard.down("Enter");
    await answer();
    expect(await focused(page)).toBe("Amount (USD)");
    await page.keyboard.down("Enter"); // The key repeats, because it is still held.
    await page.keyboard.up("Enter");
    await page.keyboard.type("750");
    await press(page, "Enter"); // A second Enter right after the form opens must not create a link.
    // One request and three amounts, one for each digit of 750: neither the repeated Enter nor the
    // early one has asked for a link.
    expect(await asked()).toEqual(["beginPaymentRequest", ...Array(3).fill("setPaymentAmount")]);
    // Tab leaves the amount, the first Enter creates the link, and the second comes while it may
    // still be in the making. The list below has to hold a single link of 750.
    await press(page, "Tab Enter Enter");
    await answer();
    await press(page, "Enter");
    await answer();
    await atRest(at);
    await answer();
    expect(at.app.paymentLinks.known.latest("501")?.links.map(({ amount }) => `${amount}`)).toEqual(["750"]);
    expect(await focused(page)).toBe("RET-00001 Copy link");
  });

  test("leaves the keyboard to the search when it is given up, or comes back into sight", async () => {
    const at = await collecting(records());
    const { page, answer } = await openComposer(pages, at);
    const search = shown(at).searchLabel;
    await page.getByRole("button", { name: REQUEST }).click();
    await answer();
    await page.getByRole("button", { name: "Cancel" }).click();
    await answer();
    expect(await focused(page)).toBe(search);

    at.send.beginPaymentRequest();
    // Moves to the next record and back. The form is still open afterwards, as the count of 1
    // shows, but it must not take the focus from the search again.
    at.app.search.records.moveSelection(1);
    await answer();
    at.app.search.records.moveSelection(-1);
    await answer();
    expect([await page.getByLabel("Amount").count(), await focused(page)]).toEqual([1, search]);
  });

  test("takes its place under the pointer: neither the press nor the answer moves a button", async () => {
    const at = await collecting(records("500"));
    const { page, answer } = await openComposer(pages, at);
    // Gives the height of a button's centre in the window. The middle is compared and not the
    // edge, so a button may change its size around the pointer without counting as moved.
    const middle = async (name: string) => {
      const box = await page.getByRole("button", { name }).last().boundingBox();
      return Math.round((box?.y ?? 0) + (box?.height ?? 0) / 2);
    };
    await page.getByRole("button", { name: REQUEST }).click();
    await answer();
    const create = page.getByRole("button", { name: "Create link" });
    // The pointer has to be over the button before the positions are taken, as the place is to be
    // kept for the pointer.
    await create.hover();
    const before = [await middle("Create link"), await middle("Check now")];
    await create.click();
    await answer();
    expect([await middle("Create link"), await middle("Check now")]).toEqual(before);
    await atRest(at);
    await answer();
    // Once the link is made, a shift of less than 8 pixels is let through; before that, the
    // rounded positions must be equal.
    expect(Math.abs((await middle("Check now")) - (before[1] ?? 0))).toBeLessThan(8);
  });

  test("that is refused says why where it was asked for", async () => {
    const { page, push } = await pages.open("panel", await PAYMENT_LINK_STATES.form(), { viewport: SMALLEST });
    await page.getByRole("button", { name: "Create link" }).press("Enter");
    await push(await PAYMENT_LINK_STATES.refused());
    // The smallest window is used because the reason could easily be there and yet out of sight.
    expect(await isInSight(page.locator(".square-payment [data-news=problem]"))).toBe(true);
  });
});

describe("a link", () => {
  test("has a button for all that can be done with it", async () => {
    const { page, intents } = await pages.open("panel", await PAYMENT_LINK_STATES.every());
    await page.getByRole("button", { name: "Refresh payment links" }).press("Enter");
    for (const place of [0, 1]) {
      for (const button of await page.locator(".payment-links > li").nth(place).getByRole("button").all()) {
        // An ellipsis marks a button that asks something first, and those are left out here. Email
        // and Text have one too, but send their intent at once.
        if (!/…$/.test(await button.innerText()) || /(Email|Text)…/.test(await button.innerText()))
          await button.click();
      }
    }
    // The order follows the list: link 8 stands first and offers a retry, and link 7 has the rest.
    expect(await intents()).toEqual([
      ["refreshPaymentLinks"],
      ["retryPaymentLink", "8"],
      ["copyPaymentLink", "7"],
      ["openPaymentLink", "7"],
      ["messagePaymentLink", "7", "email"],
      ["messagePaymentLink", "7", "text"],
      ["checkPaymentLink", "7"],
    ]);
  });

  test("is cancelled, or closed by hand with a reason, only after a yes", async () => {
    const { page, intents } = await pages.open("panel", await PAYMENT_LINK_STATES.every());
    // The first link in the list is the one with id 8, as the intents at the end show.
    const [creating] = await page.locator(".payment-links > li").all();
    const ask = (name: string) => creating?.getByRole("button", { name }).click();
    const answer = page.getByRole("dialog");

    await ask("Cancel link…");
    // The focus begins on the harmless answer, so an Enter pressed too quickly keeps the link.
    expect(await focused(page)).toBe("RET-00128 Keep it");
    // Closing the question this way must send nothing: the intents below contain one cancellation,
    // from the second time it is asked.
    await press(page, "Escape");
    await ask("Cancel link…");
    await answer.getByRole("button", { name: "Cancel link" }).click();

    await ask("Close by hand…");
    const yes = answer.getByRole("button", { name: "Close by hand" });
    // Blanks alone are no reason, so the button stays disabled. Around a real reason they are cut
    // off: "  Paid in cash " is sent as "Paid in cash".
    await answer.getByRole("textbox").fill("  ");
    expect(await yes.isDisabled()).toBe(true);
    await answer.getByRole("textbox").fill("  Paid in cash ");
    await yes.click();
    expect(await answer.count()).toBe(0);
    // Intents named keepUnsent are left out, as they aren't what the two questions decide.
    expect((await intents()).filter(([name]) => name !== "keepUnsent")).toEqual([
      ["cancelPaymentLink", "8"],
      ["closePaymentLink", "8", "Paid in cash"],
    ]);
  });

  test("keeps the focus while something is done with it, and takes no second wish", async () => {
    const at = await collecting(records("500"));
    const { page, answer, asked } = await openComposer(pages, at);
    await page.getByRole("button", { name: "Check now" }).press("Enter");
    await answer();
    // The check may still be under way. This Enter falls on the same button and must add no second
    // request.
    await press(page, "Enter");
    expect([await focused(page), await asked()]).toEqual(["RET-00001 Check now", ["checkPaymentLink"]]);
    // Forcing skips Playwright's wait for a button that can be used, so the click is tried at once
    // and must open no question.
    await page.getByRole("button", { name: "Cancel link…" }).click({ force: true });
    expect(await page.getByRole("dialog").count()).toBe(0);
  });

  test("keeps the keyboard when its button has gone, so that the next Enter is for no other one", async () => {
    const zoho = records("500");
    const at = await collecting(zoho);
    const { page, answer, asked } = await openComposer(pages, at);
    const links = zoho.of(SquareLinks);
    // Paid before the check, so that the answer to it takes the pressed button away.
    links.pay(links.ofQuote("501")[0]?.id ?? "");
    await page.getByRole("button", { name: "Check now" }).press("Enter");
    // With its button gone, the focus has to move to the link's own list item, which does nothing
    // on Enter.
    await expect.poll(() => answer().then(() => page.locator("li:focus").count())).toBe(1);
    // The item's label names the link and its amount, so a screen reader tells where the focus has
    // landed.
    expect(await page.locator("li:focus").getAttribute("aria-label")).toBe("RET-00001, $500.00");
    await press(page, "Enter");
    expect(await asked()).toEqual(["checkPaymentLink"]);
  });

  test("can't be used while links can't", async () => {
    const { page } = await pages.open("panel", await PAYMENT_LINK_STATES.checking());
    for (const button of await page.locator(".payment-links").getByRole("button").all()) {
      expect(await button.isDisabled()).toBe(true);
    }
  });
});

// What is worn belongs to the state and is laid over each one, while the other options shape the
// window as it is opened.
test.each(WINDOWS)("with $what each state of the section is whole and accessible", async ({ worn, ...options }) => {
  // Begins without links and then goes through the states in one page, so each is also checked as
  // a change from the one before it.
  const { page, push } = await pages.open("panel", await PAYMENT_LINK_STATES.none(), options);
  for (const name of ["every", "refused", "making", "notSetUp"] as const) {
    await push({ ...(await PAYMENT_LINK_STATES[name]()), ...worn });
    await page.locator(".square-payment").scrollIntoViewIfNeeded();
    expect([await spilling(page), await barriers(page)], name).toEqual([[], []]);
  }
});
