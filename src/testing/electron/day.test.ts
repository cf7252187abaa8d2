/*
 * Three long sessions drive the built app on a fake Electron, with the test in the role of the
 * user and of Windows. Keys, tray choices and other deeds are sent through `app` without waiting
 * for their effect, so the test then waits for a page, for the window in front or for a recorded
 * call. Steps build on the state that earlier ones left. The last session spans three processes,
 * and `app` points to the current one.
 */
import { existsSync, readdirSync } from "node:fs";
import { basename, join, win32 } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { SearchMode } from "../../core/panel/searchMode";
import { seen } from "../computer/seen";
import { smallShop } from "../people/quoting";
import { startService } from "../service/service";
import { ZOHO_WRITE } from "../service/zoho/zoho";
import { CRM } from "../service/zoho/zohoCRM";
import { Contacts } from "../service/zoho/zohoCustomers";
import { Documents } from "../service/zoho/zohoDocuments";
import { inDemo, inFront } from "./inDemo";
import { startElectronApp } from "./startElectronApp";

const PANEL = "Quorvel Tessan";
const QUIT = "Quit Quorvel Tessan";

test("what is chosen in the tray has the keyboard, and so has a link's item, also after its page has died", async () => {
  const { app, panel } = await inDemo();
  // Gives the keyboard to another program first. Otherwise the wait for `title` could pass at
  // once, because the previous choice may have left the same window in front, as with the panel's
  // items below.
  const choose = async (item: string, title: string) => {
    app.does({ kind: "left" });
    await inFront(app, "another program");
    app.chooseInTray(item);
    await inFront(app, title);
  };
  // Items comes last, because the panel starts with them, and choosing them first would change nothing.
  for (const mode of SearchMode.allCases.toReversed()) {
    const name = SearchMode.title(mode).toLowerCase();
    app.chooseInTray(`Search ${name}…`);
    await panel.locator(`[aria-label="Search ${name}"]:focus`).waitFor();
  }
  await choose("Command palette…", PANEL);
  await panel.locator("[aria-label='Search commands']:focus").waitFor();
  await choose("Take the tour", PANEL);
  await seen(panel, "Welcome to Quorvel Tessan").waitFor();
  await choose("Square sales…", PANEL);
  await panel.locator(".sheet:focus-within").getByRole("heading", { name: "Square sales" }).waitFor();
  app.press("Escape");
  await panel.locator("[aria-label^=Search]:focus").waitFor();
  await choose("Settings…", "Quorvel Tessan Settings");
  await choose("Appearance…", "Quorvel Tessan Appearance");
  await choose("Talk to Tessan from your phone…", "Talk to Tessan from your phone");
  await choose("Quorvel Tessan Help", "Quorvel Tessan Help");

  // Exit code 0 shows that the second process ended normally. Its link must then reach the first
  // one, as search mode and search text.
  expect(await app.startAgain("com.quorvel.tessan://open?mode=items&q=W0936")).toBe(0);
  await panel.locator("[aria-label='Search items'][value=W0936]:focus").waitFor();
  await app.crash("panel");
  // After a crash, a different Page object stands for the panel, so the old `panel` can't be used
  // for the checks that follow.
  await expect.poll(() => app.page("panel")).not.toBe(panel);
  await (await app.page("panel")).locator("[aria-label='Search items'][value=W0936]:focus").waitFor();
  // Quits right after a second crash, without waiting for a new page: the tray and the exit must
  // not depend on a living panel.
  await app.crash("panel");
  app.chooseInTray(QUIT);
  expect(await app.ended).toBe(0);
});

