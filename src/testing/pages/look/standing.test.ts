/*
 * Checks that buttons, headings and rows stay where a hand is about to press while data arrives
 * late. Most tests follow one pattern: `LateAnswers` holds back the service's answers, something
 * is started, `aim` is called while the page still waits, and after the release `missed` has to be
 * empty. `panelIn` brings the panel to rest first, so that later movement comes from the step
 * under test. Holding must come before the action and aiming before the release, or the change
 * would be over before anything is compared.
 */
import type { Locator } from "playwright-core";
import { expect, test } from "vitest";
import { NetworkError, type Transport } from "../../../core/http/transport";
import { SearchMode } from "../../../core/panel/searchMode";
import type { JSONObject } from "../../../core/values/json";
import { fetchTransport } from "../../computer/nodeNetwork";
import { nextTurn } from "../../computer/timers";
import { atRest } from "../../people/office";
import { company } from "../../service/company/company";
import { Contacts } from "../../service/zoho/zohoCustomers";
import { Documents } from "../../service/zoho/zohoDocuments";
import { NORMAL, SMALLEST } from "../../shot";
import { LivePanel } from "../livePanel";
import { onePageForTests } from "../onePage";
import { isInSight } from "../sight";
import { aim, LateAnswers, missed, placesInRecord } from "./standing";

const pages = onePageForTests();

/**
 * Searches for nothing in the given mode, which lists the records and selects one, and returns
 * only when the app has come to rest. The window gets its size before the search, so the records
 * are laid out in it from the start.
 */
async function panelIn(mode: SearchMode, transport: Transport, size = NORMAL, zoho = company(40)) {
  const at = await LivePanel.open(pages, zoho, { transport });
  await at.page.setViewportSize(size);
  at.app.search.search("", mode);
  await at.page.locator(".result[aria-selected=true]").waitFor();
  await atRest(at.app);
  return at;
}

/** Company in which every second item, customer and quote has longer texts. */
function unevenCompany() {
  const zoho = company(40);
  // Changes the rows at odd places and keeps the others. Neighbors therefore differ in length, and
  // each step through the list goes from a short text to a long one or back.
  const uneven = <Row extends object>(rows: readonly Row[], more: (row: Row) => object) =>
    rows.map((row, place) => (place % 2 ? { ...row, ...more(row) } : row));
  const contacts = zoho.of(Contacts);
  contacts.all = uneven(contacts.all, () => ({ company_name: "Maple Street Remodeling" }));
  // Limits the items to one page of Zoho's list. With more, another item would be selected first, and be loaded too
  // early.
  const isWhite = ({ sku }: JSONObject) => /_WSx?$/.test(String(sku));
  zoho.compositeItems = zoho.compositeItems.filter(isWhite);
  zoho.items = uneven(zoho.items.filter(isWhite), ({ name }) => ({
    name: `${name}, two soft-close drawers, full overlay doors, dovetail boxes, left finished end`,
  }));
  const documents = zoho.of(Documents);
  documents.set(
    "quotes",
    uneven(documents.all("quotes"), () => ({ reference_number: "Kitchen and two baths, second phase" })),
  );
  return zoho;
}

const TALL = { width: 1920, height: 1400 };

test.each([
  ...SearchMode.allCases.map(mode => ({ mode, size: SMALLEST, what: "smallest" })),
  { mode: "quotes", size: TALL, what: "tallest" } as const,
  { mode: "customers", size: TALL, what: "tallest" } as const,
])("in the $what panel whoever aims at a button in $mode hits it once the record has come", async ({ mode, size }) => {
  const answers = new LateAnswers();
  const { app, page } = await panelIn(mode, answers.transport, size);
  answers.hold();
  app.search.records.moveSelection(1);
  // A spinner among the actions means that the new record's buttons are already shown while its
  // data is still held back.
  await page.locator(".detail-actions .spinner").waitFor();
  await aim(page);
  answers.release();
  // The record is complete when it has neither a placeholder nor a spinner. Comparing earlier
  // would miss the last shift.
  await page.locator(".record:not(:has(.to-come, .spinner))").waitFor();
  expect(await missed(page)).toEqual([]);
});

