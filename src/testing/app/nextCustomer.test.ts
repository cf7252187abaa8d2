/*
 * Plays out interruptions: a half-done edit, email or list is left for the next customer, and gone
 * back to later. The common setup signs the app in to a shop with similar customers and returns
 * the helpers for finding, leaving and reopening. The tests then check that what is typed next
 * lands in the field where the work was left, and that one customer's work doesn't end up with
 * another. Escape puts work aside for later, while Cancel gives it up.
 */
import type { Locator } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import { shopOfPairs } from "../badDay/typingDayShop";
import { startService } from "../service/service";
import { startApp } from "./app";
import { person } from "./person";

/**
 * Limits the polls for the outcome, so that a wrong result fails soon.
 */
const SOON = { timeout: 3000 };

/** Empty where the field isn't there. */
const textIn = (field: Locator) => field.inputValue({ timeout: 500 }).catch(() => "");

/** Somebody at work, with one customer after the other. */
async function atWork() {
  const service = await startService();
  onTestFinished(() => service.stop());
  service.zoho = shopOfPairs();
  const app = await startApp({ signedIn: service, permissions: ["clipboard-read", "clipboard-write"] });
  app.screen.setDefaultTimeout(10_000);
  const at = person(app);
  const { keyboard } = at;
  const page = await at.panel();
  const sheet = page.locator("dialog[open]");
  const list = page.getByLabel("Cabinet list", { exact: true });
  // Selects the old search text first, so that the new one replaces it. It returns only when the
  // selected result has the text, because the key pressed next acts on the selected result.
  const find = async (text: string) => {
    await keyboard.press("Control+KeyA");
    await keyboard.type(text);
    await page.locator(".result[aria-selected=true]").filter({ hasText: text }).waitFor();
  };
  return {
    ...at,
    page,
    sheet,
    list,
    service,
    find,
    copied: (text: string) => app.screen.evaluate(own => navigator.clipboard.writeText(own), text),
    // Waits until the sheet is gone, since the shortcuts for other modes are refused while it is
    // open.
    leave: async () => {
      await keyboard.press("Escape");
      await sheet.waitFor({ state: "detached" });
    },
    // The way back to work that was put aside: F6 moves the focus to "Open it" and Enter presses
    // it. Needs a sheet left before, or it waits for the button until the timeout.
    goBack: async () => {
      await page.locator(".left-work").getByRole("button", { name: "Open it" }).waitFor();
      await keyboard.press("F6");
      await keyboard.press("Enter");
      await sheet.waitFor();
    },
    /** Ann is on the quote, and somebody types her list when the next customer calls. */
    leaveAnnsList: async () => {
      await at.goTo("Control+Digit2", "customers");
      await find("Ann");
      await keyboard.press("Alt+Enter");
      await at.shows("Ann Smith selected for the quote.");
      await keyboard.press("Control+Alt+KeyV");
      await list.waitFor();
      await keyboard.type("2 B30_WS");
      // Escape keeps the unfinished list, and with it the claim on Ann's quote that the tests
      // below rely on.
      await keyboard.press("Escape");
      await sheet.waitFor({ state: "detached" });
    },
  };
}

test("a phone number goes on as one after a key that the editor held back", async () => {
  const { keyboard, page, goTo, find, sheet, shows, leave, goBack } = await atWork();
  await goTo("Control+Digit2", "customers");
  await find("Bob");
  await keyboard.press("Control+KeyE");
  const phone = page.getByLabel("Phone", { exact: true });
  // The field is disabled at first, and a disabled field can't take the focus.
  await phone.and(page.locator(":enabled")).waitFor();
  await phone.focus();
  await keyboard.type("555 01");
  await keyboard.press("Control+Digit3"); // Another customer asks for their quote.
  // The key for another mode is held back, so the sheet stays and Escape must be pressed first.
  await shows("Edit customer is open. Press Esc first.");
  await leave();
  await goTo("Control+Digit3", "quotes");
  await goBack();
  // Waits for a focused input without saying which. If the wrong field has the focus, the checks
  // below tell where the digits went.
  await sheet.locator("input:focus").waitFor();
  await keyboard.type("99");
  await expect.poll(() => textIn(page.getByLabel("Display name", { exact: true })), SOON).toBe("Bob Lee");
  // "555 01" and "99" make "555 0199" only if the caret came back to the end of the phone number,
  // and not to the first field.
  expect(await phone.inputValue()).toBe("555 0199");
});

test("an email's words aren't typed into its address after a key that it held back", async () => {
  const { keyboard, page, goTo, find, pressButton, shows, leave, goBack, sheet } = await atWork();
  await goTo("Control+Digit3", "quotes");
  await find("501");
  await pressButton("Email…");
  await page.locator(".message-send:not([aria-disabled=true])").waitFor();
  const message = page.getByLabel("Message", { exact: true });
  await message.focus();
  // The caret goes to the start of a prepared message, so the test sees whether its place within
  // the text is kept, and not just the field.
  await keyboard.press("Control+Home");
  await keyboard.type("Until ");
  await keyboard.press("Control+Digit2");
  await shows("An email or text is open. Press Esc first.");
  await leave();
  await goBack();
  await sheet.locator(":is(input, textarea):focus").waitFor();
  await keyboard.type("Friday ");
  await expect.poll(() => textIn(page.getByLabel("Email address", { exact: true })), SOON).toBe("");
  // "Friday " has to follow "Until " directly. A caret put at the end of the message or at its
  // start would break the pattern.
  expect(await message.inputValue()).toMatch(/^Until Friday /);
});

