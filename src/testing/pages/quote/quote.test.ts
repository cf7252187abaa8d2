/*
 * Drives the quote composer in a browser page and checks focus, pointer hits, spoken status,
 * requests and layout. Many tests keep an application state `at` beside the page: an action on the
 * page becomes a request, `answer` lets the two catch up with each other, and `asked` gives the
 * requests by name in their order. Other tests open the panel with a ready-made state and push the
 * next one by hand, which suits comparisons of positions before and after a change. The order of
 * calls matters throughout: a service is held before the action that needs it, and positions are
 * taken before the change.
 */
import { describe, expect, test } from "vitest";
import { Quoting } from "../../people/quoting";
import { finishInTessan } from "../../service/quote/plandrelPage";
import { PRICE_LIST_RATES } from "../../service/quote/priceLists";
import { SHIPPING } from "../../service/quote/shipping";
import { PRICE_LIST_IDS } from "../../service/zoho/zohoBooks";
import { Contacts } from "../../service/zoho/zohoCustomers";
import { LARGE_TEXT, NORMAL, SMALLEST, WINDOWS } from "../../shot";
import { composing } from "../../states/panelStates";
import { atTradePrices, kitchen, QUOTES, quoting, shown } from "../../states/quoteStates";
import { statesOf } from "../../states/statesOf";
import { barriers } from "../accessibility";
import { spoken } from "../hands/listening";
import { aim, missed } from "../look/standing";
import { onePageForTests } from "../onePage";
import { pagesForTests } from "../pagesForTests";
import { isInSight, spilling } from "../sight";
import { focused, openComposer, press } from "./composerPage";

const pages = onePageForTests();
const newPages = pagesForTests();