test.each(
  [NORMAL, SMALLEST].flatMap(size => (["items", "customers", "quotes"] as const).map(mode => ({ mode, size }))),
)("whoever leafs through 30 $mode at $size.width px finds each heading and button where it was", async at => {
  const answers = new LateAnswers();
  const { app, page } = await panelIn(at.mode, answers.transport, at.size, unevenCompany());
  const selected = page.locator(".result[aria-selected=true]");
  // Collects each place as a text with a name and a position. A control that never moves adds the
  // same text again and again, so it stays a single entry.
  const places = new Set<string>();
  const look = async () => {
    for (const place of await placesInRecord(page)) places.add(place);
  };
  for (let record = 0; record < 30; record += 1) {
    const before = await selected.getAttribute("id");
    // Held anew in each round, since the release at the end of the round before let the answers
    // through.
    answers.hold();
    app.search.records.moveSelection(1);
    // Waits until the former record is no longer selected and the record beside the list is
    // loading. Without the first half the old record could be looked at by mistake.
    await page.locator(`.results:not(:has([id="${before}"][aria-selected=true])) + .record .spinner`).first().waitFor();
    // Looks twice in each round, at the record that is loading and at the finished one, because
    // both have to agree.
    await look();
    await nextTurn(); // Skips the app's pause before it loads a selected record.
    answers.release();
    await page.locator(".record:not(:has(.to-come, .spinner))").waitFor();
    await look();
  }
  const names = [...places].map(place => place.replace(/ at .*/, ""));
  // Finds names with more than one position. "PDF at 400" and "PDF at 420" share the name "PDF",
  // so both are listed and the failure shows from where to where it moved.
  expect([...places].filter((_, each) => names.filter(name => name === names[each]).length > 1)).toEqual([]);
});

test("the first item of a quote moves nothing in a window that has hardly room for all modes' names", async () => {
  const { page } = await panelIn("items", fetchTransport, { width: 912, height: 590 });
  await page.locator(".record:not(:has(.spinner))").waitFor();
  await aim(page);
  // The event is dispatched directly, so no mouse moves and nothing is scrolled into view, which
  // could itself change what `missed` compares.
  await page.getByRole("button", { name: "Add to quote" }).dispatchEvent("click");
  await page.getByRole("button", { name: "Show quote with 1 line" }).waitFor();
  expect(await missed(page)).toEqual([]);
});

test("an invoice's first payments take no button away from the hand", async () => {
  const answers = new LateAnswers();
  const { page } = await panelIn("invoices", answers.transport, { width: 1920, height: 4000 });
  // Held before the click, so that the loading text stays long enough to aim beside it.
  answers.hold("customerpayments");
  await page.getByRole("button", { name: "Read payments received" }).click();
  await page.getByText("Loading payments received…").waitFor();
  await aim(page);
  answers.release();
  await page.locator(".payment-rows").first().waitFor();
  expect(await missed(page)).toEqual([]);
});

test("a payment link that is read last takes no button away from the hand", async () => {
  const answers = new LateAnswers();
  const { app, page } = await panelIn("quotes", answers.transport, TALL);
  answers.hold("payment-links");
  app.search.search("QT-00029", "quotes"); // This quote can still be paid by link, so it can't be paid at Register.
  await page.getByText("The Plandrel prepares a Square invoice").waitFor();
  await expect.poll(() => page.locator(".detail .spinner").count()).toBe(1); // Only the payment links are still loading.
  await aim(page);
  answers.release();
  await page.getByText("The customer can still pay").first().waitFor();
  expect(await missed(page)).toEqual([]);
});

test("whoever presses a button at the moment when its record appears gets what it says", async () => {
  const answers = new LateAnswers();
  const { app, page } = await panelIn("quotes", answers.transport);
  // Pairs each button with what must appear after a press. The outcome gets the number of the
  // quote, so a dialog for the previous quote wouldn't be accepted.
  const presses: readonly (readonly [button: string, outcome: (number: string) => Locator])[] = [
    ["Edit…", () => page.getByRole("dialog", { name: "Edit quote" })],
    ["PDF", number => page.getByRole("dialog", { name: `Quote ${number}` })],
    ["Email…", number => page.getByRole("dialog", { name: `Email quote ${number}` })],
    ["Load into quote", () => page.getByRole("region", { name: "Quote composer" })],
  ];
  for (const [name, outcome] of presses) {
    answers.hold();
    app.search.records.moveSelection(1);
    const number = app.documents.quotes.selected?.number ?? "";
    // The title has to show the new number before the button is measured, or the position could be
    // that of the former record.
    await page.locator(".detail .title", { hasText: number }).waitFor();
    const place = await page.locator(".record").getByRole("button", { name, exact: true }).boundingBox();
    answers.release();
    // Clicks at the place measured during loading, without looking for the button again as `click`
    // on a locator would. The 60 ms between press and release leave time for the record to appear
    // in the middle of the click.
    if (place) await page.mouse.click(place.x + place.width / 2, place.y + place.height / 2, { delay: 60 });
    await outcome(number).waitFor();
    // Closes what was opened, so that the next round starts from the list again.
    await page.keyboard.press("Escape");
  }
});

