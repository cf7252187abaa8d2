/*
 * Makes a customer and a quote through several writes to Zoho and interrupts the app three times
 * on the way. After each restart the app has to know which writes are done and which may be, and
 * go on from there. The proof is at the end: one record of each kind, in the CRM as well as in
 * Books.
 */
import { expect, onTestFinished, test } from "vitest";
import { smallShop } from "../people/quoting";
import { startService } from "../service/service";
import { ZOHO_WRITE } from "../service/zoho/zoho";
import { CRM } from "../service/zoho/zohoCRM";
import { Contacts } from "../service/zoho/zohoCustomers";
import { Documents } from "../service/zoho/zohoDocuments";
import { startApp } from "./app";
import { person } from "./person";

test("a new customer and their quote are made once, though the app is quit during one of the writes and killed during two", async () => {
  const service = await startService();
  onTestFinished(() => service.stop());
  service.zoho = smallShop();
  const app = await startApp({ signedIn: service });
  const { keyboard, panel, shows, inMode, goTo } = person(app);
  await inMode("items");

  await keyboard.type("b30");
  await shows("B30_WS");
  await keyboard.press("Alt+Enter");
  await keyboard.press("Control+Shift+KeyN");
  const firstName = (await panel()).getByLabel("Customer first name");
  // The shortcut moves the focus to the form. Typing before that would put the name into another
  // field.
  await expect.poll(() => firstName.evaluate(field => field.matches(":focus"))).toBe(true);
  // Tab goes from field to field in this order, and the empty text leaves the fourth one blank.
  for (const text of ["Ann", "Lee", "ann@lee.example", "", "Lee kitchen"]) {
    await keyboard.type(text);
    await keyboard.press("Tab");
  }
  /** Presses Create, once Zoho's data has arrived and the button is enabled. */
  const create = async (title: string) => {
    await (await panel()).locator(".quote-create .button:not([aria-disabled])", { hasText: title }).waitFor();
    await keyboard.press("Control+Enter");
  };

  // The late answer leaves time to quit the app while the lead is being written.
  service.next(`${ZOHO_WRITE}?path=Leads`, { late: 500 });
  await create("Create customer & quote");
  await expect.poll(() => service.askedOf(`${ZOHO_WRITE}?path=Leads`).length).toBe(1);
  await app.restart();
  // Quitting waited for the lead's answer, as the message below shows, but no further write was
  // begun and the lead wasn't written again.
  expect(service.askedOf(ZOHO_WRITE)).toHaveLength(1);
  await goTo("Control+Digit0", "items");
  await shows("Zoho CRM has the lead. Continue makes the rest.");

  /** Kills the app during a write to Books: the write is saved, but its response never arrives. */
  const killedDuring = async (title: string) => {
    // Counted beforehand, because the second call already finds the write of the first. The app is
    // killed only once the count has gone up by one, so the write has surely reached the service.
    const writes = service.askedOf(`${ZOHO_WRITE}?service=books`).length;
    service.next(`${ZOHO_WRITE}?service=books`, { answer: "never", landed: true });
    await create(title);
    await expect.poll(() => service.askedOf(`${ZOHO_WRITE}?service=books`).length).toBe(writes + 1);
    await app.restart("SIGKILL");
    await goTo("Control+Digit0", "items");
  };
  // The first kill falls on the customer and the second on the quote. As the app can't know
  // whether the write was saved, its button then offers to find the customer before it continues.
  await killedDuring("Continue & open in Quotes");
  await killedDuring("Find customer & continue");
  await shows("Zoho Books may have the quote already. Continue looks for it first.");
  await create("Continue & open in Quotes");
  await inMode("quotes");

  const { leads, accounts, deals } = service.zoho.of(CRM);
  const customers = service.zoho.of(Contacts).all.filter(({ contact_name }) => contact_name === "Ann Lee");
  const quotes = service.zoho.of(Documents).all("quotes");
  // A write repeated blindly after a restart would show here as a 2.
  expect([leads, accounts, deals, customers, quotes].map(({ length }) => length)).toEqual([1, 1, 1, 1, 1]);
  await shows("Ann Lee");
});
