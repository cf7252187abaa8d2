/*
 * Checks that work broken off in a dialog can be taken up again where it was left. Most tests
 * share one path: atWork opens the panel on a shop of similar records, find selects a record,
 * leave closes the dialog with Escape, and goBack reopens it from the notice about left work. What
 * is typed next shows which field got the focus. Several tests also delay or hold responses, so
 * that data arrives while the dialog is closed or still filling in.
 */
import type { Locator } from "playwright-core";
import { expect, test } from "vitest";
import { shopOfPairs } from "../badDay/typingDayShop";
import { seen } from "../computer/seen";
import { READ_DEAL } from "../service/records/quoteDeals";
import { ZOHO, type ZohoRecords } from "../service/zoho/zoho";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { oneAppForTests } from "./oneApp";
import { person } from "./person";

/**
 * Passed to the polls that follow the typing, so a wrong field or a lost text fails after three
 * seconds with the value found.
 */
const SOON = { timeout: 3000 };

/** Empty if the field doesn't exist. */
const textIn = (field: Locator) => field.inputValue({ timeout: 500 }).catch(() => "");

const start = oneAppForTests();

/**
 * Builds a new shop for each call, and lets a test change the records before the app starts and
 * can read them.
 */
async function atWork(prepare: (zoho: ZohoRecords) => void = () => {}) {
  const zoho = shopOfPairs();
  prepare(zoho);
  const { app, service } = await start(zoho);
  // Steps without a timeout of their own give up after ten seconds, which names the step that
  // hung.
  app.screen.setDefaultTimeout(10_000);
  const at = person(app);
  const page = await at.panel();
  const sheet = page.locator("dialog[open]");
  const list = page.getByLabel("Cabinet list", { exact: true });
  const find = async (text: string) => {
    // Selects the old search text first, so that the new text replaces it. The wait for a selected
    // result with this text matters, because the next key acts on whichever record is selected.
    await at.keyboard.press("Control+KeyA");
    await at.keyboard.type(text);
    await page.locator(".result[aria-selected=true]").filter({ hasText: text }).waitFor();
  };
  return {
    ...at,
    // The text is passed as an argument because the function runs in the page, where variables of
    // the test don't exist.
    copied: (text: string) => app.screen.evaluate(own => navigator.clipboard.writeText(own), text),
    find,
    list,
    /** Selects Ann for the quote and types her list, then leaves the list unfinished. */
    leaveAnnsList: async () => {
      await at.goTo("Control+Digit2", "customers");
      await find("Ann");
      // Ann must be the quote's customer before the list opens, since the tests expect the list to
      // be kept under her name.
      await at.keyboard.press("Alt+Enter");
      await at.shows("Ann Smith selected for the quote.");
      await at.keyboard.press("Control+Alt+KeyV");
      await list.waitFor();
      await at.keyboard.type("2 B30_WS");
      await at.keyboard.press("Escape");
      await sheet.waitFor({ state: "detached" });
    },
    page,
    service,
    sheet,
    /** Delays every response of the service by this many milliseconds. */
    late: (late: number) => service.always("", { late }),
    leave: async () => {
      // Waits until the dialog is gone, so the next shortcut goes to the panel and isn't held back
      // by a dialog that is still closing.
      await at.keyboard.press("Escape");
      await sheet.waitFor({ state: "detached" });
    },
    goBack: async () => {
      // F6 can reach the notice only once it is there, so this wait comes before the keys. Enter
      // then opens the work that the notice names.
      await page.locator(".left-work").getByRole("button", { name: "Open it" }).waitFor();
      await at.keyboard.press("F6");
      await at.keyboard.press("Enter");
      await sheet.waitFor();
    },
  };
}

