/*
 * Drives a gallery of controls in a browser and checks how they look, what they send and what they
 * report about the focus. A test acts on `page` with mouse and keys, plays the app's part with
 * `gallery.push`, and reads the outcome from `gallery.intents()` and `gallery.lastReport()`.
 * Intents add up in the course of a test, so the order of the steps matters wherever they are
 * counted or compared. `beforeEach` fills the shared `gallery` and `page` anew, which is why
 * helpers such as `rate` and `focused` are functions that read them only when called.
 */
import type { Page } from "playwright-core";
import { beforeEach, describe, expect, test } from "vitest";
import { NO_FOCUS } from "../../../main/bridge/dispatch";
import { showLooks } from "../looks";
import { onePageForTests } from "../onePage";
import type { OpenPage } from "../pages";

const pages = onePageForTests();
let gallery: OpenPage;
let page: Page;

beforeEach(async () => {
  gallery = await pages.open("gallery");
  page = gallery.page;
});

// The empty object sets no attribute, so the first round tests the looks that apply without any
// option.
test.each([
  {},
  { buttons: "flat", checks: "circle", fields: "outlined", borderStyle: "dashed" },
  { buttons: "outline", checks: "switch", fields: "underline", borderStyle: "dashed" },
])("the looks of a control can be told apart, and none moves what is in it: %o", async options => {
  // Each option becomes a data attribute of the root element, for example `borderStyle` becomes
  // `data-border-style`, where style sheets can select it.
  await page.evaluate(options => Object.assign(document.documentElement.dataset, options), options);
  await showLooks(page);
  const { alike, moving } = await page.evaluate(() => {
    // The values that can tell two states apart. The border's color counts only if the border has
    // a width, because an invisible border can have a color too and would feign a difference.
    const look = (element: Element) => {
      const { color, backgroundColor, backgroundImage, boxShadow, outlineStyle, opacity, filter, ...border } =
        getComputedStyle(element);
      const line = border.borderBottomWidth !== "0px" && border.borderBottomColor;
      return [color, backgroundColor, backgroundImage, line, boxShadow, outlineStyle, opacity, filter];
    };
    // `clientLeft` and `clientTop` are the widths of the borders, and the other two are the size
    // inside them. A state that thickens a border or changes the inner size therefore gives a
    // different list.
    const place = ({ clientLeft, clientTop, clientWidth, clientHeight }: Element) => [
      clientLeft,
      clientTop,
      clientWidth,
      clientHeight,
    ];
    const controls = [...document.querySelectorAll<HTMLElement>("[data-control]")].map(({ dataset, children }) => {
      // The first child is skipped, and each other child is one cell. Its descendants are
      // compared, not the cell itself.
      const cells = [...children].slice(1).map(cell => [...cell.querySelectorAll("*")]);
      // Joins the values of all elements in a cell to one string and counts the distinct strings.
      // Five cells of which two look the same give 4, which is below the limit for `alike`; cells
      // with equal boxes give 1, which is what `moving` allows.
      const different = (tell: (element: Element) => unknown[]) =>
        new Set(cells.map(elements => elements.flatMap(tell).join())).size;
      return { name: dataset.control, looks: different(look), places: different(place) };
    });
    return {
      alike: controls.filter(({ looks }) => looks < 5).map(({ name }) => name),
      moving: controls.filter(({ places }) => places > 1).map(({ name }) => name),
    };
  });
  // A pressed text field looks focused, because it has the focus already.
  expect(alike).toEqual(["Text field"]);
  expect(moving).toEqual([]);
});

test.each([0.85, 1, 1.4])("the bar of what is chosen stays clear of its word, at a text size of %s", async size => {
  await page.evaluate(size => document.documentElement.style.setProperty("--text-scale", `${size}`), size);
  const chosen = page.locator("[role=tab][aria-selected=true], [role=radio][aria-checked=true]");
  const gaps = await chosen.evaluateAll(controls =>
    controls.map(control => {
      // A range around the contents measures the word itself, while the control's own box would
      // include its padding.
      const word = document.createRange();
      word.selectNodeContents(control);
      // The bar is the `::before` of the control, which has no box to ask for, so its upper edge
      // is computed from the style. With the control's bottom at 100, `bottom` 2px and `height`
      // 3px it lies at 95, and a word that ends at 92 leaves a gap of 3.
      const { bottom, height } = getComputedStyle(control, "::before");
      const bar = control.getBoundingClientRect().bottom - Number.parseFloat(bottom) - Number.parseFloat(height);
      return bar - word.getBoundingClientRect().bottom;
    }),
  );
  expect(Math.min(...gaps)).toBeGreaterThan(1);
});