describe("the keyboard", () => {
  test("goes with Tab through all fields and buttons, line by line, and has each in sight", async () => {
    const { page } = await openComposer(pages, await quoting(["B30_WS", "B18_WS"], "Olivia"));
    // The customer button is the starting point and so isn't among the stops; the first Tab
    // already leads to "New customer".
    await page.getByLabel("Change customer").focus();
    const stops = [];
    while (stops.length < 42) {
      await press(page, "Tab");
      stops.push(await focused(page));
      // Sight is checked at each stop and not at the end, since the sheet scrolls along with the
      // focus. The stop's name is the message, so a failure tells which control was hidden.
      expect(await isInSight(page.locator(":focus")), stops.at(-1)).toBe(true);
    }
    expect(stops.join(", ")).toBe(
      "New customer, Clear customer, Sync Zoho Books quote choices, Close quote composer · Esc, " +
        "Refresh, Quantity of B30_WS, Rate of B30_WS, " +
        "B30_WS Replace or combine lines, B30_WS Move line up, " +
        "B30_WS Move line down, B30_WS Remove line, B30_WS Quick Look at this item, " +
        "Quantity of B18_WS, Rate of B18_WS, B18_WS Replace or combine lines, B18_WS Move line up, " +
        "B18_WS Move line down, B18_WS Remove line, B18_WS Quick Look at this item, " +
        "Assembled · Ctrl+Alt+A, Unassembled · Ctrl+Alt+U, " +
        "Pre-tax discount, Tax rate, Zoho tax rate, Shipping charge, By the mile, " +
        "Books price list, Books location, Name on quote picture, Phone on quote picture, Quote # on quote picture, " +
        "Project on quote picture, Assembly fee, Create picture · Ctrl+Alt+P, " +
        "Copy text, Copy simple, Import, Clear quote, Describe…, Paste a list, Toe kick & molding…, Open in Plandrel",
    );
    // The list above has exactly 42 names, so this is the 43rd Tab, and it has to reach the button
    // that creates the quote.
    await press(page, "Tab");
    expect(await focused(page)).toBe("Create & open in Quotes");
  });

  test("goes down a column, types over each figure, and comes back to the line that it left", async () => {
    const at = await kitchen();
    const { page, answer, lastReport } = await openComposer(pages, at);
    await page.getByLabel("Close quote composer").focus();
    // Two Tabs go from the close button over Refresh to the first quantity. 7 and 8 replace the
    // quantities of the first two lines; the last ArrowDown finds no further line and stays on
    // SB36_WS. Tab then leads to its rate, which becomes 5, while its quantity remains 3. The last
    // Tab and ArrowUp end on "Replace or combine lines" of W3030_WS.
    await press(page, "Tab Tab 7 ArrowDown 8 ArrowDown ArrowDown Tab 5 Tab ArrowUp");
    await answer();
    expect(at.lines).toEqual(["7 B30_WS 319.00", "8 W3030_WS 183.00", "3 SB36_WS 5.00"]);
    expect(await lastReport()).toMatchObject({ control: true, arrows: true });
    // From "Replace or combine lines", four Tabs pass up, down and remove to Quick Look, and one
    // step back gives "Remove line". A focus that had come back to another line would show here by
    // its SKU.
    await press(page, "Tab Tab Tab Tab Shift+Tab");
    expect(await focused(page)).toBe("W3030_WS Remove line");
  });

  // `on` is the name of what has the focus at the end, and `first` the title of the top line. With
  // "Remove line" the first Enter takes B30_WS away and the focus goes to the next line as a
  // whole, not to its remove button. The two further presses therefore leave B18_WS in its place.
  test.each([
    { control: "Move line down", times: 2, on: "B30_WS Move line down", first: "B18_WS" },
    { control: "Remove line", times: 3, on: "B18_WS, White Shaker Base Cabinet B18, 2, $342.00", first: "B18_WS" },
    { control: "Clear customer", times: 1, on: "New customer · Ctrl+Shift+N", first: "B30_WS" },
    { control: "Assembled", times: 1, on: "Assembled · Ctrl+Alt+A", first: "B30_WSx" },
    { control: "Clear quote", times: 1, on: "search", first: undefined },
  ])("after $times × $control is on $on", async ({ control, times, on, first }) => {
    const at = await quoting(["B30_WS", "B18_WS", "SB36_WS"], "Olivia");
    const { page, answer } = await openComposer(pages, at);
    // A role's name matches as a part and without regard to case, so "Assembled" also finds
    // "Unassembled", and the line controls exist once for each line. `first` picks the one that is
    // meant.
    await page.getByRole("button", { name: control }).first().focus();
    for (let time = 0; time < times; time += 1) {
      await press(page, "Enter");
      await answer();
    }
    // "search" stands for a label that depends on the state, so it is read from what is shown
    // after the last answer.
    expect(await focused(page)).toBe(on === "search" ? shown(at).searchLabel : on);
    expect(at.pane.lines[0]?.title).toBe(first);
  });

  test("takes back a figure that is being typed with Ctrl+Z, also when all of it is selected, and no line", async () => {
    const { page, asked } = await openComposer(pages, await quoting(["B30_WS", "B18_WS"], "Olivia"));
    const quantity = page.getByLabel("Quantity of B30_WS");
    await quantity.fill("12");
    // Ctrl+Z belongs to the field as long as its text isn't committed: 12 goes back to 1. The
    // empty list of requests proves that the quote's own undo wasn't asked for.
    await press(page, "Control+a Control+z");
    expect([await quantity.inputValue(), await asked()]).toEqual(["1", []]);
  });

  test("goes on from the line after one that was removed, and to the search after the last", async () => {
    const at = await quoting(["B30_WS", "B18_WS", "SB36_WS", "B15_WS"], "Olivia");
    const { page, answer } = await openComposer(pages, at);
    const places = [];
    // Each round removes the top line and goes on from where the focus went. Tab leads to the next
    // line's quantity, ArrowDown to the same control in the next line, here "SB36_WS Remove line".
    // The empty string presses nothing, so the last round shows where the focus falls by itself
    // once no line is left.
    for (const goOn of ["Tab", "ArrowDown", "Tab", ""]) {
      await page.getByRole("button", { name: "Remove line" }).first().press("Enter");
      await answer();
      if (goOn) await press(page, goOn);
      places.push(await focused(page));
    }
    expect(places).toEqual(["Quantity of B18_WS", "SB36_WS Remove line", "Quantity of B15_WS", "Search items"]);
  });

  test("stays in the search while what was added comes into sight", async () => {
    const at = await quoting(60);
    const { page, answer } = await openComposer(pages, at);
    const { items } = at.app.catalog.current;
    // The `flatMap` drops an index that has no item, which also frees the type from undefined.
    for (const item of [items[60], items[20]].flatMap(item => item ?? [])) {
      at.quote.lines.add(item);
      await answer();
      // Without `exact` the label would match as a part, so a longer SKU that begins with this
      // one, such as B30_WSx for B30_WS, would be found as well.
      const quantity = page.getByLabel(`Quantity of ${item.sku}`, { exact: true });
      expect(await isInSight(quantity)).toBe(true);
      expect(await focused(page)).toBe(shown(at).searchLabel);
    }
  });
});