// The second case presses a refused shortcut before leaving, because a refusal must not make the
// list forget which line had the focus.
test.each([
  { after: "a call", heldBack: null },
  { after: "a key that the list held back", heldBack: "Control+Digit0" },
])("a count typed in a list after $after is for the line that was being counted", async ({ heldBack }) => {
  const { keyboard, page, leave, list, sheet, shows } = await atWork();
  await keyboard.press("Control+Alt+KeyV");
  await list.waitFor();
  await keyboard.type("2 B30_WS\n3 W3030_WS\n1 TK8_WS");
  await keyboard.press("Control+Enter");
  const counts = page.getByRole("textbox", { name: "Quantity for" });
  await counts.nth(2).waitFor();
  await counts.first().focus();
  await keyboard.press("ArrowDown");
  await keyboard.press("ArrowDown");
  // Makes sure that the two arrow keys moved from the first count to the third before the list is
  // left; otherwise a wrong result could come from the setup.
  await expect.poll(() => counts.nth(2).evaluate(count => count === document.activeElement), SOON).toBe(true);
  if (heldBack) {
    await keyboard.press(heldBack);
    await shows("Paste a list is open. Press Esc first.");
  }
  await leave();
  // Here the list comes back with the items shortcut, without going through the notice.
  await keyboard.press("Control+Digit0");
  await sheet.locator("input:focus").waitFor();
  await keyboard.type("7");
  await keyboard.press("Tab");
  // The 7 replaces the 1 of the third line. A result of 17 would mean that the old count wasn't
  // selected, and a changed 2 or 3 that the focus came back on another line.
  await expect
    .poll(() => counts.evaluateAll(all => all.map(each => (each as HTMLInputElement).value)), SOON)
    .toEqual(["2", "3", "7"]);
});

test.each([{ waits: "Control+Alt+KeyV", wanted: "Control+Shift+KeyD", what: "description" }])(
  "$what isn't typed into the list that waits with the composer",
  async ({ waits, wanted }) => {
    const { keyboard, page, leave } = await atWork();
    await keyboard.press(waits);
    const list = page.getByLabel("Cabinet list", { exact: true });
    await list.waitFor();
    await keyboard.type("2 B30_WS");
    await leave();
    await keyboard.press(wanted);
    // The description is refused while the list waits, so the name typed next has no field of its
    // own and must not land in the list.
    await seen(page, "Paste a list is open. Finish or cancel it first.").waitFor();
    await keyboard.type("Quinn");
    await keyboard.press("Escape");
    await keyboard.press("Control+Digit0");
    // The list may or may not be open by now. Its text is compared only if it is, and must then be
    // what was typed before leaving.
    if ((await list.count()) > 0) expect(await list.inputValue()).toBe("2 B30_WS");
  },
);

test("a note to a payment goes on as a note, though the customer's invoices came meanwhile", async () => {
  const { keyboard, page, goTo, find, service, leave, goBack } = await atWork();
  await goTo("Control+Digit9", "payments received");
  await find("501");
  // Holds back the customer's invoices until the returned function is called. The editor therefore
  // opens without them, and they arrive between leaving and going back.
  const invoicesCome = service.hold(`${ZOHO}?path=invoices`);
  await keyboard.press("Control+KeyE");
  const notes = page.getByLabel("Notes", { exact: true });
  // Waits until the field is enabled, because a disabled field can't take the focus and the typed
  // words would go elsewhere.
  await notes.and(page.locator(":enabled")).waitFor();
  await notes.focus();
  await keyboard.type("Paid ");
  await leave();
  invoicesCome();
  await goBack();
  await keyboard.type("in cash");
  // Both halves must meet in the notes. "Paid " alone would mean that the second half went to
  // another field, such as one that came with the invoices.
  await expect.poll(() => notes.inputValue(), SOON).toBe("Paid in cash");
});

test("a quote's reference goes on as one, though its deal came meanwhile", async () => {
  const { keyboard, page, goTo, find, service, leave, goBack, sheet } = await atWork();
  await goTo("Control+Digit3", "quotes");
  await find("501");
  // Holds the deal back in the same way, so the form that is reopened has data that the one left
  // behind lacked.
  const dealComes = service.hold(READ_DEAL);
  await keyboard.press("Control+KeyE");
  await sheet.locator("input:focus").waitFor();
  await keyboard.type("Kit");
  await leave();
  dealComes();
  await goBack();
  await keyboard.type("chen");
  // "Kit" and "chen" make one word only if the caret returns to the end of the same field.
  // Selected text would be replaced and leave just "chen".
  await expect.poll(() => textIn(page.getByLabel("Reference", { exact: true })), SOON).toBe("Kitchen");
});

