/*
 * Works the panel and Settings through their shortcuts and checks which window is visible, which
 * has the focus and what a key typed next does. Pinning is the thread through several tests: an
 * unpinned panel leaves when something else comes forward, and a pinned one stays. The tests put
 * their app in one shared variable that the helpers read. Others restart the app or start it again
 * with a link, to see that choices last and that the running panel takes the link's text.
 */
import { afterEach, expect, test } from "vitest";
import { type RunningApp, startApp } from "./app";
import { oneAppForTests } from "./oneApp";

const start = oneAppForTests();
let app: RunningApp;
afterEach(() => app.stop());

const panel = () => app.page("panel");
const isVisible = (kind: string) => app.screen.locator(`[data-window=${kind}]`).isVisible();
/**
 * The keys go one after the other, since the later ones often depend on the window that an earlier
 * one opened.
 */
const press = async (...keys: string[]) => {
  for (const key of keys) await app.screen.keyboard.press(key);
};
const searchText = async () => (await panel()).locator(".search-field").inputValue();
const category = async () => (await panel()).getByLabel("Category").inputValue();
const headline = async () => (await panel()).getByRole("heading", { level: 2 }).innerText();
const pinned = async (isPinned: boolean) =>
  (await panel()).getByRole("button", { name: isPinned ? "Unpin panel" : "Pin panel", pressed: isPinned }).waitFor();

/**
 * Tabs on until the control with exactly this name has the focus, as a user without a mouse would.
 * If no control has the name, it goes round until the test times out.
 */
async function tabTo(kind: "panel" | "settings", name: string): Promise<void> {
  const page = await app.inFront(kind);
  const focused = () =>
    page.evaluate(() => {
      const control = document.activeElement;
      // A control without its own label is named by the label element around it, as with a
      // checkbox, and otherwise by its own text, as with a button.
      return control?.ariaLabel ?? (control?.closest("label") ?? control)?.textContent;
    });
  while ((await focused()) !== name) await press("Tab");
}

test("the whole panel is worked with the mouse put away", async () => {
  // The test reads the clipboard back itself, which the browser allows only with these
  // permissions.
  app = await startApp({ permissions: ["clipboard-read", "clipboard-write"] });
  await tabTo("panel", "Try the demo");
  await press("Enter");
  // The demo starts with its search text selected. Typing before that would add the "w" to "B30"
  // instead of replacing it.
  await (await panel()).waitForFunction(() => getSelection()?.toString() === "B30");
  await app.screen.keyboard.type("w");
  await press("Control+BracketRight", "Control+BracketRight");
  await expect.poll(category).toBe("wall");
  await press("ArrowDown");
  await expect.poll(headline).toBe("30″ × 15″ White Shaker Bridge Wall Cabinet");
  await press("Control+Shift+KeyC");
  await expect.poll(() => app.screen.evaluate(() => navigator.clipboard.readText())).toBe("W3015_WS");

  await press("Control+KeyL");
  await pinned(true);
  await press("Control+Comma");
  await tabTo("settings", "Open at login");
  // The panel is pinned, so it stays up beside Settings.
  expect(await isVisible("panel")).toBe(true);
  await press("Control+KeyW");
  await tabTo("panel", "Unpin panel");
  await press("Enter");
  await pinned(false);

  await press("Control+Comma");
  await app.inFront("settings");
  // The same shortcut as before, but now the panel is unpinned and has to go when Settings opens.
  await expect.poll(() => isVisible("panel")).toBe(false);
  await press("Control+KeyW", "Alt+Space");
  await app.inFront("panel");
  // The search text outlasts being hidden and shown again.
  expect(await searchText()).toBe("w");
});

test("the category filter is stepped from wherever the focus is", async () => {
  ({ app } = await start());
  const page = await panel();
  const isInSearch = () => page.evaluate(() => document.activeElement?.matches(".search-field"));
  let stops = 0;
  // Goes once round the panel by Tab. At each stop the filter is stepped forward and back, so the
  // next stop starts from "all" again, and the round ends when the focus is back in the search.
  do {
    await press("Control+BracketRight");
    await expect.poll(category).toBe("base");
    await press("Control+BracketLeft");
    await expect.poll(category).toBe("all");
    await press("Tab");
    stops += 1;
  } while (!(await isInSearch()));
  // Guards the loop itself: had Tab left the focus in the search, it would have ended after one
  // stop and shown nothing about the other controls.
  expect(stops).toBeGreaterThan(8);
});