test("a count is for the line that was being counted, though Ctrl+0 was pressed before Escape", async () => {
  const { keyboard, page, leave, sheet, list, shows } = await atWork();
  await keyboard.press("Control+Alt+KeyV");
  await list.waitFor();
  await keyboard.type("2 B30_WS\n3 W3030_WS\n1 TK8_WS");
  await keyboard.press("Control+Enter");
  const counts = page.getByRole("textbox", { name: "Quantity for" });
  await counts.nth(2).waitFor();
  await counts.first().focus();
  // An arrow key moves from one count to the next, so two of them lead from the first line to the
  // third.
  await keyboard.press("ArrowDown");
  await keyboard.press("ArrowDown");
  await expect.poll(() => counts.nth(2).evaluate(count => count === document.activeElement), SOON).toBe(true);
  await keyboard.press("Control+Digit0");
  await shows("Paste a list is open. Press Esc first.");
  await leave();
  // With the sheet closed, the key that was refused before now leads back into the list, without
  // F6.
  await keyboard.press("Control+Digit0");
  await sheet.locator(":focus").waitFor();
  // Replaces the 1 of the third line, so the counts go from 2, 3, 1 to 2, 3, 7. Had the focus come
  // back to the first count, the 2 would have changed instead.
  await keyboard.type("7");
  await keyboard.press("Tab");
  await expect
    .poll(() => counts.evaluateAll(all => all.map(each => (each as HTMLInputElement).value)), SOON)
    .toEqual(["2", "3", "7"]);
});

test("Ann stays on her quote when her list holds back a new customer", async () => {
  const { keyboard, page, leaveAnnsList, shows, sheet } = await atWork();
  await leaveAnnsList();
  await keyboard.press("Control+Shift+KeyN");
  // The refused key brings the waiting list back up, which is why its Cancel button can be clicked
  // next.
  await shows("Paste a list is open. Finish or cancel it first.");
  await sheet.getByRole("button", { name: "Cancel" }).click();
  await sheet.waitFor({ state: "detached" });
  // Giving up the list doesn't make up for the refused key: no form for a new customer opens, and
  // Ann is still the quote's customer.
  expect(await page.getByRole("textbox", { name: "Customer first name" }).count()).toBe(0);
  expect(await page.locator("body").textContent()).toContain("Ann Smith");
});

test("Ann's list doesn't get onto the quote that is loaded for the next customer", async () => {
  const { keyboard, page, goTo, find, leaveAnnsList, list, shows } = await atWork();
  await leaveAnnsList();
  await goTo("Control+Digit3", "quotes");
  await find("502");
  // Would load the lines of quote 502 while Ann's list still waits to be put on the current quote,
  // so it is refused and her list is shown.
  await keyboard.press("Alt+Enter");
  await shows("Paste a list is open. Finish or cancel it first.");
  await list.waitFor();
  expect(await page.locator("body").textContent()).not.toContain("Loaded 1 quote line");
});

test("Ctrl+Alt+V gives the next customer's list, or says that Ann's still waits", async () => {
  const { keyboard, page, goTo, find, leaveAnnsList, list, copied, shows } = await atWork();
  await leaveAnnsList();
  await goTo("Control+Digit2", "customers");
  await find("Bob");
  await keyboard.press("Alt+Enter");
  await shows("Bob Lee selected for the quote.");
  await copied("7 W3030_WS");
  await keyboard.press("Control+Alt+KeyV");
  await list.waitFor();
  // Either outcome is accepted: a notice that something is in the way, or a list with Bob's copied
  // line. Ann's list coming up without a word would fail, since somebody could take it for Bob's.
  const isTold = async () => (await page.locator(".key-refusal").count()) > 0;
  await expect.poll(async () => (await isTold()) || (await textIn(list)).includes("7 W3030_WS"), SOON).toBe(true);
});

test("whoever is done with the last interruption is led back to the one before", async () => {
  const { keyboard, page, goTo, find, leave, goBack, sheet } = await atWork();
  await goTo("Control+Digit3", "quotes");
  for (const id of ["501", "502", "503"]) {
    await find(id);
    await keyboard.press("Control+KeyE");
    await sheet.locator("input:focus").waitFor();
    await keyboard.type(`For ${id}`);
    await leave();
    // The notice must name this record before the next one is begun, so the three edits are put
    // aside in a known order.
    await page.locator(".left-work").filter({ hasText: id }).waitFor();
  }
  await goBack();
  // The last one left, 503, comes back first. Cancelling gives it up for good instead of putting
  // it aside again.
  await sheet.getByRole("button", { name: "Cancel" }).click();
  await sheet.waitFor({ state: "detached" });
  await goBack();
  // With 503 gone, the same way back leads to 502 and the text typed there.
  await expect.poll(() => textIn(page.getByLabel("Reference", { exact: true })), SOON).toBe("For 502");
});