test("a quote's picture is saved, copied, dragged and opened again, and a PDF is printed", async () => {
  const { app, panel } = await inDemo();
  const { userFolder } = app;
  const file = join(userFolder, "quote.png");
  const pictures = expect.stringMatching(`${basename(userFolder)}[\\\\/]pictures`); // Matches Windows' backslashes, too.
  app.press("Alt+Enter");
  app.press("Control+0");
  await panel.getByLabel("Name on quote picture").fill("Maria Okafor");
  app.press("Control+Alt+p");
  await panel.locator("button:focus", { hasText: "Copy picture" }).waitFor();
  app.press("Control+s");
  await inFront(app, "a dialog");
  app.press("Alt+Space"); // Must not take the keyboard from the dialog.
  const saved = await app.answer("showSaveDialog", { canceled: false, filePath: file });
  expect(saved).toMatchObject({ defaultPath: pictures });
  await seen(panel, "Quote picture saved").waitFor();
  await inFront(app, PANEL);
  app.press("Control+c");
  // The whole list is compared, so a second copy, or text copied earlier in the test, would fail
  // here.
  await expect.poll(() => app.copied).toEqual(["a picture of 1240 × 1605"]);
  await panel.getByRole("img", { name: "Quote picture" }).hover();
  await panel.mouse.down();
  await panel.mouse.move(10, 10, { steps: 3 });
  const dragged = (await app.answer("startDrag", null)) as { file: string };
  // Looks on disk while the button is still down, since the dragged file must exist before it is
  // dropped. `win32.basename` splits at both slashes and backslashes, so one check fits paths of
  // either style.
  const files = readdirSync(userFolder, { recursive: true }).map(file => basename(String(file)));
  expect(files.filter(file => file.endsWith(".png"))).toContain(win32.basename(dragged.file));
  await panel.mouse.up();

  app.press("Escape");
  await panel.getByRole("button", { name: "Import" }).click();
  await panel.getByRole("button", { name: "Choose picture…" }).click();
  // Opens the very file saved above, so this proves that the customer's name can be read back from
  // a saved picture.
  const opened = await app.answer("showOpenDialog", { canceled: false, filePaths: [file] });
  expect(opened).toMatchObject({ defaultPath: pictures });
  await seen(panel, "Quote for Maria Okafor").waitFor();
  await panel.getByRole("button", { name: "Import and replace" }).click();
  await panel.getByRole("dialog").waitFor({ state: "detached" }); // Waits, because keys can overtake clicks.

  app.press("Control+6");
  await panel.locator("[aria-label='Search invoices']:focus").waitFor();
  app.press("Control+Shift+p");
  await panel.getByRole("img", { name: "Page 1 of 1" }).waitFor();
  app.press("Control+p");
  await inFront(app, "a dialog");
  app.does({ kind: "startedAgain" }); // A second start must not take the keyboard from the dialog either. Alt+Space would be ignored so soon after the first.
  // A string answer is the reason why printing failed. After a cancel the test expects the
  // keyboard and an enabled button back, while the driver's reason further down must be shown to
  // the user.
  await app.answer("print", "Print job canceled");
  await inFront(app, PANEL);
  await panel.locator(".button:not([aria-disabled])", { hasText: "Print" }).waitFor();
  app.press("Control+p");
  await app.answer("print", "The driver has stopped.");
  await seen(panel, "Could not print. The driver has stopped.").waitFor();
  app.press("Control+p");
  await inFront(app, "a dialog");
  const place = join(userFolder, "QuorvelTessan", "panel-frame.json");
  // Proves that nothing has written the file yet, so its existence at the end must come from the
  // sign-out.
  expect(existsSync(place)).toBe(false);
  app.does({ kind: "signedOut" }); // The window that is printing must save its place, too.
  await app.ended;
  expect(existsSync(place)).toBe(true);
});

