/*
 * Drives the Settings window through the states of an account: signed out, signing in, signed in,
 * refused and troubled. One group of tests uses the controls by mouse and by keyboard, and
 * compares the intents with lists in the order of the page. Another measures boxes before and
 * after a push, since news that moves a button could make someone click the wrong one. Most states
 * are prepared, but one test runs the app's own model against a service in memory, and pushes what
 * the model shows at each moment.
 */
import type { Page } from "playwright-core";
import { describe, expect, test } from "vitest";
import { settingsState } from "../../../app/settings/settingsState";
import { MAKER } from "../../../core/maker";
import { seen } from "../../computer/seen";
import { officeModelAt } from "../../people/office";
import { wornWith } from "../../records/themes";
import { company } from "../../service/company/company";
import { MemoryService } from "../../service/memoryService";
import { panelShowing } from "../../states/panelStates";
import {
  demoDefaults,
  differingLooks,
  refused,
  settingsShowing,
  signedIn,
  signedOut,
  signingIn,
  signingInAgain,
  syncFailed,
  troubled,
  troubledDefaults,
  withDefaults,
} from "../../states/settingsStates";
import { barriers } from "../accessibility";
import { aim, missed } from "../look/standing";
import { pagesForTests, sharedPage } from "../pagesForTests";

const pages = pagesForTests();

/** Intents that the controls of each state send, from the first control to the last. */
const CONTROLS = [
  { state: signedOut, intents: [["signInToPlandrel"], ["openURL", MAKER.service]] },
  { state: signingIn, intents: [["cancelPlandrelSignIn"]] },
  {
    state: withDefaults,
    intents: [
      ["signInToPlandrel"],
      ["refreshPlandrelAccount"],
      ["disconnect"],
      ["syncCatalog"],
      ["syncActiveMode"],
      ["setDefaultTax", ""],
      ["setDefaultLocation", "2301"],
      ["refreshQuoteChoices"],
    ],
  },
  { state: { ...settingsShowing({ disabled: true }), defaults: demoDefaults.defaults }, intents: [] },
];
/**
 * Controls further down the page, which are there whatever the account's state. Their intents
 * follow the state's own, so both lists have to keep the order of the page.
 */
const ALWAYS = [
  ["refreshPhotos"],
  ["removePhotos"],
  ["useTheme", "preset:white-shaker"],
  ["setAppearance", "light"],
  ["openAppearance"],
  ["openChatGPT"],
  ["setShortcut", "controlOptionSpace"],
  ["setBasis", "accounting"],
  ["setIncludeComposite", false],
  ["setLogin", true],
  ["openSearch"],
  ["tryDemo"],
];

async function useByMouse(page: Page): Promise<void> {
  const controls = page.locator("button:enabled:visible:not([aria-disabled]), select:enabled, input:enabled");
  // Disabled and hidden controls are left out, and so are buttons that are merely marked as
  // disabled, which a click would still reach. The handles are taken once, so a control that
  // changes through a click doesn't shift the rest.
  for (const control of await controls.elementHandles()) {
    const isMenu = await control.evaluate(element => element instanceof HTMLSelectElement);
    // Picks the second entry, the same one that ArrowDown reaches from the first in the keyboard's
    // round, so that both rounds give the same intents.
    if (isMenu) await control.selectOption({ index: 1 });
    else await control.click();
  }
}

async function useByKeyboard(page: Page): Promise<void> {
  const focused = () => page.evaluate(() => document.activeElement?.tagName);
  // Tab goes from control to control, and the focus falls back to the body after the last one,
  // which ends the loop.
  for (await page.keyboard.press("Tab"); (await focused()) !== "BODY"; await page.keyboard.press("Tab")) {
    // In these text fields Space would type a blank and send it, which a click doesn't do. The
    // loop's own Tab still follows, so skipping moves on.
    if (await page.locator(".company-details :focus").count()) continue;
    await page.keyboard.press((await focused()) === "SELECT" ? "ArrowDown" : "Space");
  }
}

test.each([
  { by: "mouse", use: useByMouse },
  { by: "keyboard", use: useByKeyboard },
])("every control that can be used is reached by $by and asks for what it says", async ({ use }) => {
  const { page, push, intents } = await pages.open("panel", signedOut);
  for (const { state, intents: own } of CONTROLS) {
    await push(panelShowing()); // Closes Settings, which resets the choices made there.
    await push(state);
    // The intents of a page add up over the states, so those sent before this point are cut off.
    const before = (await intents()).length;
    await use(page);
    expect((await intents()).slice(before)).toEqual([...own, ...ALWAYS]);
  }
});