describe("a press", () => {
  test("hits what it was aimed at though a line comes that has waited for its price", async () => {
    const at = await quoting(60);
    const { page, answer } = await openComposer(pages, at, { viewport: NORMAL });
    const added = at.app.catalog.current.items[60];
    await page.getByRole("button", { name: "Remove line" }).nth(2).hover();
    // The aim is taken while the pointer rests on the button and before the line is added.
    // `missed` later compares with this moment, so taken after the change it would have nothing to
    // find.
    await aim(page);
    if (added) at.quote.lines.add(added);
    await answer();
    // Without this wait the check could run before the new line is in the page, and would then
    // pass although nothing had happened yet.
    await page.getByLabel(`Quantity of ${added?.sku}`, { exact: true }).waitFor({ state: "attached" });
    expect(await missed(page)).toEqual([]);
  });

  test.each([
    { control: "Replace or combine lines", asked: "openReplace" },
    { control: "Move line down", asked: "moveLine" },
    { control: "Remove line", asked: "removeLine" },
  ])("of $control on a half-visible line scrolls nothing and does what it says", async ({ control, asked }) => {
    const viewport = { ...NORMAL, height: 606 };
    const composer = await openComposer(pages, await quoting(9, "Olivia"), { viewport });
    const { page } = composer;
    const line = page.locator(".quote-line").nth(6);
    // This is the precondition of the whole test. If the line were fully visible, the focus that a
    // press gives would have no reason to scroll the sheet.
    expect(await isInSight(line)).toBe(false);
    await line.getByRole("button", { name: control }).hover();
    const scrolled = () => page.locator(".quote-sheet").evaluate(sheet => sheet.scrollTop);
    // Read after the hover, because Playwright may itself scroll a target into view in order to
    // hover over it. From here on the pointer is in place and any scrolling comes from the
    // composer.
    const before = await scrolled();
    // The press is split into its two halves. The browser moves the focus on the way down, and if
    // that scrolled the sheet, the release would land on another element and no click would come
    // about. So the position is checked between the two.
    await page.mouse.down();
    expect(await scrolled()).toBe(before);
    await page.mouse.up();
    await composer.answer();
    expect([await composer.asked(), await scrolled()]).toEqual([[asked], before]);
  });

  test("far below scrolls nothing when it ends the typing of a figure", async () => {
    const { page, asked, answer } = await openComposer(pages, await quoting(9, "Olivia"), { viewport: NORMAL });
    await page.getByLabel("Quantity of").first().fill("7");
    // Scrolling by script leaves the focus in the quantity, which is now far out of sight with its
    // 7 not yet committed.
    await page.locator(".quote-sheet").evaluate(sheet => sheet.scrollTo(0, sheet.scrollHeight));
    const button = page.getByRole("button", { name: "Copy text" });
    await button.hover();
    const before = await button.boundingBox();
    await page.mouse.down();
    // Pressing the button takes the focus from the field, which commits the 7. The answer is let
    // in while the mouse is still down, the moment when a redrawn or scrolled sheet could take the
    // button from under the pointer.
    await answer();
    expect(await button.boundingBox()).toEqual(before);
    await page.mouse.up();
    // The quantity has to be asked for first, so that the copied text already contains it.
    expect(await asked()).toEqual(["setQuantity", "copyQuoteDraft"]);
  });
});