test.each([
  { what: "normal", size: NORMAL },
  { what: "smallest", size: SMALLEST },
])("in the $what panel the invoice's own buttons cover nothing of a refund that is opened", async ({ size }) => {
  const { page } = await panelIn("invoices", fetchTransport, size);
  await page.getByRole("button", { name: "Refund or exchange…" }).click();
  const editor = page.locator(".refund-editor");
  await editor.locator("li input").first().waitFor();
  const meetsItself = (button: Element) => {
    const { x, y, width, height } = button.getBoundingClientRect();
    // `contains` accepts an icon or a text element inside the button as a hit too. A point outside
    // the window gives null, for which it returns false.
    return button.contains(document.elementFromPoint(x + width / 2, y + height / 2));
  };
  expect(await editor.getByRole("button", { name: "Cancel" }).evaluate(meetsItself)).toBe(true);

  // Focusing a field far down the list scrolls it into view and moves earlier lines up past the
  // header.
  await editor.locator("li").nth(12).locator("input").first().focus();
  const names = editor.locator(".refund-lines > header");
  const lineAbove = (header: Element) => {
    const { x, y } = header.getBoundingClientRect();
    // Looks 4 px above the header's upper edge, where a line that has been scrolled past it would
    // still show.
    return document.elementFromPoint(x + 4, y - 4)?.closest("li") != null;
  };
  await expect.poll(() => names.evaluate(lineAbove)).toBe(false);
});

test("a notice and a colleague's quote move no row under the pointer", async () => {
  let isOffline = false;
  // Reads the flag with each request, so the test can cut the connection and restore it without
  // opening another panel.
  const transport: Transport = request =>
    isOffline ? Promise.reject(new NetworkError("Lost.")) : fetchTransport(request);
  const { app, page, service } = await panelIn("quotes", transport);
  const row = page.locator(".result").nth(3);
  const place = async () => (await row.boundingBox())?.y;
  await row.hover();
  const before = await place();
  isOffline = true;
  app.search.records.sync();
  await page.locator(".banner").waitFor();
  // The banner is there, but the row stays in place as long as the pointer is on it. Once the
  // pointer has left, the row may give way, and the next expectation makes sure that it does;
  // otherwise this one would prove nothing.
  expect(await place()).toBe(before);
  await page.mouse.move(20, 20);
  await expect.poll(place).not.toBe(before);

  isOffline = false;
  await row.hover();
  await aim(page);
  const documents = service.zoho.of(Documents);
  // Copies the first quote and overrides in it what `next` provides, so that the list grows from
  // 40 to 41.
  documents.add("quotes", { ...documents.all("quotes")[0], ...documents.next("quotes") });
  app.search.records.sync();
  await page.getByText("41 indexed").waitFor();
  // Only the quotes' rows matter here, so other controls that changed their place are ignored.
  expect((await missed(page)).filter(control => control.startsWith("QT"))).toEqual([]);
});

test("a sync that ends while somebody reads an item leaves its buttons and locations where they are", async () => {
  const answers = new LateAnswers();
  const { app, page } = await panelIn("items", answers.transport, TALL);
  const locations = page.locator(".detail").getByText("By location");
  await locations.waitFor();
  await aim(page);
  // Holds back the answer about the selected item while the list itself can still be synced.
  answers.hold(app.items.selectedID ?? "");
  const before = app.catalog.current;
  app.search.records.sync();
  // Waits for the moment when both are true: the catalog has been replaced by another object, and
  // the item is being read again. This is when the record could lose its contents for a while.
  await expect.poll(() => app.catalog.current !== before && app.items.isRefreshing).toBe(true);
  await page.locator(".metric .spinner").waitFor();
  // Compares twice, now while the figures are loading and again below when they have arrived.
  expect([await missed(page), await isInSight(locations)]).toEqual([[], true]);
  answers.release();
  await page.locator(".metric .spinner").waitFor({ state: "detached" });
  expect(await missed(page)).toEqual([]);
});