test("settings for an assistant are called copied once they are", async () => {
  const asked: unknown[] = [];
  // push returns the new length, so the first request is refused (1 > 1 is false) and the second
  // one succeeds.
  const answer = (...request: readonly unknown[]) => asked.push(request) > 1;
  const { page } = await pages.open("panel", signedIn, { answer });
  await page.getByRole("button", { name: "Copy settings" }).click();
  await seen(page, "It could not be copied. Try again.").waitFor();
  await page.getByRole("button", { name: "Copy Claude Code command" }).click();
  await seen(page, "Command copied").waitFor();
  expect(asked).toEqual([
    ["copyAssistantSetup", "json"],
    ["copyAssistantSetup", "claudeCode"],
  ]);
});

test("the person says which look stays, and takes it out of the account only after a second click", async () => {
  const { page, intents } = await pages.open("panel", differingLooks);
  // Without an exact match, "Remove" would also find "Remove from my account".
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  await press("OK, keep this appearance");
  await press("Turn off sync");
  await press("Use this device's appearance");
  await press("Use my account's appearance");
  // Sends nothing yet: it asks for a second click. Cancel takes the question back, so it has to be
  // put again, and a single removal is expected for both rounds.
  await press("Remove from my account");
  await press("Cancel");
  await press("Remove from my account");
  await press("Remove");
  await page.getByRole("checkbox", { name: "Sync with my Quorvel account" }).click();
  expect(await intents()).toEqual([
    ["answerAppearanceSignIn", "keep"],
    ["answerAppearanceSignIn", "turnOff"],
    ["answerAppearanceSync", "device"],
    ["answerAppearanceSync", "account"],
    ["removeAppearanceFromAccount"],
    ["setAppearanceSync", false],
  ]);
});

test("each step of a sign-in is heard once, and why it failed", async () => {
  const { page, push } = await pages.open("panel", signedOut);
  const region = page.getByRole("status");
  await expect.poll(() => region.innerText()).toMatch(/^Signed out\./);
  for (const [state, heard] of [
    [signingIn, "Finish signing in in your browser."],
    [signedIn, "Signed in as anna.keller@quorvel.example."],
    [refused, "The Plandrel is busy."],
  ] as const) {
    await push(state);
    // The whole text is compared, so an earlier step that was still there, or said again, would
    // fail.
    await expect.poll(() => region.innerText()).toBe(heard);
  }
});

test("a button that isn't available while it works keeps the focus, and takes no press", async () => {
  const { page, push, intents } = await pages.open("panel", signedIn);
  const refresh = page.getByRole("button", { name: "Refresh" });
  await refresh.focus();
  await push({ ...signedIn, signIn: { ...signedIn.signIn, loadingAccount: true } });
  await page.keyboard.press("Enter");
  // Playwright counts a button as disabled also when it is only marked so with aria-disabled, and
  // such a button can hold the focus.
  expect([await refresh.isDisabled(), await intents()]).toEqual([true, []]);
  await push(signedIn);
  // The button isn't focused again before this, so Enter reaches it only if it kept the focus
  // while it was unavailable.
  await page.keyboard.press("Enter");
  expect(await intents()).toEqual([["refreshPlandrelAccount"]]);
});

test("the company's details are sent as they are typed, outlast a late answer, and can be restored", async () => {
  const { page, push, intents } = await pages.open("panel", signedIn);
  // Inside this test the name means the company's details, and hides the imported function that
  // the service is made with.
  const { company } = signedIn;
  const address = page.getByRole("textbox", { name: "Address" });
  await page.getByRole("textbox", { name: "Email" }).fill("a@b.example");
  await address.fill("1");
  await address.pressSequentially("\nB");
  // A late answer, from when Address held its first letter. The field must keep the two lines
  // typed since then.
  await push({ ...signedIn, company: { ...company, address: "1" }, companyIsDefault: false });
  expect(await address.inputValue()).toBe("1\nB");
  await page.getByRole("button", { name: "Restore Quorvel details" }).click();
  // After a restore the pushed text wins over the typed one, unlike in the late answer above.
  await push(signedIn);
  expect(await address.inputValue()).toBe(company.address);
  expect(await intents()).toEqual([
    ["setCompany", "email", "a@b.example"],
    ...["1", "1\n", "1\nB"].map(text => ["setCompany", "address", text]),
    ["restoreCompany"],
  ]);
});

test("keys scroll the page before anything in it was clicked", async () => {
  const { page } = await pages.open("panel", troubled);
  await page.keyboard.press("PageDown");
  // Polled, because the scrolling may take a moment to pass 100 px.
  await expect.poll(() => page.locator(".settings").evaluate(column => column.scrollTop)).toBeGreaterThan(100);
});