test("whoever listens hears once what was done to the quote and what it comes to, also with the composer closed", async () => {
  const at = await quoting(["B30_WS", "B18_WS"], "Olivia");
  // The composer is closed for the first three steps, which must be heard all the same; the fourth
  // opens it. The steps build on each other and can't be reordered.
  at.quote.hide();
  const { page, answer } = await openComposer(pages, at);
  const { send } = at;
  // The counts are pieces and not lines: B30_WS once and B18_WS twice make 3, so the first B09_WS
  // gives 4 and the second 5. Both go into one line, which is why the composer opens with 3 lines.
  // The undo takes off the second B09_WS and brings back $1,127.31.
  const steps = [
    {
      act: send.addSelectedToQuote,
      heard: /^B09_WS added · 4 in quote for Olivia[^.]*\. Estimated total \$1,127\.31\.$/,
    },
    {
      act: send.addSelectedToQuote,
      heard: /^B09_WS added · 5 in quote for Olivia[^.]*\. Estimated total \$1,552\.31\.$/,
    },
    { act: send.undoQuote, heard: /^Undid: .*\. Estimated total \$1,127\.31\.$/ },
    { act: send.toggleQuoteComposer, heard: /^Quote for .+, 3 lines, \$1,127\.31\.$/ },
    {
      act: () => page.getByRole("button", { name: "Remove line B18_WS" }).press("Enter"),
      heard: /^Removed B18_WS\. Estimated total \$/,
    },
    {
      // `fill` alone leaves the figure uncommitted and nothing would be said; Enter makes it a
      // change of the quote.
      act: () =>
        page
          .getByLabel("Quantity of B30_WS")
          .fill("3")
          .then(() => press(page, "Enter")),
      heard: /^Changed B30_WS quantity to 3\. Estimated total \$/,
    },
    {
      // The Tab goes on from the field that was typed in. While a figure is being typed, Ctrl+Z
      // takes back the typing and not the last change to the quote.
      act: () => press(page, "Tab Control+z"),
      heard: /^Undid: Changed B30_WS quantity\. Estimated total \$/,
    },
    {
      act: () => page.getByRole("button", { name: "Move line down B30_WS" }).press("Enter"),
      heard: /^B30_WS is line 2 of 2 now\.$/,
    },
    { act: () => send.selectTax(""), heard: /^Estimated total \$/ },
    { act: send.clearCustomer, heard: /^Quote customer cleared/ },
    { act: send.createOrOpenQuoteDraft, heard: /^Choose a Zoho Books customer before creating the quote\.$/ },
    { act: send.clearQuote, heard: /^The quote with 2 lines isn't in Zoho Books\. Choose a Zoho Books customer/ },
  ];
  for (const { act, heard } of steps) {
    await act();
    await answer();
    // The status is polled because its text may reach the page a moment after the answer.
    await expect.poll(() => page.getByRole("status").innerText()).toMatch(heard);
  }
  expect(at.quote.draft.lines).toEqual([]);
});

test.each([
  { what: "a customer with another currency", ask: (at: Quoting) => at.pick("Elena") },
  {
    what: "a charge by the mile",
    // The destination has to be set before the calculation is asked for. This case returns
    // nothing, and awaiting that is harmless.
    ask({ send }: Quoting) {
      send.setShippingDestination("48 Maple Street");
      send.calculateShipping();
    },
  },
])("$what that arrives late moves nothing that one could click", async ({ ask }) => {
  const at = await kitchen();
  await ask(at);
  // Taken before `atRest`, so it is the state in which the result is still awaited. The page opens
  // with it, and the finished state is pushed later under a resting pointer.
  const waiting = shown(at);
  // A blocker here would mean that the quote can't be created while it waits, and the case would
  // no longer be about a button that one could click.
  expect(waiting.quote?.blocker).toBeNull();
  await at.atRest();
  const { page, push } = await pages.open("panel", waiting, { viewport: { ...NORMAL, height: 1200 } });
  const change = page.getByRole("button", { name: "Change customer" });
  const before = await change.boundingBox();
  await aim(page);
  await push(shown(at));
  expect([await missed(page), await change.boundingBox()]).toEqual([[], before]);
});

describe("an empty quote", () => {
  test.each([NORMAL, SMALLEST])("shows every way to begin at $width", async viewport => {
    const { page } = await openComposer(newPages, await quoting([]), { viewport });
    for (const name of ["Choose customer", "Import", "Describe…", "Paste a list"]) {
      expect(await isInSight(page.getByRole("button", { name })), name).toBe(true);
    }
  });

  test("opens its charges for whoever asks, and finds them open again", async () => {
    const at = await quoting([]);
    const { page, answer } = await openComposer(pages, at);
    await page.getByRole("button", { name: "Discount, tax & shipping" }).press("Enter");
    await press(page, "Tab");
    expect(await focused(page)).toBe("Pre-tax discount");
    // Closing and showing the composer again must keep the charges open, since they were opened by
    // hand for this quote. The picture's details weren't asked for and must not come along with
    // them.
    at.quote.hide();
    await answer();
    at.app.quoteActions.showQuoteComposer();
    await answer();
    expect(await page.getByLabel("Pre-tax discount").isVisible()).toBe(true);
    expect(await page.getByLabel("Name on quote picture").count()).toBe(0);
  });

  test("opens all with its first line, and leaves what is under the hand where it is", async () => {
    const at = await quoting([]);
    const { page, answer } = await openComposer(pages, at, { viewport: NORMAL });
    const button = page.getByRole("button", { name: "Paste a list" });
    await button.hover();
    // The first line unfolds the charges and the picture's details, so the sheet grows around the
    // pointer. Other controls may well move then, and the filter below looks at the aimed button
    // alone.
    await aim(page);
    await at.add("B30_WS");
    await answer();
    await page.getByLabel("Name on quote picture").waitFor({ state: "attached" });
    expect(await page.getByLabel("Pre-tax discount").count()).toBe(1);
    expect((await missed(page)).filter(aimed => aimed.startsWith("Paste a list"))).toEqual([]);
  });
});

test("whoever comes to the unavailable button for a picture hears what is in the way", async () => {
  const { page } = await openComposer(pages, await Quoting.with("B30_WS"));
  const button = (await spoken(page)).find(({ name }) => name.startsWith("Create picture"));
  // The button's accessible description must be the very text that is visible beside it, so that
  // listening and looking give the same reason.
  expect(button?.description).toBe(await page.locator(".picture-blocker").innerText());
});

test("another quote that comes into the composer is read from its top", async () => {
  const at = await quoting(60, "Olivia");
  const { page, answer } = await openComposer(pages, at);
  const sheet = page.locator(".quote-sheet");
  await sheet.evaluate(each => each.scrollTo(0, 900));
  // The design takes the first 40 titles, two pieces of each. The titles become keys of an object,
  // where equal ones would merge, so the 40 lines expected below also show that they all differ.
  at.finishDesign(finishInTessan(Object.fromEntries(at.pane.lines.slice(0, 40).map(({ title }) => [title, 2]))));
  await at.atRest();
  await answer();
  // The new quote is long as well, and yet the 900 pixels scrolled in the old one must not carry
  // over to it.
  expect([at.pane.lines.length, await sheet.evaluate(each => each.scrollTop)]).toEqual([40, 0]);
});

test("a double click removes one line", async () => {
  const { page, asked } = await openComposer(pages, await kitchen());
  await page.getByLabel("Quantity of B30_WS").focus();
  await page.getByRole("button", { name: "Remove line" }).first().dblclick();
  // The second click of the pair must not count as a removal, because the next line may have moved
  // up under the pointer by then.
  expect(await asked()).toEqual(["removeLine"]);
});

test("the second click of a pair whose first closed a sheet creates no quote", async () => {
  const { page, asked } = await openComposer(pages, await kitchen());
  await page.getByRole("button", { name: "Create & open in Quotes" }).hover();
  // A click count of 2 makes the browser report the second click of a pair, although this button
  // never had a first one. The plain press further down counts as 1 and must get through, so the
  // button refuses the pair and not clicks in general.
  await page.mouse.down({ clickCount: 2 });
  await page.mouse.up({ clickCount: 2 });
  expect(await asked()).toEqual([]);
  await page.mouse.down();
  await page.mouse.up();
  expect(await asked()).toEqual(["createOrOpenQuoteDraft"]);
});

describe("a typed figure", () => {
  // The figure is asked for ahead of the action, so that the action works with it. The comma
  // decides some cases: 1,250 counts as a figure with thousands, while 2,5 and 189,50 are refused
  // and the wanted action doesn't happen. An empty rate is allowed, an empty quantity isn't.
  test.each([
    { field: "Quantity", text: "5", by: "Control+Enter", asked: ["setQuantity", "createOrOpenQuoteDraft"] },
    { field: "Rate", text: "", by: "Control+Shift+C", asked: ["setRate", "copyQuoteDraft"] },
    { field: "Rate", text: "1,250", by: "a click", asked: ["setRate", "createOrOpenQuoteDraft"] },
    { field: "Quantity", text: "5", by: "Control+Alt+a", asked: ["setQuantity", "convertQuoteAssembly"] },
    { field: "Quantity", text: "", by: "Control+Enter", asked: ["setQuantity", "refuseFigure"] },
    { field: "Quantity", text: "2,5", by: "Control+Shift+C", asked: ["setQuantity", "refuseFigure"] },
    { field: "Rate", text: "189,50", by: "a click", asked: ["setRate", "refuseFigure"] },
    { field: "Shipping", text: "25", by: "Control+Enter", asked: ["setShippingText", "createOrOpenQuoteDraft"] },
  ])("$field $text followed by $by asks for $asked", async ({ field, text, by, asked }) => {
    const composer = await openComposer(pages, await kitchen());
    const { page } = composer;
    await page.getByRole("textbox", { name: field }).first().fill(text);
    // The click commits the figure by taking the focus from the field; the shortcuts have to do so
    // while the focus stays there.
    if (by === "a click") await page.getByRole("button", { name: "Create & open" }).click();
    else await press(page, by);
    expect(await composer.asked()).toEqual(asked);
  });

  test("takes the place of the one that was clicked", async () => {
    const { page } = await openComposer(pages, await kitchen());
    await page.getByLabel("Quantity of B30_WS").click();
    await page.keyboard.type("7");
    // The click must select the old figure, or the 7 would be added to its digits.
    expect(await page.getByLabel("Quantity of B30_WS").inputValue()).toBe("7");
  });

  test("is created once by a held key, and not under the palette", async () => {
    const at = await kitchen();
    const { page, asked, answer } = await openComposer(pages, at);
    await page.getByLabel("Rate of B30_WS").focus();
    // A second down without an up is what a browser gets from a held key. Control is never
    // released in this test, which the palette's part below relies on.
    for (const key of ["Control", "Enter", "Enter"]) await page.keyboard.down(key);
    expect(await asked()).toEqual(["createOrOpenQuoteDraft"]);
    await page.keyboard.up("Enter");
    at.app.palette.open();
    await answer(0);
    // With Control still held this is Ctrl+Shift+C, the shortcut that copies the quote. Under the
    // open palette it must ask for nothing, so the list of requests stays as it was.
    await press(page, "Shift+C");
    expect(await asked()).toEqual(["createOrOpenQuoteDraft"]);
  });

  test("is committed when the composer goes away, and the search gets the focus", async () => {
    const at = await kitchen();
    const { page, answer } = await openComposer(pages, at);
    await page.getByLabel("Quantity of B30_WS").fill("12");
    at.quote.hide();
    await answer();
    expect(await focused(page)).toBe(shown(at).searchLabel);
    // The first answer closes the composer, and only with that is the 12 committed. This second
    // one carries the commit to the quote.
    await answer();
    expect(at.quote.draft.lines[0]?.quantity.toString()).toBe("12");
  });

  test("stays while its price loads, and the new rate under the caret is typed over", async () => {
    const at = await atTradePrices();
    const { page, answer } = await openComposer(pages, at);
    // Held before the quantity changes, so that the request for the new price is sure to hang. The
    // figure and the focus can then be looked at while `pricing` is true.
    const release = at.service.hold(PRICE_LIST_RATES);
    const quantity = page.getByLabel("Quantity of B30_WS");
    await quantity.fill("10");
    await press(page, "Tab");
    await answer();
    expect([at.pane.pricing, await quantity.inputValue(), await focused(page)]).toEqual([true, "10", "Rate of B30_WS"]);
    release();
    await at.atRest();
    await answer();
    // The loaded rate has replaced the text under the caret. It must be selected anew, so that two
    // nines give 99.00 and aren't joined to the loaded digits.
    await press(page, "9 9 Enter");
    await answer();
    expect(at.lines[0]).toBe("10 B30_WS 99.00");
  });

  test("in Shipping stays however late the answers are, and ends as what counts", async () => {
    const at = await kitchen();
    const { page, answer } = await openComposer(pages, at);
    const shipping = page.getByLabel("Shipping charge");
    const answering = async (count?: number) => {
      await answer(count);
      return shipping.inputValue();
    };
    await shipping.pressSequentially("125\n");
    // The answers are let in one at a time. An early one may know fewer digits than were typed,
    // and it must not overwrite the 125; the formatted 125.00 comes when all have arrived.
    expect([await answering(1), await answering(1), await answering()]).toEqual(["125", "125", "125.00"]);
    at.send.undoQuote();
    expect(await answering()).toBe(at.pane.shippingText);
    expect(at.pane.shippingText).not.toBe("125.00");
    at.service.hold(PRICE_LIST_RATES);
    at.send.selectPriceList(PRICE_LIST_IDS.trade);
    await answer();
    await press(page, "7");
    // The field is read first and the state's text afterwards, because the argument of `toEqual`
    // is evaluated last. Both therefore stem from after the 7, with the prices still on hold.
    expect([await answering(), await focused(page)]).toEqual([at.pane.shippingText, "Shipping charge"]);
  });
});

describe("shipping by the mile", () => {
  // `early` is typed before the customer's address can reach the field, `late` after it. In the
  // first case "9 Elm" must replace the whole filled-in address; in the second, " Elm" must join
  // the 9 that was already there.
  test.each([
    { what: "after", early: "", late: "9 Elm" },
    { what: "while", early: "9", late: " Elm" },
  ])("goes to the address that is typed $what the customer's is filled in", async ({ early, late }) => {
    const at = await kitchen();
    at.service.zoho.of(Contacts).change("11", { billing_address: { address: "500 Oak Lane", city: "Dayton" } });
    await at.choose("Ann");
    const { page, answer } = await openComposer(pages, at);
    await page.getByRole("button", { name: "By the mile" }).click();
    await page.keyboard.type(early);
    await answer(1);
    // The state has the customer's address at this point even where a 9 was typed, so the page has
    // to hold on to its own text until the state follows.
    expect(at.pane.shippingCalculator.destination).toContain("500 Oak Lane");
    await page.keyboard.type(late);
    await answer();
    expect(at.pane.shippingCalculator.destination).toBe("9 Elm");
  });

  // Opens the calculator by keyboard from the shipping charge and types an address without
  // choosing the field, since opening puts the focus there. It lets no answer in, so each test
  // decides itself when the typed text arrives.
  async function openCalculator() {
    const at = await kitchen();
    const composer = await openComposer(pages, at);
    await composer.page.getByLabel("Shipping charge").focus();
    await press(composer.page, "Tab Enter");
    await composer.page.keyboard.type("48 Maple Street");
    return { at, ...composer };
  }

  test("works by keyboard, keeps the focus, and moves nothing when the answer comes", async () => {
    const { at, page, answer } = await openCalculator();
    const card = page.locator(".shipping-calculator");
    // One snapshot of focus, sight, position and accessibility, so that the waiting and the
    // finished calculator can be compared with the untouched one as a whole.
    const look = async () => ({
      focus: await focused(page),
      inSight: (await isInSight(card)) && (await isInSight(page.getByLabel("Shipping charge"))),
      card: await card.boundingBox(),
      barriers: await barriers(page),
    });
    await answer();
    const before = await look();
    expect(before).toMatchObject({ focus: "Delivery address", inSight: true, barriers: [] });
    // Held so that the text shown while waiting stays long enough to be read; without it the
    // outcome might already be there.
    const release = at.service.hold(SHIPPING);
    await press(page, "Enter");
    await answer();
    expect([await card.locator(".shipping-outcome").innerText(), await look()]).toEqual([
      "Asking Google Maps…",
      before,
    ]);
    release();
    await at.atRest();
    await answer();
    expect(await card.locator(".shipping-outcome").innerText()).toMatch(
      /minimum.*\$75\.00, now the shipping charge\.$/,
    );
    expect(await look()).toEqual(before);
    // Shift+Tab goes back from the address to "By the mile", and Enter there closes the
    // calculator. The result is then read from the summary.
    await press(page, "Shift+Tab Enter");
    await answer();
    expect([await focused(page), at.pane.shippingCalculator.busy]).toEqual(["By the mile", false]);
    expect(await page.locator(".shipping-summary").innerText()).toMatch(/^4.8 driving miles/);
  });

  test("begins when the address is left, and its charge under the caret is typed over", async () => {
    const { at, page, answer } = await openCalculator();
    await page.getByLabel("Shipping charge").click();
    // Three steps bring a result to the page: this answer hands over the request, `atRest` waits
    // until the application is done with it, and the next answer shows the outcome.
    await answer();
    await at.atRest();
    await answer();
    expect(at.pane.shippingText).toBe("75.00");
    // The arrived 75.00 stands in the field that has the focus. It must be selected, so that 9 and
    // 0 make 90.
    await press(page, "9 0");
    await answer();
    expect(at.pane.totals.shipping).toBe("$90.00");
  });

  test("takes no digit of a charge that is typed as it arrives", async () => {
    const { at, page, answer } = await openCalculator();
    await page.getByLabel("Shipping charge").click();
    await answer();
    await at.atRest();
    // The charge is ready in the application but not yet in the page when the 1 is typed. If its
    // arrival replaced or selected the text, the 1 would be lost and the total would come to 25.
    await press(page, "1");
    await answer(0);
    await press(page, "2 5");
    await answer();
    expect(at.pane.totals.shipping).toBe("$125.00");
  });
});

test("the charges' controls change the quote as they say", async () => {
  const at = await kitchen();
  const { page, answer } = await openComposer(pages, at);
  const steps = [
    () => page.getByLabel("Pre-tax discount").selectOption("Percentage"),
    () => page.getByLabel("Discount percentage").fill("10"),
    () => page.getByLabel("Zoho tax rate").selectOption("Ohio Sales Tax (7.5%)"),
    () => page.getByLabel("Books location").selectOption("Foundry Road warehouse"),
  ];
  // Each step is a function and starts after the answer to the one before. The percentage field,
  // for instance, depends on the kind of discount that is chosen first.
  for (const step of steps) await step().then(() => answer());
  // The total agrees with 1,045.00 less 10%, which is 940.50, plus 7.5% tax of 70.54. Without tax
  // and with the trade prices it falls to 846.45 below.
  expect(at.pane).toMatchObject({ totals: { total: "$1,011.04" }, locationName: "Foundry Road warehouse" });
  await page.getByRole("radio", { name: "Tax exempt" }).click();
  await answer();
  await page.getByLabel("Zoho exemption").selectOption({ index: 1 });
  await page.getByLabel("Books price list").selectOption("Trade");
  await answer();
  await at.atRest();
  expect(at.pane).toMatchObject({ totals: { taxLabel: "Tax exempt (NONPROFIT)", total: "$846.45" } });
});

test("no treatment of the tax looks chosen while the quote's own is gone from Books", async () => {
  const { page, push } = await pages.open("panel", await QUOTES.taxGone());
  const chosen = page.getByRole("radiogroup", { name: "Tax treatment" }).getByRole("radio", { checked: true });
  expect(await chosen.count()).toBe(0);
  // The same locator must find the chosen treatment once the tax exists, which proves that the
  // count of 0 above wasn't due to a wrong name.
  await push(await QUOTES.ready());
  expect(await chosen.allTextContents()).toEqual(["Tax rate"]);
});

test("the picture's details are typed one after the other, also while prices load, and nothing moves", async () => {
  const at = await kitchen();
  const { page, answer, asked } = await openComposer(pages, at);
  await page.getByRole("radio", { name: "Picture only" }).click();
  await answer();
  await page.getByLabel("Picture tax name").fill("County");
  await press(page, "Tab 1 0");
  await answer();
  // The prices stay on hold during all of the typing, so each field is filled while the quote is
  // still loading.
  const release = at.service.hold(PRICE_LIST_RATES);
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  // The last field is brought into view before the positions are taken. Otherwise the Tabs would
  // scroll the sheet and look like a shift of the layout.
  await page.getByLabel("Assembly fee").scrollIntoViewIfNeeded();
  await page.getByLabel("Name on quote picture").focus();
  const places = () => Promise.all([".picture-details", ".quote-actions"].map(box => page.locator(box).boundingBox()));
  const before = await places();
  for (const text of ["Liv", "555", "A-7", "Bath", "150"]) {
    await page.keyboard.type(text);
    await answer();
    expect(await places()).toEqual(before);
    // After the fee the focus stays where it is, so that the single Tab at the end leads to the
    // button that makes the picture.
    if (text !== "150") await press(page, "Tab");
  }
  release();
  await at.atRest();
  await answer();
  expect(at.quote.state.sheet).toEqual({
    prospectName: "Liv",
    phone: "555",
    number: "A-7",
    project: "Bath",
    assemblyFeeText: "150",
    customTax: { name: "County", percentageText: "10" },
  });
  await press(page, "Tab Enter");
  expect((await asked()).at(-1)).toBe("makeQuotePicture");
});

// Leaving the address begins a calculation by itself. A click on Calculate also leaves it, yet
// must ask once and not twice; a click on "By the mile" closes the calculator and must start none.
test.each([
  { button: "Calculate", asks: "calculateShipping" },
  { button: "By the mile", asks: "closeShipping" },
])("a click on $button asks once for the address that was just typed", async ({ button, asks }) => {
  const { page, asked } = await openComposer(pages, await kitchen());
  await page.getByRole("button", { name: "By the mile" }).click();
  await page.getByLabel("Delivery address").fill("500 Oak Lane");
  await page.getByRole("button", { name: button }).click();
  expect(await asked()).toEqual(["prepareShipping", "setShippingDestination", asks]);
});

test("a notice or a blocker that comes or goes moves nothing, also at the sheet's end", async () => {
  const [silent, unconfirmed, blocked] = await Promise.all([QUOTES.creating(), QUOTES.unconfirmed(), QUOTES.pricing()]);
  const { page, push } = await pages.open("panel", unconfirmed, { viewport: SMALLEST });
  const places = () =>
    page
      .locator(".quote-total strong, .quote-create button, .quote-actions")
      .evaluateAll(all => all.map(each => each.getBoundingClientRect().top));
  // At its end the sheet is most sensitive: if its content gets shorter, the browser has to reduce
  // the scroll position, and everything in view moves.
  await page.locator(".quote-sheet").evaluate(sheet => sheet.scrollTo(0, sheet.scrollHeight));
  const before = await places();
  // The page starts with the unconfirmed quote, so going over the silent and the blocked one and
  // back lets the notice and the blocker both come and go.
  for (const state of [silent, blocked, unconfirmed]) {
    await push(state);
    expect(await places()).toEqual(before);
  }
});

test.each([NORMAL, SMALLEST])("stock that arrives, runs short or grows old moves no line at $width", async viewport => {
  const [short, stale] = [await QUOTES.short(), await QUOTES.stale()];
  // Fails at once if the state has no quote, and spares the code below the null.
  const quote = short.quote ?? expect.unreachable();
  const lines = quote.lines.map(line => ({ ...line, stock: { ...line.stock, level: "none" as const, label: null } }));
  // The same quote with all its stock removed, so that the step to the next state differs by the
  // arrival of the stock and the fields' places can be compared.
  const bare = { ...short, quote: { ...quote, lines, stockHeader: null, stockBanner: null } };
  const { page, push, intents } = await pages.open("panel", bare, { viewport });
  const places = () =>
    page.locator(".quote-line input").evaluateAll(all => all.map(each => each.getBoundingClientRect().toJSON()));
  const before = await places();
  for (const state of [short, stale]) {
    await push(state);
    expect(await places()).toEqual(before);
  }
  // The time after "as of" varies, so just the part up to it is compared.
  expect(await page.locator(".stock-badge").allTextContents()).toEqual(
    ["8 available", "Only 3 available", "Out of stock"].map(label => expect.stringContaining(`${label} · as of `)),
  );
  await page.getByRole("button", { name: "Refresh", exact: true }).click();
  expect(await intents()).toEqual([["refreshQuoteStock"]]);
});

test("three lines are in sight in the smallest window, also under the demo's banner", async () => {
  const state = composing(({ catalog, quote }) => catalog.current.items.slice(0, 4).map(item => quote.lines.add(item)));
  const { page } = await pages.open("panel", state, { viewport: SMALLEST });
  expect(await isInSight(page.locator(".quote-line-name").nth(2))).toBe(true);
});

test.each(WINDOWS)("with $what the warning of another currency is whole", async ({ viewport, colorScheme, worn }) => {
  const state = { ...(await QUOTES.largeTotal()), ...worn };
  const { page } = await pages.open("panel", state, { viewport, colorScheme });
  const warning = page.getByText("must use the same currency");
  // Clipped text makes the content taller than its box. The two heights are rounded to whole
  // pixels, so a difference of one is let through.
  expect(await warning.evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight)).toBeLessThan(2);
});