test("an editor that was only looked at opens again for what is typed at once", async () => {
  const { keyboard, page, goTo, find, late, leave, sheet } = await atWork();
  await goTo("Control+Digit2", "customers");
  await find("Bob");
  // From here on each response takes half a second, so the reopened editor has to take typing
  // while its data is still on the way.
  late(500);
  await keyboard.press("Control+KeyE");
  await sheet.locator("input:focus").waitFor();
  await leave();
  await keyboard.press("Control+KeyE");
  // Waits for the dialog alone and not for a focused field, because typing at once is what this
  // test is about.
  await sheet.waitFor();
  await keyboard.type("Bob B Lee");
  await expect.poll(() => textIn(page.getByLabel("Display name", { exact: true })), SOON).toContain("Bob B Lee");
});

test("an email that was only looked at begins at its recipient again", async () => {
  const { keyboard, page, goTo, find, pressButton } = await atWork();
  await goTo("Control+Digit3", "quotes");
  await find("501");
  const ready = page.locator(".message-send:not([aria-disabled=true])");
  const recipient = page.getByLabel("Email address", { exact: true });
  await pressButton("Email…");
  await ready.waitFor();
  // The two Tabs move the focus away from where the email opened, but nothing is typed. The email
  // thus counts as looked at, and the place reached must not be remembered.
  await keyboard.press("Tab");
  await keyboard.press("Tab");
  await keyboard.press("Escape");
  // The send button belongs to the open email, so its absence shows that the first one has closed
  // before another is opened.
  await ready.waitFor({ state: "detached" });
  await pressButton("Email…");
  await ready.waitFor();
  await keyboard.type("ann@mail.example");
  await expect.poll(() => recipient.inputValue(), SOON).toBe("ann@mail.example");
});

test("of two customers with one name, the notice leads back to the one left last", async () => {
  // Both customers have the same name and differ by id and email address, so a notice that finds
  // its way back by name could open the wrong one.
  const { keyboard, page, goTo, find, leave, goBack, sheet } = await atWork(zoho => {
    zoho.of(Contacts).all = ["501", "502"].map(id => zohoContact(id, "Ann Smith", { email: `${id}@mail.example` }));
  });
  await goTo("Control+Digit2", "customers");
  await find("Ann");
  for (const company of ["First", "Second"]) {
    await keyboard.press("Control+KeyE");
    await sheet.locator("input:focus").waitFor();
    // Tab goes from the first field to the company, which is the only field that the two edits
    // change.
    await keyboard.press("Tab");
    await keyboard.type(company);
    await leave();
    // Moves on to the other Ann, so "First" is left with one customer and "Second" with the next.
    await keyboard.press("ArrowDown");
  }
  await goBack();
  await expect.poll(() => page.getByLabel("Company", { exact: true }).inputValue(), SOON).toBe("Second");
});

test("an address typed while an email is still being filled in outlasts a call", async () => {
  const { keyboard, page, goTo, find, late, leave, pressButton } = await atWork();
  await goTo("Control+Digit3", "quotes");
  await find("501");
  // Set only after the quote was found, so the search stays quick and the email alone is slow to
  // fill in.
  late(900);
  await pressButton("Email…");
  await page.locator("dialog[open]").waitFor();
  await keyboard.type("ann@mail.example");
  await leave();
  // The notice is the proof that the address counted as work. An email taken for untouched would
  // close without one.
  await page.locator(".left-work").waitFor({ timeout: 3000 });
});

test("what is described goes on where the caret was", async () => {
  const { keyboard, page, leave } = await atWork();
  const words = page.getByLabel("The quote, in your words");
  await keyboard.press("Control+Shift+KeyD");
  await words.waitFor();
  await keyboard.type("two base cabinets");
  await leave();
  await keyboard.press("Control+Shift+KeyD");
  await words.waitFor();
  // Begins with a space and continues the first sentence, so a caret at the start or a selected
  // text would give a different result.
  await keyboard.type(" and a sink");
  await expect.poll(() => words.inputValue(), SOON).toBe("two base cabinets and a sink");
});