test("a pinned panel stays up when another program comes forward, and the shortcut hides it from there", async () => {
  ({ app } = await start());
  await (await panel()).getByRole("button", { name: "Pin panel" }).click();
  await pinned(true);
  await app.screen.mouse.click(20, 20);
  // Hiding takes a moment, so the panel must first have lost the focus. Otherwise the next click
  // could reach it before it had any reason to hide.
  await (await panel()).waitForFunction(() => !document.hasFocus());
  await (await panel()).locator(".search-field").click(); // The click works only if the panel is still visible.
  await press("w");
  await expect.poll(searchText).toBe("w");
  await app.screen.mouse.click(20, 20);
  // The other program has the focus here, and the shortcut must still hide the pinned panel
  // instead of only bringing it forward.
  await press("Alt+Space");
  await expect.poll(() => isVisible("panel")).toBe(false);

  await press("Alt+Space");
  await app.inFront("panel");
  await press("Control+KeyL");
  await pinned(false);
  await app.screen.mouse.click(20, 20);
  // Unpinned, the panel gives way to the same click that it withstood before.
  await expect.poll(() => isVisible("panel")).toBe(false);
});

test("whoever comes back to a pinned panel goes on in the field, or in the search after a button", async () => {
  ({ app } = await start());
  const page = await panel();
  // Pinned first, so that the panel stays up while Settings is open. Alt+Enter puts an item on the
  // quote.
  await press("Control+KeyL", "Alt+Enter", "Control+Digit0");
  const name = page.getByLabel("Name on quote picture");
  await name.click();
  await press("R", "o", "Control+Comma");
  await app.inFront("settings");
  await press("Control+KeyW");
  await app.inFront("panel");
  // The field isn't clicked again: "y" completes "Ro" to "Roy" only if the focus and the caret
  // came back to where they were.
  await press("y");
  await expect.poll(() => name.inputValue()).toBe("Roy");

  await page.getByRole("button", { name: "Settings" }).click();
  await app.inFront("settings");
  await press("Control+KeyW");
  await app.inFront("panel");
  // Settings was opened by a button this time. Were the focus given back to that button, the "w"
  // would be lost, so it has to go to the search.
  await press("w");
  await expect.poll(searchText).toBe("w");
  await press("Control+KeyL");
  await pinned(false);
});

test("other keys and the start at login are chosen in Settings, and last", async () => {
  app = await startApp();
  const opensAtLogin = async () => (await app.page("settings")).getByLabel("Open at login").isChecked();
  await press("Control+Comma");
  await tabTo("settings", "Open search");
  // Picks the next shortcut in the list, which is Ctrl+Alt+Space as the following steps show.
  await press("ArrowDown");
  await tabTo("settings", "Open at login");
  await press("Space");
  await expect.poll(opensAtLogin).toBe(true);
  // Pressed from within Settings: the new shortcut works at once, without a restart.
  await press("Control+Alt+Space");
  await (await app.inFront("panel")).getByText("Ctrl+Alt+Space to open").waitFor();

  await app.restart();
  // The panel is up after a start, so the first press hides it and the second brings it back.
  await press("Control+Alt+Space");
  await expect.poll(() => isVisible("panel")).toBe(false);
  await press("Control+Alt+Space");
  await app.inFront("panel");
  await press("Control+Comma");
  await app.inFront("settings");
  expect(await opensAtLogin()).toBe(true);
});

test("a search link brings the running panel up with its text, and a wrong one says why", async () => {
  ({ app } = await start());
  await app.screen.keyboard.type("w30");
  await expect.poll(headline).toContain("Wall Cabinet");
  await press("Escape");
  await expect.poll(() => isVisible("panel")).toBe(false);
  // Scheme and host of a link are case-insensitive, so capitals must work too. The link also
  // replaces the "w30" typed before and shows the hidden panel.
  await app.startAgain("COM.QUORVEL.TESSAN://OPEN?q=B30&mode=items");
  await app.inFront("panel");
  await expect.poll(searchText).toBe("B30");
  await expect.poll(headline).toContain("Base Cabinet");

  const boxes = app.screen.getByRole("dialog");
  await app.startAgain("com.quorvel.tessan://open?mode=suppliers&q=a");
  const warning = boxes.filter({ hasText: "This search link can't be opened: its search mode isn't one of Tessan's." });
  await warning.locator("button:focus").waitFor();
  // This link arrives while the warning is still open. After Enter closes the warning, the link's
  // text must be in the search and no dialog may be left.
  await app.startAgain("com.quorvel.tessan://open?mode=items&q=W30");
  await press("Enter");
  await expect.poll(searchText).toBe("W30");
  await app.inFront("panel");
  expect(await boxes.count()).toBe(0);
});