test("a button at rest posts its click, one that is not available doesn't", async () => {
  const buttons = page.getByRole("button", { name: "Copy SKU" });
  // `force` skips Playwright's wait for an enabled button, which would end in a timeout here. This
  // click comes first, while the list of intents is still empty, so that the one intent after
  // Enter can only be from the other button.
  await buttons.last().click({ force: true });
  expect(await gallery.intents()).toEqual([]);
  await buttons.first().press("Enter");
  expect(await gallery.intents()).toHaveLength(1);
});

test("choices answer to a click on the chosen one and to the arrow keys", async () => {
  const chosen = page.getByRole("radio", { name: "Letter" }).first();
  // This radio is the chosen one already, and the click still sends "letter". The arrow key then
  // goes on to "a4" from there.
  await chosen.click();
  await chosen.press("ArrowRight");
  await page.getByRole("checkbox", { name: "In stock" }).first().press("Space");
  await page.getByRole("combobox", { name: "Paper" }).first().selectOption("A4");
  expect(await gallery.intents()).toEqual([
    ["Segments", "letter"],
    ["Segments", "a4"],
    ["Ticked checkbox", false],
    ["Dropdown", "a4"],
  ]);
});

test("an arrow key goes on from the last choice, though it hasn't been answered yet", async () => {
  const paper = page.getByRole("combobox", { name: "Paper" }).first();
  // Nothing is pushed between the two keys, so the second one has to start from "a4", which was
  // only chosen and not confirmed. Starting from the confirmed "letter", ArrowUp would have
  // nowhere to go.
  for (const key of ["ArrowDown", "ArrowUp"]) await paper.press(key);
  expect(await gallery.intents()).toEqual([
    ["Dropdown", "a4"],
    ["Dropdown", "letter"],
  ]);
  await paper.press("ArrowDown");
  await paper.blur();
  expect(await paper.inputValue()).toBe("letter"); // Shows the old value again, because the choice was never applied.
});

describe("a figure", () => {
  const rate = () => page.getByLabel("Rate");
  // Keeps only the texts sent for the rate, so other intents can't disturb the comparison.
  const committed = async () => (await gallery.intents()).filter(([name]) => name === "rate").map(([, text]) => text);

  // Enter alone and leaving the field with Tab both send the text. Enter together with a modifier
  // key must not.
  test.each([
    { key: "Enter", sent: ["5"] },
    { key: "Tab", sent: ["5"] },
    { key: "Shift+Enter", sent: [] },
    { key: "Alt+Enter", sent: [] },
    { key: "Control+Enter", sent: [] },
  ])("typed and followed by $key sends $sent", async ({ key, sent }) => {
    await rate().fill("5");
    await rate().press(key);
    expect(await committed()).toEqual(sent);
  });

  test("keeps what is being typed while the value changes", async () => {
    await rate().fill("5");
    await gallery.push({ rate: "200.00" });
    expect(await rate().inputValue()).toBe("5");
  });

  test("sends nothing that wasn't typed, or was typed back", async () => {
    // The value changes while the field has the focus but nothing is typed, so leaving it must not
    // send the old or the new value. In the second half "7" is replaced by the value that was
    // pushed, which leaves nothing to send either.
    await rate().focus();
    await gallery.push({ rate: "200.00" });
    await rate().press("Tab");
    await rate().fill("7");
    await rate().fill("200.00");
    await rate().press("Tab");
    expect(await committed()).toEqual([]);
  });

  test("keeps a text until it is answered, and then shows the value that counts, also the one from before", async () => {
    await rate().fill("five");
    await rate().press("Enter");
    // An answer is given as the number of intents dealt with so far. One less than the number sent
    // means that the last text is still waiting, so "five" has to stay in the field.
    const sent = (await gallery.intents()).length;
    await gallery.push({ answered: sent - 1 });
    expect(await rate().inputValue()).toBe("five");
    await gallery.push({ answered: sent });
    // No new rate was pushed, so the field falls back to the value it had before the typing.
    expect(await rate().inputValue()).toBe("189.00");
  });

  test("typed back before the answer has come is sent too", async () => {
    // The second text equals the value the field started with, but "5" is on its way by then. If
    // the field compared only with the old value, it would send nothing and "5" would remain the
    // last word.
    for (const text of ["5", "189.00"]) {
      await rate().fill(text);
      await rate().press("Enter");
    }
    expect(await committed()).toEqual(["5", "189.00"]);
  });
});