test.each([
  { what: "follows the keyboard", pointer: { x: 0, y: 0 }, follows: true },
  { what: "stays under a pointer", pointer: { x: 600, y: 200 }, follows: false },
])("a notice that would cover the control in use: the pane $what", async ({ pointer, follows }) => {
  const ready = await QUOTES.ready();
  const { page, push } = await pages.open("panel", ready, { viewport: SMALLEST });
  const location = page.getByRole("combobox", { name: "Books location" });
  await page.getByRole("combobox", { name: "Books price list" }).focus();
  // The location gets its focus by a Tab from the field before it, as someone at the keyboard
  // would reach it, and starts out in sight.
  await page.keyboard.press("Tab");
  expect(await isInSight(location)).toBe(true);
  await page.mouse.move(pointer.x, pointer.y);
  const before = await location.boundingBox();
  // The focus request of the first state is kept, so that the push brings the notice without
  // looking like a new wish to move the focus.
  await push({ ...(await QUOTES.unconfirmed()), focusRequest: ready.focusRequest });
  await page.locator(".quote-notice.warning").waitFor();
  // Following may take a moment and is polled. Under a pointer the control must not move at all,
  // even if the notice covers it.
  if (follows) await expect.poll(() => isInSight(location)).toBe(true);
  else expect(await location.boundingBox()).toEqual(before);
});

