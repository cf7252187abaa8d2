/*
 * Drives the Help window at its smallest size with keys and clicks, and checks the intents it
 * sends, how far its two panes are scrolled, and that a broken state doesn't stop it. States are
 * pushed into the same page one after another, as answers to what was clicked or as news.
 */
import { expect, test } from "vitest";
import { DRAWN } from "../../../core/bridge/pageBridge";
import { helpShowing } from "../../states/helpStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

const SMALLEST = { kind: "help", viewport: { width: 680, height: 440 } };

test("its controls send what they stand for, and one types on after a click", async () => {
  const { page, intents, push } = await pages.open("panel", helpShowing("stock"), SMALLEST);
  await page.getByRole("button", { name: "Clear search" }).click();
  await push(helpShowing());
  await page.getByRole("option", { name: "Try the demo" }).click();
  // The search field isn't clicked before this, so the letter arrives there only if the click on
  // the row left the focus in it or gave it back.
  await page.keyboard.type("k");
  await page.getByRole("button", { name: "Take the tour" }).click();
  expect(await intents()).toEqual([["setQuery", ""], ["select", "demo"], ["setQuery", "k"], ["startTour"]]);
});

test("a topic is read by keys from its top, and a search shows its best matches", async () => {
  const { page, push } = await pages.open("panel", helpShowing("", "troubleshooting"), SMALLEST);
  const isScrolled = (pane: string) => page.locator(pane).evaluate(({ scrollTop }) => scrollTop > 0);
  await page.keyboard.press("PageDown");
  expect([await isScrolled(".help-list"), await isScrolled(".help-article")]).toEqual([true, true]);
  // The search takes the list back to its top while the article stays away from its own. The next
  // push, with another topic and no search, does the reverse.
  await push(helpShowing("ctrl", "troubleshooting"));
  expect([await isScrolled(".help-list"), await isScrolled(".help-article")]).toEqual([false, true]);
  await push(helpShowing("", "privacy"));
  expect([await isScrolled(".help-list"), await isScrolled(".help-article")]).toEqual([true, false]);
});

test("a state that can't be drawn holds no window back, and the next one is drawn", async () => {
  const { page, push, intents } = await pages.open("panel", helpShowing(), SMALLEST);
  await push({ ...helpShowing(), results: null, isAwaited: true });
  await page.locator("[data-news=problem]").waitFor();
  // DRAWN has to be sent although the drawing failed, since a window that waits for it would
  // otherwise never show.
  await expect.poll(intents).toEqual([[DRAWN]]);
  await push(helpShowing());
  await page.getByRole("option", { name: "Try the demo" }).waitFor();
});

test.each(["light", "dark"] as const)("it is accessible in the %s scheme", async colorScheme => {
  const { page, push } = await pages.open("panel", helpShowing(), { ...SMALLEST, colorScheme });
  for (const state of [helpShowing(), helpShowing("keys", "shortcuts"), helpShowing("walnut")]) {
    await push(state);
    expect(await barriers(page)).toEqual([]);
  }
});