test("a phone number goes on as one after a key that the editor held back", async () => {
  const { keyboard, page, goTo, find, sheet, shows, leave, goBack } = await atWork();
  await goTo("Control+Digit2", "customers");
  await find("Bob");
  await keyboard.press("Control+KeyE");
  const phone = page.getByLabel("Phone", { exact: true });
  await phone.and(page.locator(":enabled")).waitFor();
  await phone.focus();
  await keyboard.type("555 01");
  await keyboard.press("Control+Digit3"); // Another customer asks for their quote.
  // The refused shortcut leaves the editor open with its half-typed number; only the Escape in
  // leave closes it.
  await shows("Edit customer is open. Press Esc first.");
  await leave();
  await goTo("Control+Digit3", "quotes");
  await goBack();
  await sheet.locator("input:focus").waitFor();
  await keyboard.type("99");
  // Checks the name before the number: if the focus had returned to the first field, "99" would be
  // in "Bob Lee". In the right field, "555 01" and "99" make "555 0199".
  await expect.poll(() => textIn(page.getByLabel("Display name", { exact: true })), SOON).toBe("Bob Lee");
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
  // Puts the caret before the prepared text, so the words typed at the start are easy to tell from
  // the rest of the message.
  await keyboard.press("Control+Home");
  await keyboard.type("Until ");
  await keyboard.press("Control+Digit2");
  await shows("An email or text is open. Press Esc first.");
  await leave();
  await goBack();
  // Accepts the focus in either kind of field, so that a wrong one is reported by the checks below
  // and not by a timeout here.
  await sheet.locator(":is(input, textarea):focus").waitFor();
  await keyboard.type("Friday ");
  await expect.poll(() => textIn(page.getByLabel("Email address", { exact: true })), SOON).toBe("");
  // Only the beginning is compared, because the prepared message follows it. "Friday " must come
  // directly after "Until ".
  expect(await message.inputValue()).toMatch(/^Until Friday /);
});

test.each(["a new customer", "a quote that is loaded for somebody else"])(
  "Ann's list waits for her behind %s",
  async next => {
    const { keyboard, page, goTo, find, leaveAnnsList, list, shows, goBack } = await atWork();
    await leaveAnnsList();
    // Both ways take the quote away from Ann: one starts a new customer, the other loads a quote
    // found by 502.
    if (next === "a new customer") {
      await keyboard.press("Control+Shift+KeyN");
      await page.getByRole("textbox", { name: "Customer first name" }).and(page.locator(":focus")).waitFor();
    } else {
      await goTo("Control+Digit3", "quotes");
      await find("502");
      await keyboard.press("Alt+Enter");
      await page.getByText("Loaded 1 quote line").first().waitFor();
    }
    // The notice must name Ann, since by now the quote belongs to somebody else. After going back,
    // the list itself says so too.
    await shows("The pasted list for Ann Smith waits.");
    await goBack();
    await shows("This list is for Ann Smith.");
    await expect.poll(() => textIn(list), SOON).toContain("2 B30_WS");
  },
);

test("Ctrl+Alt+V gives the next customer's list, or says that Ann's still waits", async () => {
  const { keyboard, page, goTo, find, leaveAnnsList, list, copied, shows } = await atWork();
  await leaveAnnsList();
  await goTo("Control+Digit2", "customers");
  await find("Bob");
  await keyboard.press("Alt+Enter");
  await shows("Bob Lee selected for the quote.");
  // Copied after Bob was selected, so the clipboard holds his list while Ann's is still
  // unfinished.
  await copied("7 W3030_WS");
  await keyboard.press("Control+Alt+KeyV");
  await list.waitFor();
  const isTold = async () => (await page.locator(".key-refusal").count()) > 0;
  // Two outcomes are right: a message that the key was refused, or a list with Bob's line. Ann's
  // list opening without a word would satisfy neither.
  await expect.poll(async () => (await isTold()) || (await textIn(list)).includes("7 W3030_WS"), SOON).toBe(true);
});

test("whoever is done with the last interruption is led back to the one before", async () => {
  const { keyboard, page, goTo, find, leave, goBack, sheet } = await atWork();
  await goTo("Control+Digit3", "quotes");
  // Leaves three edits behind, each with its own id in the reference, so the text shows which one
  // is opened later.
  for (const id of ["501", "502", "503"]) {
    await find(id);
    await keyboard.press("Control+KeyE");
    await sheet.locator("input:focus").waitFor();
    await keyboard.type(`For ${id}`);
    await leave();
    await page.locator(".left-work").filter({ hasText: id }).waitFor();
  }
  await goBack();
  // Cancelling finishes 503, the edit left last. The next goBack must then open 502, and not 501
  // or the cancelled one.
  await sheet.getByRole("button", { name: "Cancel" }).click();
  await sheet.waitFor({ state: "detached" });
  await goBack();
  await expect.poll(() => textIn(page.getByLabel("Reference", { exact: true })), SOON).toBe("For 502");
});