test.each(WINDOWS)(
  "with $what each state shows its total, Create and a line whole, also under a notice, and is accessible",
  async options => {
    const { viewport, colorScheme, worn } = options;
    // The `long` entry is split off, and the loop goes over the remaining states.
    const { long, ...short } = QUOTES;
    const { page, push } = await pages.open(
      "panel",
      { ...composing(), ...worn },
      { viewport, colorScheme, reducedMotion: "reduce" },
    );
    const { leftWork: notices } = await QUOTES.left();
    // All states are shown twice, first without notices of left work and then with them, in one
    // page that gets each state pushed.
    for (const leftWork of [[], notices]) {
      for (const [name, state] of await statesOf(short)) {
        await push({ ...state, ...worn, leftWork });
        if (leftWork.length > 0) await page.locator(".left-work").waitFor();
        const overflow = await page.locator(".quote-pane").evaluate(pane => pane.scrollHeight - pane.clientHeight);
        // The name of this design is longer than its field, which scrolls.
        const scrolled = name === "designNotes" ? [expect.stringMatching(/^<input .*"Project on quote picture"/)] : [];
        expect([overflow, await spilling(page)], name).toEqual([0, scrolled]);
        const [line] = await page.locator(".quote-line").all();
        // A state without lines has no first line to look at and passes.
        expect(!line || (await isInSight(line)), `${name}'s first line`).toBe(true);
        // The accessibility check is left out for large text and for the round with notices; size
        // and sight have been checked by then in any case.
        if (worn === LARGE_TEXT || leftWork.length > 0) continue;
        expect(await barriers(page), name).toEqual([]);
      }
    }
  },
);
