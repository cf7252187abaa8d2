/*
 * Drives the ChatGPT window in a browser page, with prepared states in place of a running app. A
 * test opens the page in one state, pushes others into it, and reads what a person, a phone or a
 * screen reader would get from it. What the controls ask for is read at the end as one list of
 * intents, so the order of the clicks matters. The last test also answers the page's requests
 * itself and moves its clock by hand.
 */
import { decode } from "fast-png";
import readQR from "jsqr";
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { OPENING_ADDRESS } from "../../../core/chatGPT/openingMessage";
import { AT_WORK, badgeShowing, chatGPTShowing, SIGNED_OUT } from "../../states/chatGPTStates";
import { helpShowing } from "../../states/helpStates";
import { panelShowing } from "../../states/panelStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

/**
 * The picture that is scanned holds just the visible part of the page, so the whole code has to
 * fit into this size.
 */
const SMALLEST = { width: 560, height: 520 };
/** Name of a request that the app doesn't have. */
const NOTHING = "nothing";

/** Function that `pages.open` adds to the page. */
declare const answerRequest: (name: string) => Promise<unknown>;

/** Reads the QR code in the visible part of the window, like a phone's camera. */
async function scanned(page: Page): Promise<string | undefined> {
  const { width, height, channels, data } = decode(await page.screenshot());
  // jsQR takes four bytes for each pixel, while the picture may have three channels. With three,
  // byte 5 is the green of pixel 1 and comes from data[1 * 3 + 1], and byte 7 is its alpha, which
  // is set to 255.
  const pixels = new Uint8ClampedArray(4 * width * height).map((_, at) =>
    at % 4 === 3 ? 255 : Number(data[(at >> 2) * channels + (at % 4)]),
  );
  return readQR(pixels, width, height)?.data;
}

test.each(["light", "dark"] as const)("in the %s scheme a phone reads its code, and nothing bars it", async scheme => {
  const { page, push } = await pages.open("panel", chatGPTShowing(), { colorScheme: scheme, viewport: SMALLEST });
  expect(await scanned(page)).toBe(OPENING_ADDRESS);
  for (const state of [chatGPTShowing(), SIGNED_OUT]) {
    await push(state);
    expect(await barriers(page)).toEqual([]);
  }
  const panel = await pages.open("panel", panelShowing({ chatGPT: badgeShowing() }), { colorScheme: scheme });
  expect(await barriers(panel.page)).toEqual([]);
});

test("its controls ask for what they say, in the window, in the panel and in Help", async () => {
  const { page, push, intents } = await pages.open("panel", chatGPTShowing());
  const control = page.getByRole("switch", { name: "Let ChatGPT control Tessan" });
  await control.click();
  await push(chatGPTShowing({ state: "connecting" }));
  // While it connects, the switch counts as on, so the same control now sends stopChatGPT.
  await control.click();
  await page.getByRole("button", { name: "Open ChatGPT here" }).click();
  await push(SIGNED_OUT);
  expect(await control.isDisabled()).toBe(true);
  await page.getByRole("button", { name: "Open Settings to sign in" }).click();
  await push(panelShowing({ chatGPT: badgeShowing() }));
  await page.getByRole("button", { name: "Stop" }).click();
  await push(helpShowing("", "chatgpt"));
  await page.getByRole("button", { name: "Open Talk to Tessan from your phone" }).click();
  expect(await intents()).toEqual([
    ...[["startChatGPT"], ["stopChatGPT"], ["openChatGPTHere"], ["openPlandrelSettings"]],
    ...[["stopChatGPT"], ["openChatGPT"]],
  ]);
});

test("whoever listens hears what the phone has just done, and nothing of it twice", async () => {
  const { page, push } = await pages.open("panel", AT_WORK);
  const heard = () => page.getByRole("status").innerText();
  await expect.poll(heard).toMatch(/^On: .* Last: Searched for "B30"\.$/);
  // The text expected next has no "On:" part, since that was already announced with the first
  // state.
  await push(chatGPTShowing({ state: "on", last: { by: "Sam Ortiz", summary: "Added 2 B30_WS" } }));
  await expect.poll(heard).toBe("Last: Added 2 B30_WS.");
});

test("a message is confirmed until a moment after the last click, but only if it was copied", async () => {
  const asked: string[] = [];
  // push returns the new length, so the first two copies succeed (1 and 2 are below 3) and the
  // third fails. The extra request succeeds without being counted.
  const answer = (name: string) => name === NOTHING || asked.push(name) < 3;
  const { page } = await pages.open("panel", chatGPTShowing(), { answer });
  // The clock is replaced before the first click, so that the timer which that click starts runs
  // on it.
  await page.clock.install();
  const confirmed = page.getByRole("button", { name: "Copied" });
  await page.getByRole("button", { name: "Copy message" }).click();
  await page.clock.runFor(1_000);
  await confirmed.click();
  await expect.poll(() => asked).toHaveLength(2);
  await page.evaluate(async name => {
    await answerRequest(name); // By then, the page has received the previous response.
    await scheduler.postTask(() => {}, { priority: "background" }); // Waits until the response is drawn.
  }, NOTHING);
  // Now 2 s have passed since the first click but 1 s since the second. "Copied" would be gone if
  // the second click hadn't started the time anew.
  await page.clock.runFor(1_000);
  expect(await confirmed.isVisible()).toBe(true);
  await page.clock.runFor(600);
  await page.getByRole("button", { name: "Copy message" }).click();
  await page.getByRole("button", { name: "Not copied" }).waitFor();
  expect(asked).toEqual(Array(3).fill("copyChatGPTMessage"));
});
