/*
 * Plays a whole working day in one app, with each step building on the documents of the one
 * before. A pasted list becomes a quote, a deposit and a sales order; another quote is paid at the
 * register and partly refunded. The person's side goes through the keyboard, while payments are
 * made directly in the fake service, as a customer would make them elsewhere. At the end the
 * documents are counted, so a duplicate made along the way shows up.
 */
import { expect, onTestFinished, test } from "vitest";
import { onScreen } from "../computer/seen";
import { listen } from "../pages/hands/listening";
import { company } from "../service/company/company";
import { SquareLinks } from "../service/money/squareLinks";
import { SquareRegister } from "../service/money/squareRegister";
import { startService } from "../service/service";
import { Documents } from "../service/zoho/zohoDocuments";
import { startApp } from "./app";
import { person } from "./person";

/**
 * Two lines need a decision. One is left out and the other picked, which together with the lines
 * that were found gives the four items added below.
 */
const LIST = "Hi Dana,\n2 B30_WS\n3 W3030\nSB36\nhood liner 30\nB31";

/**
 * The order matters, because the counts at the end are compared by position.
 */
const MADE = ["quotes", "retainerInvoices", "salesOrders", "invoices", "creditNotes", "salesReturns"] as const;

test("one day at the counter, by keyboard alone", async () => {
  const service = await startService();
  onTestFinished(() => service.stop());
  service.zoho = company();
  const documents = service.zoho.of(Documents);
  // The company already has documents, so their numbers are noted first and only the increase is
  // compared at the end.
  const before = Object.fromEntries(MADE.map(kind => [kind, documents.all(kind).length]));
  const app = await startApp({ signedIn: service, permissions: ["clipboard-read", "clipboard-write"] });
  const { keyboard, panel, shows, inMode, goTo, reach, pressButton } = person(app);
  const page = await panel();
  // Looks the quote up anew on each call, since the new quote doesn't exist yet when this is
  // defined.
  const reading = (quote: string) => documents.all("quotes").find(({ estimate_number }) => estimate_number === quote);
  // Types each text and moves on with Tab, so the texts must come in the order of the fields on
  // the screen.
  const fill = async (...texts: readonly string[]) => {
    for (const text of texts) {
      await keyboard.type(text);
      await keyboard.press("Tab");
    }
  };

  // Turns a contractor's list into a quote with toe kick.
  await app.screen.evaluate(text => navigator.clipboard.writeText(text), LIST);
  await keyboard.press("Control+Alt+KeyV");
  await page.locator("textarea:focus").waitFor();
  await keyboard.press("Control+Enter");
  await shows("Pick or leave out 2 lines");
  await page.locator(".pasted-list:has(.list-row):not([data-unread])").waitFor();
  await keyboard.press("Delete");
  await shows("Pick or leave out 1 line");
  await onScreen(page);
  await keyboard.press("Enter");
  await page.getByRole("button", { name: "Add 4 items to the quote", disabled: false }).waitFor();
  await keyboard.press("Control+Enter");
  await inMode("items");
  await keyboard.press("Control+Alt+KeyT");
  await page.locator("[aria-label='Toe kick length in inches']:focus").waitFor();
  await keyboard.press("Enter");
  await shows("Set 2 TK8_WS on the quote.");

  // Creates the quote for a new customer, and copies it as a picture.
  await keyboard.press("Control+Shift+KeyN");
  await page.locator("[aria-label='Customer first name']:focus").waitFor();
  await fill("Rosa", "Delgado", "rosa@delgado.example", "614 555 0188", "Delgado kitchen");
  // The button is marked as disabled through its ARIA attribute, so the test waits for that to go
  // before pressing Ctrl+Enter.
  await page.locator(".quote-create .button:not([aria-disabled])").waitFor();
  await keyboard.press("Control+Enter");
  await inMode("quotes");
  await shows("QT-00401");
  await goTo("Control+Digit0", "items");
  await keyboard.press("Control+Alt+KeyP");
  await page.locator("button:focus", { hasText: "Copy picture" }).waitFor();
  await keyboard.press("Control+c");
  await shows("Copied. Paste it into a message.");
  await keyboard.press("Escape");
  await inMode("items");

  // The customer pays a deposit by link, and the sales order is submitted.
  await goTo("Control+Digit3", "quotes");
  await shows("Details checked");
  await pressButton("Request payment with Square…");
  await page.locator("[placeholder=Amount]:focus").waitFor();
  await keyboard.type("1000");
  await pressButton("Create link");
  await shows("Waiting for payment");
  const links = service.zoho.of(SquareLinks);
  // Pays the link in the fake service, without the app being told. The app finds out with "Check
  // now".
  links.pay(links.ofQuote(String(reading("QT-00401")?.estimate_id))[0]?.id ?? "");
  await pressButton("Check now");
  await shows("Recorded in Zoho");
  await pressButton("Check for a sales order");
  await shows("Before submitting: fix 4 errors.");
  const fix = async (title: string) => {
    const card = page.locator(".issue-face:focus strong");
    // Walks to the right until the focused card has the wanted title. After each key it waits for
    // a different title, because reading too early would see the old card again and press the key
    // once too often.
    for (let shown = await card.innerText(); shown !== title; shown = await card.innerText()) {
      await keyboard.press("ArrowRight");
      await card.filter({ hasNotText: shown }).waitFor();
    }
    await keyboard.press("Enter");
    await page.locator(".issue-face[aria-expanded=true]", { hasText: title }).waitFor();
  };
  await fix("Billing address");
  await fill("", "12 Elm Court", "", "Columbus", "OH", "43215");
  await pressButton("Save to customer");
  // One error fewer shows that the address was saved and checked again before the next card is
  // looked for.
  await shows("Before submitting: fix 3 errors.");
  await fix("Delivery method");
  await keyboard.press("Enter");
  await pressButton("Use this");
  // Starts collecting what is announced before the order is submitted, so that the messages in
  // between are caught too.
  const heard = await listen(page);
  await pressButton("Submit sales order");
  await shows("submitted");
  await expect.poll(heard).toContain("Sales order SO-00284 is in Zoho Books.");

  // Nothing announced may suggest that the order is unfinished or would be made a second time.
  expect((await heard()).join("\n")).not.toMatch(/still being made|second one/);

  // Another customer pays at Square Register, and returns one cabinet.
  await keyboard.type("QT-00399");
  await shows("1 shown");
  await pressButton("Checkout on Square Register");
  await shows("Ready on Square Register");
  const register = service.zoho.of(SquareRegister);
  // Collects the payment at the register itself; the app notices it without another key.
  register.collect(register.ofQuote(String(reading("QT-00399")?.estimate_id))[0]?.id);
  await shows("Sale complete");
  await goTo("Control+Digit6", "invoices");
  await shows("Details checked");
  await pressButton("Refund or exchange…");
  await page.locator("[aria-label^='Refund quantity of']:focus").waitFor();
  await fill("1", "", "", "1");
  await reach(page.getByLabel("Reason"));
  await keyboard.type("Damaged in transit");
  await pressButton("Refund $355.83");
  await shows("$355.83 back to the customer");
  // The refund needs two checks: the first finds it being recorded, the second finds it complete.
  await pressButton("Check now");
  await shows("Recording in Zoho Books");
  await pressButton("Check now");
  await shows("Refund complete");

  // In the order of MADE, the day adds one quote, one retainer invoice, two sales orders, one
  // invoice, one credit note and one sales return.
  expect(MADE.map(kind => documents.all(kind).length - (before[kind] ?? 0))).toEqual([1, 1, 2, 1, 1, 1]);
});