describe.each([
  { width: 600, height: 650, textSize: 1 },
  { width: 650, height: 750, textSize: 1 },
  { width: 600, height: 650, textSize: 1.4 },
])("at $width × $height with text of $textSize", ({ textSize, ...viewport }) => {
  // A push carries the whole state, so the look has to be added to each one, and last, or the text
  // would go back to the state's own size.
  const look = wornWith({ textSize });
  const settings = sharedPage("panel", { ...signedOut, ...look }, { viewport });

  test("nothing moves when a sign-in begins, or is refused in a few words", async () => {
    const { page, push } = await settings();
    const places = () =>
      page
        .locator("fieldset, fieldset button")
        .evaluateAll(boxes => boxes.map(box => [box.getBoundingClientRect().left, box.getBoundingClientRect().top]));
    // In each pair, the first state is drawn and measured, then the second is pushed over it.
    for (const [before, after] of [
      [signedOut, signingIn],
      [signedIn, signingInAgain],
      [signedIn, refused],
    ]) {
      await push({ ...before, ...look });
      const first = await places();
      await push({ ...after, ...look });
      // The boxes are compared in order and by number, so a button that was added or taken away
      // fails as well as one that moved.
      expect(await places()).toEqual(first);
    }
  });

  test("the longest texts don't spill over", async () => {
    const { page, push } = await settings();
    await push({ ...troubled, defaults: troubledDefaults.defaults, ...look });
    // Looks at widths only, as the page may scroll down but not sideways. Inline and hidden
    // elements have no clientWidth and are passed over.
    const spilling = await page.evaluate(() =>
      [...document.querySelectorAll("#app, #app :not(svg *)")]
        // Allows 12 px, because buttons without an outline stick out to align their text.
        .filter(box => box.clientWidth > 0 && box.scrollWidth > box.clientWidth + 12)
        .map(box => box.outerHTML),
    );
    expect(spilling).toEqual([]);
  });
});

// hand names the field under the pointer. The news appears or goes while the page is scrolled, and
// the field must stay where it is in the window.
test.each([
  { news: "a sync that failed", drawn: signedIn, state: syncFailed, hand: "Company name" },
  { news: "one that went well again", drawn: syncFailed, state: signedIn, hand: "Note at the bottom" },
  { news: "quote choices that couldn't be read", drawn: withDefaults, state: troubledDefaults, hand: "Company name" },
])("$news takes no field from under the pointer", async ({ drawn, state, hand }) => {
  const { page, push } = await pages.open("panel", drawn, { viewport: { width: 650, height: 750 } });
  // At the very top, the page couldn't scroll back to make up for news that goes away above the
  // field.
  await page.locator(".settings").evaluate(column => column.scrollTo(0, 300));
  const field = page.getByRole("textbox", { name: hand });
  await field.hover();
  const top = () => field.evaluate(box => box.getBoundingClientRect().top);
  const before = await top();
  await push(state);
  // Pages scroll by whole pixels.
  expect(Math.abs((await top()) - before)).toBeLessThan(1);
});

test("nothing moves when the service says who is signed in, and where they work", async () => {
  const service = new MemoryService(company(5));
  // The promise's function runs at once, so answer is the real one as soon as the next statement
  // is done. The empty function just gives it a value until then.
  let answer = () => {};
  // Set up before the model is made, so that no account request can be answered too early. The
  // answer waits until the test calls answer.
  service.next("GET /api/tessan/account", { late: new Promise<void>(resolve => (answer = resolve)) });
  const app = officeModelAt(service);
  app.preferences.change({ organization: null });
  // Read anew at each call, so the same function gives the state before and after the answer.
  const state = () => ({ ...settingsState(app), themeID: app.themes.shownTheme.id });
  const { page, push } = await pages.open("panel", state(), { viewport: { width: 650, height: 2600 } });
  // Has to come before the answer, as missed compares the page with what was there at this point.
  await aim(page);
  answer();
  // The model goes on working after the account is known. Waiting for the catalog's summary keeps
  // a half-finished state from being pushed.
  await expect.poll(() => state().sync?.catalogSummary).toContain("items");
  await push(state());
  // Waits until the new state is drawn; before that nothing could have moved, and the check would
  // prove nothing.
  await page.getByText("sam@quorvel.example", { exact: true }).waitFor();
  expect(await missed(page)).toEqual([]);
});

test.each(["light", "dark"] as const)("in the %s scheme Settings is accessible", async colorScheme => {
  const { page, push } = await pages.open("panel", signedOut, { colorScheme });
  // Opens the parts that are folded away, so that their content is on the page when it is checked.
  for (const details of await page.getByRole("button", { name: /^Details/ }).all()) await details.click();
  await page.getByText("Anthropic's Claude or OpenAI's GPT").waitFor();
  for (const [name, state] of Object.entries({ signedOut, signingIn, troubled, troubledDefaults, differingLooks })) {
    await push(state);
    // The state's name goes with the check, so that a failure tells which of the five it was.
    expect(await barriers(page), name).toEqual([]);
  }
});