test.each([["Lower"], ["Upper"]])("overlays lie in the page's order when %s opens first", async first => {
  const focused = () => page.evaluate(() => document.activeElement?.getAttribute("aria-label"));
  // Opens one overlay alone and then both, so either of them can be the one that is added later.
  // The focus must end in the upper one in both cases.
  await gallery.push({ overlays: [first] });
  await gallery.push({ overlays: ["Lower", "Upper"] });
  expect(await focused()).toBe("Upper field");
  // Playwright clicks only where the button really receives the pointer, so this also shows that
  // the lower overlay doesn't cover it.
  await page.getByRole("button", { name: "Upper button" }).click();
  await gallery.push({ overlays: ["Lower"] });
  expect(await focused()).toBe("Lower field");
  expect(await gallery.lastReport()).toMatchObject({ modal: true });
});

describe("a sheet", () => {
  // Names the focused element by its label, or by its text if it has no label.
  const focused = () =>
    page.evaluate(() => document.activeElement?.getAttribute("aria-label") ?? document.activeElement?.textContent);

  test("keeps Tab among the controls that can take it", async () => {
    await page.getByRole("button", { name: "Edit" }).click();
    await page.getByRole("dialog").focus();
    const stops = [];
    // Starting from the dialog itself, Shift+Tab goes to the last control. Tab then wraps around
    // to the first, goes on to the last and wraps again, and Shift+Tab wraps backwards.
    for (const key of ["Shift+Tab", "Tab", "Tab", "Tab", "Shift+Tab"]) {
      await page.keyboard.press(key);
      stops.push(await focused());
    }
    expect(stops).toEqual(["Last", "First", "Last", "First", "Last"]);
  });

  test("without controls swallows Tab", async () => {
    await page.getByRole("button", { name: "Wait" }).click();
    await page.getByRole("dialog").focus();
    await page.keyboard.press("Tab");
    await page.keyboard.press("Shift+Tab");
    expect(await focused()).toBe("Wait");
  });

  test("counts as open until the last one is closed", async () => {
    const modal = [];
    // The second click on a name closes the sheet that the first one opened. After the third click
    // "Wait" is still open, so only the fourth report may say that nothing is modal.
    for (const name of ["Edit", "Wait", "Edit", "Wait"]) {
      await page.getByRole("button", { name }).click();
      modal.push(await gallery.lastReport());
    }
    expect(modal).toMatchObject([{ modal: true }, { modal: true }, { modal: true }, { modal: false }]);
  });
});

test.each([
  { element: '<input type="number" value="3">', report: { editing: true, textEmpty: false, control: false } },
  { element: '<input type="password">', report: { editing: true, textEmpty: true, control: false } },
  { element: "<textarea>two</textarea>", report: { editing: true, textEmpty: false, control: false } },
  { element: '<input type="checkbox">', report: { editing: false, textEmpty: true, control: true } },
  { element: "<details><summary>More</summary></details>", report: { editing: false, textEmpty: true, control: true } },
  { element: '<p tabindex="0">Text</p>', report: { editing: false, textEmpty: true, control: false } },
])("the focus in $element is reported", async ({ element, report }) => {
  // Inserted at the very start of the body, so that the first Tab reaches it before the controls
  // of the gallery.
  await page.evaluate(html => document.body.insertAdjacentHTML("afterbegin", html), element);
  await page.keyboard.press("Tab");
  // Fields that a row doesn't name must have their values from `NO_FOCUS`, because the comparison
  // is exact.
  expect(await gallery.lastReport()).toEqual({ ...NO_FOCUS, ...report });
  await page.evaluate(() => (document.activeElement as HTMLElement).blur());
  // The report is polled, as `evaluate` returns as soon as `blur` was called and doesn't wait for
  // what follows from it.
  await expect.poll(gallery.lastReport).toMatchObject({ editing: false, textEmpty: true, control: false });
});