test("who signs in stays signed in, and a quit or Windows' sign-out in the middle of a write loses and doubles nothing", async () => {
  // Links from the service go to a second start of the app. The arrow reads `app` when it is
  // called, so it reaches the current process, but it must not run before `app` is assigned below.
  const service = await startService({ openLink: link => void app.startAgain(link) });
  onTestFinished(() => service.stop());
  service.zoho = smallShop();
  let app = await startElectronApp({ service, needsSignIn: true });
  onTestFinished(() => app.stop());
  const startNext = async () => {
    app = await startElectronApp({ service, after: app });
    await inFront(app, PANEL);
    const panel = await app.page("panel");
    app.press("Control+0");
    return panel;
  };
  // Waits for the button by its title, which names the step that the app offers next, and then
  // uses the shortcut. Pressed earlier, the keys could meet a disabled button.
  const create = async (title: string) => {
    const panel = await app.page("panel");
    await panel.locator(".quote-create .button:not([aria-disabled])", { hasText: title }).waitFor();
    app.press("Control+Enter");
  };

  await inFront(app, PANEL);
  app.chooseInTray("Settings…");
  await inFront(app, "Quorvel Tessan Settings");
  const settings = await app.page("settings");
  await settings.getByRole("button", { name: "Sign in to Quorvel" }).click();
  // Plays the browser: takes the address that the app wanted to open and lets the service visit
  // it. The link back arrives through `openLink`.
  const { address } = (await app.answer("openExternal", null)) as { address: string };
  await service.browse(address);
  await seen(settings, "Zoho Books quote choices synced").waitFor();

  app.chooseInTray("Search items…");
  let panel = await app.page("panel");
  await panel.getByRole("option", { name: "B30_WS" }).first().waitFor();
  app.press("Alt+Enter");
  app.press("Control+Shift+n");
  for (const [label, text] of [
    ["Customer first name", "Ann"],
    ["Customer last name", "Lee"],
    ["Deal name", "Lee kitchen"],
  ] as const) {
    await panel.getByLabel(label).fill(text);
  }
  const lead = `${ZOHO_WRITE}?path=Leads`;
  // Delays the answer to this write, so that it is still under way when the quit comes.
  service.next(lead, { late: 500 });
  await create("Create customer & quote");
  await expect.poll(() => service.askedOf(lead)).toHaveLength(1);
  app.chooseInTray(QUIT);
  app.does({ kind: "startedAgain" });
  expect(await app.ended).toBe(0);
  // The start during the quit must lead to exactly one relaunch, which keeps the service's
  // address.
  expect(app.relaunched).toEqual([[expect.any(String), "--service", service.address]]);

  panel = await startNext();
  await seen(panel, "Zoho CRM has the lead. Continue makes the rest.").waitFor();
  app.chooseInTray("Appearance…");
  await inFront(app, "Quorvel Tessan Appearance");
  const appearance = await app.page("appearance");
  await appearance.getByRole("button", { name: "New theme…" }).click();
  await appearance.getByLabel("Name", { exact: true }).fill("Walnut");
  app.chooseInTray("Search items…");
  await inFront(app, PANEL);
  app.does({ kind: "sized", width: 1000, height: 700 });
  const books = `${ZOHO_WRITE}?service=books`;
  // The service carries out this write but never answers, so the app can't know whether it
  // succeeded. The next process must look for the customer instead of creating it again.
  service.next(books, { answer: "never", landed: true });
  await create("Continue & open in Quotes");
  await expect.poll(() => service.askedOf(books)).toHaveLength(1);
  app.does({ kind: "signedOut" });
  await app.ended;

  panel = await startNext();
  expect(panel.viewportSize()).toEqual({ width: 1000, height: 700 });
  await create("Find customer & continue");
  await panel.locator("[aria-label='Search quotes']:focus").waitFor();
  const { leads, accounts, deals } = service.zoho.of(CRM);
  const customers = service.zoho.of(Contacts).all.filter(({ contact_name }) => contact_name === "Ann Lee");
  const quotes = service.zoho.of(Documents).all("quotes");
  // A 0 would mean a lost record and a 2 a doubled one, after two interrupted writes and three
  // processes.
  expect([leads, accounts, deals, customers, quotes].map(({ length }) => length)).toEqual([1, 1, 1, 1, 1]);
  app.chooseInTray("Appearance…");
  await inFront(app, "Quorvel Tessan Appearance");
  await (await app.page("appearance")).locator("[aria-label=Name][value=Walnut]").waitFor();
});