test("Tab leads through the buttons at a record's edge and scrolls nothing", async () => {
  const { page } = await panelIn("quotes", fetchTransport);
  await page.locator(".record:not(:has(.to-come, .spinner))").waitFor();
  const buttons = page.locator(".detail-actions button:enabled");
  await buttons.first().focus();
  // Starts at 1 because the first button has the focus already: with five buttons, four presses
  // reach the last one.
  for (let tabs = 1; tabs < (await buttons.count()); tabs += 1) await page.keyboard.press("Tab");
  expect(await buttons.last().evaluate(button => button === document.activeElement)).toBe(true);
  // Moving the focus can scroll a pane to show the focused element. These buttons have to be in
  // sight without that.
  expect(await page.locator(".detail").evaluate(column => column.scrollTop)).toBe(0);
});

test("a sign-in that ends under the hand leads nobody into the demo", async () => {
  const { app, page, service } = await panelIn("quotes", fetchTransport);
  // Not awaited yet, since the observer has to be watching before the access is revoked.
  const met = page.evaluate(
    () =>
      new Promise(resolve => {
        // An observer is called right after the change of the page and before the next paint, so
        // it sees the button at the first moment it exists.
        const observer = new MutationObserver(() => {
          const button = [...document.querySelectorAll("button")].find(each => each.textContent === "Try the demo");
          if (!button) return;
          observer.disconnect();
          const { x, y, width, height } = button.getBoundingClientRect();
          // Tells whether a click on the middle of the button would reach it at that moment. It
          // must not, because a hand that was aiming at something else could be there.
          resolve(button.contains(document.elementFromPoint(x + width / 2, y + height / 2)));
        });
        observer.observe(document.body, { childList: true, subtree: true });
      }),
  );
  service.revokeAll();
  app.payments.refreshAccount();
  expect(await met).toBe(false);
  // Playwright waits until the button receives the pointer, so this also shows that it can be
  // pressed a little later.
  await page.getByRole("button", { name: "Try the demo" }).click();
  await expect.poll(() => app.connection.isDemo).toBe(true);
});

test("a colleague's lines push no button from under the pointer", async () => {
  const { app, page, service } = await panelIn("invoices", fetchTransport);
  app.search.records.moveSelection(4);
  await page.locator(".record:not(:has(.to-come, .spinner))").waitFor();
  const column = page.locator(".detail");
  // Stops 60 px before the end. The column is scrolled, and there is room both above and below for
  // content to push the button.
  await column.evaluate(pane => pane.scrollTo(0, pane.scrollHeight - pane.clientHeight - 60));
  const button = column.getByRole("button", { name: "Claim Square sale…" });
  await button.hover();
  const place = async () => Math.round((await button.boundingBox())?.y ?? Number.NaN);
  const before = await place();
  const documents = service.zoho.of(Documents);
  const id = app.documents.invoices.selectedID ?? "";
  const lines = documents.all("invoices").find(({ invoice_id }) => invoice_id === id)?.line_items;
  if (!Array.isArray(lines)) expect.unreachable();
  // Adds a copy of the first line with an ID of its own, as if somebody else had changed the
  // invoice in the meantime.
  documents.change("invoices", id, {
    line_items: [...lines, { ...lines[0], line_item_id: "77", name: "Late filler" }],
  });
  app.search.records.sync();
  // It is enough that the line is in the page. It doesn't have to be visible for its height to
  // move what comes after it.
  await column.getByText("Late filler").waitFor({ state: "attached" });
  expect(await place()).toBe(before);
});

test("a customer who gets the quote pushes no button aside", async () => {
  const answers = new LateAnswers();
  const { page } = await panelIn("customers", answers.transport, SMALLEST);
  await page.locator(".record:not(:has(.to-come, .spinner))").waitFor();
  await aim(page);
  // Keeps the state between click and answer on the page, so that the buttons can be compared in
  // it and once more after the release.
  answers.hold();
  await page.getByRole("button", { name: "Use for quote" }).dispatchEvent("click");
  await page.getByRole("button", { name: "Matching in Books…" }).waitFor();
  expect(await missed(page)).toEqual([]);
  answers.release();
  await page.getByRole("button", { name: "Quote customer" }).waitFor();
  expect(await missed(page)).toEqual([]);
});
