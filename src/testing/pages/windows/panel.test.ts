/*
 * Drives the main panel: its search field, tabs, footer and layout. The page and the main process
 * each hold a copy of the search text, so many tests type on one side and push a state from the
 * other, then check which text wins and what is selected. Intents show what the page asks for, and
 * messages show the same together with its reports on the focus. The layout tests measure boxes at
 * given sizes, since a line that wraps or spills over changes no text. Groups that look at one
 * size or scheme take their page from sharedPage.
 */
import { describe, expect, test } from "vitest";
import { NO_FOCUS } from "../../../main/bridge/dispatch";
import { LARGE_TEXT, SMALLEST } from "../../shot";
import {
  composing,
  crowdedPanel,
  itemsShowing,
  longItem,
  longToast,
  noItems,
  panelShowing,
  undoOffered,
} from "../../states/panelStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import type { OpenPage } from "../pages";
import { sharedPage } from "../pagesForTests";

const pages = onePageForTests();

const search = ({ page }: OpenPage) => page.getByRole("combobox", { name: "Search items" });

/**
 * The text selected in the focused field counts here too, which is how the tests see that typing
 * would replace it.
 */
const selectedText = ({ page }: OpenPage) => page.evaluate(() => getSelection()?.toString());

describe("the page", () => {
  // Each object inherits a toString, so a plain lookup of a title by the window's kind would find
  // a function there. Such a kind has to get the usual title.
  test.each([
    { kind: "panel", title: "Quorvel Tessan" },
    { kind: "toString", title: "Quorvel Tessan" },
  ])("of the window kind $kind is titled before it has a state", async ({ kind, title }) => {
    const { page, messages } = await pages.open("panel", undefined, { kind });
    // The page says that it is ready although no state has come, and leaves #app empty until one
    // does.
    await expect.poll(messages).toContainEqual({ kind: "ready" });
    expect(await page.title()).toBe(title);
    expect(await page.locator("#app").innerHTML()).toBe("");
  });

  test("draws nothing for a window it doesn't know", async () => {
    const { page, push } = await pages.open("panel", panelShowing());
    // The panel was drawn before this, so an unknown window has to clear the page and not just
    // leave it as it was.
    await push({ window: "elsewhere" });
    expect(await page.locator("#app").innerHTML()).toBe("");
  });
});

describe("the search field", () => {
  test("keeps what is typed while the answers come late", async () => {
    const panel = await pages.open("panel", panelShowing());
    await search(panel).pressSequentially("abc");
    // Each of these texts was sent by the page itself, so they are old answers and must not undo
    // later letters. "ab" comes twice, as a push for another reason may repeat a text.
    for (const query of ["a", "ab", "ab", "abc"]) {
      await panel.push(panelShowing({ query }));
      expect(await search(panel).inputValue()).toBe("abc");
    }
    expect(await panel.intents()).toEqual([
      ["setQuery", "a"],
      ["setQuery", "ab"],
      ["setQuery", "abc"],
    ]);
  });

  test("gives way to a text that the main process changed", async () => {
    const panel = await pages.open("panel", panelShowing());
    await search(panel).pressSequentially("abc");
    // "a" is an answer to what was typed and changes nothing. "ABC" was never sent, so it is the
    // main process's own text and replaces the field's. After that "ab" is taken as well, although
    // it was sent once, because no answer is awaited any more.
    for (const query of ["a", "ABC", "ab"]) await panel.push(panelShowing({ query }));
    expect(await search(panel).inputValue()).toBe("ab");
  });

  test("reports that it has text before it sends the text", async () => {
    const panel = await pages.open("panel", panelShowing());
    await search(panel).press("a");
    // The order of the last two messages is the point: when the intent arrives, the main process
    // must already know that the field isn't empty.
    expect((await panel.messages()).slice(-2)).toEqual([
      {
        kind: "field",
        report: { ...NO_FOCUS, editing: true, textEmpty: false, search: true },
      },
      { kind: "intent", name: "setQuery", args: ["a"] },
    ]);
  });

  test("is selected when a request brings the focus, together with a new text", async () => {
    const panel = await pages.open("panel", panelShowing({ query: "white" }));
    expect(await selectedText(panel)).toBe("white");
    await panel.page.getByRole("button", { name: "Close search" }).click();
    // Text and focus come in one push, so the new text has to be in the field before it is
    // selected. The other way round, the selection would be lost or cover the old text.
    await panel.push(panelShowing({ query: "grey", focusRequest: 1 }));
    expect(await selectedText(panel)).toBe("grey");
  });

  test("is typed over after a return, however late the request comes", async () => {
    const panel = await pages.open("panel", panelShowing({ query: "white" }));
    // Removes the selection, so that the return to the field has to make it again.
    await search(panel).press("ArrowRight");
    await search(panel).blur();
    await search(panel).focus();
    await panel.page.keyboard.type("gr");
    // The late request still carries the old text. It must neither bring "white" back nor select
    // "gr", or the next letters would give "whiteey" or "ey" in place of "grey".
    await panel.push(panelShowing({ query: "white", focusRequest: 1 }));
    await panel.page.keyboard.type("ey");
    expect(await search(panel).inputValue()).toBe("grey");
  });

  test("is typed over after a first click, and a second one is for a letter of it", async () => {
    const panel = await pages.open("panel", itemsShowing("B30_WSx", { panel: { query: "white" } }));
    const typed = async (text: string) => {
      await panel.page.keyboard.type(text);
      return search(panel).inputValue();
    };
    await search(panel).click();
    await panel.page.locator(".result").first().click(); // Nothing was typed, so the next click selects the whole text again.
    await search(panel).click();
    expect(await typed("grey")).toBe("grey");
    // Leaving the field makes the next click a first one again, so "navy" replaces "grey".
    await search(panel).blur();
    await search(panel).click();
    expect(await typed("navy")).toBe("navy");
    await panel.page.locator(".result").first().click();
    // The second click has to leave a caret and no selection. At 200 px it lies to the right of
    // the short text, so the s goes to its end.
    for (const _ of [1, 2]) await search(panel).click({ position: { x: 200, y: 10 } });
    expect(await typed("s")).toBe("navys");
  });

  test("is typed on by who was quicker than the request, also when that comes back with the letters", async () => {
    const panel = await pages.open("panel", panelShowing());
    await panel.page.keyboard.type("b");
    // A request would normally select the text, and "30" would then replace the b. With typesOn
    // the letter stays, and typing goes on after it.
    await panel.push(panelShowing({ query: "b", focusRequest: 1, typesOn: true }));
    await panel.page.keyboard.type("30");
    expect(await search(panel).inputValue()).toBe("b30");
  });

  test("is still typed in after a click on an empty place", async () => {
    const panel = await pages.open("panel", panelShowing());
    for (const place of [".welcome h2", ".panel-footer"]) await panel.page.click(place);
    // A point at the row's left edge, beside the tabs, so that no button is hit.
    await panel.page.click(".mode-row", { position: { x: 4, y: 16 } });
    await panel.page.keyboard.press("b");
    expect(await panel.intents()).toEqual([["setQuery", "b"]]);
  });

  test("is selected by a request also where it has the focus already, and reports the focus again", async () => {
    const panel = await pages.open("panel", panelShowing({ query: "white" }));
    await search(panel).press("ArrowLeft");
    // Counted after the arrow key, so that what follows is due to the push alone. The list must
    // then hold exactly one message, even though the focus didn't move.
    const before = (await panel.messages()).length;
    await panel.push(panelShowing({ query: "white", focusRequest: 1 }));
    expect((await panel.messages()).slice(before)).toMatchObject([{ kind: "field", report: { search: true } }]);
    expect(await selectedText(panel)).toBe("white");
  });

  test("is a new one in another mode, without the old one's undo", async () => {
    const panel = await pages.open("panel", panelShowing());
    await search(panel).pressSequentially("abc");
    await panel.push({ ...panelShowing({ query: "smith" }), searchMode: "customers" });
    expect(await selectedText(panel)).toBe("smith");
    // If the same input element were kept, its undo could bring back text that was typed for
    // items.
    await panel.page.keyboard.press("Control+z");
    expect(await search(panel).inputValue()).toBe("smith");
  });
});

test("tabs and the header's buttons send what they stand for", async () => {
  const panel = await pages.open("panel", panelShowing());
  await panel.page.getByRole("tab", { name: "Items" }).click();
  for (const name of ["Open help", "Close search"]) await panel.page.getByRole("button", { name }).click();
  expect(await panel.intents()).toEqual([["switchMode", "items"], ["showHelp"], ["hideSearch"]]);
});

test("a toast takes the place of the key hints and leaves the text at the right", async () => {
  const footer = crowdedPanel.footer;
  const panel = await pages.open("panel", crowdedPanel);
  await panel.push({ ...crowdedPanel, footer: { ...footer, toast: "SKU copied" } });
  // The toast stands where the hints were, and the total follows it at the end of the line.
  expect(await panel.page.locator("footer").innerText()).toMatch(/^SKU copied\s+Estimated total · \$12,345.00$/);
  await panel.push(crowdedPanel);
  expect(await panel.page.locator("footer").innerText()).not.toContain("SKU copied");
});

test("the Quote button and the undo strip send what they stand for, and then one types on", async () => {
  const { page, intents, lastReport } = await pages.open("panel", undoOffered);
  // Exact titles are needed, since a title is otherwise matched by any part of it, whatever the
  // case.
  for (const title of ["Show quote total · Ctrl+0", "Undo · Ctrl+Z", "Redo Cleared the quote · Ctrl+Y"]) {
    await page.getByTitle(title, { exact: true }).click();
    // Waits for the focus to be back in the search field before the next button is clicked, so
    // each button is checked by itself.
    await expect.poll(lastReport).toMatchObject({ search: true });
  }
  expect(await intents()).toEqual([["toggleQuoteComposer"], ["undoQuote"], ["redoQuote"]]);
});

test("the least useful hints go when there is less room or more to say, and come back", async () => {
  const { page, push } = await pages.open("panel", composing());
  const shown = () => page.locator(".footer-hints kbd:visible").allInnerTexts();
  // In the order in which they stand in the footer. Hints go by their use and not by their place:
  // the first one here is among those missing when the room gets small.
  const all = ["↑↓", "Alt+Enter", "Alt+Shift+Enter", "Ctrl+Shift+C", "Ctrl+Alt+P", "Ctrl+Enter"];
  await page.setViewportSize({ width: 720, height: 460 });
  await expect.poll(shown).toEqual(["Alt+Enter", "Ctrl+Shift+C", "Ctrl+Enter"]);
  // At the same width, larger text leaves room for two hints instead of three.
  await push({ ...composing(), ...LARGE_TEXT });
  await expect.poll(shown).toEqual(["Alt+Enter", "Ctrl+Enter"]);
  // The text is still large here, so the hints come back for the width alone.
  await page.setViewportSize({ width: 1400, height: 700 });
  await expect.poll(shown).toEqual(all);
});

test("a quote's count takes room from the tabs' titles, and pushes no tab down", async () => {
  const { page, push } = await pages.open("panel", crowdedPanel, { viewport: { width: 930, height: 590 } });
  const { quoteButton } = crowdedPanel;
  await push({ ...crowdedPanel, quoteButton: quoteButton && { ...quoteButton, count: "12,000" } });
  // A tab that was pushed into a second line would have another top, and the set would hold two
  // values.
  const tops = await page.getByRole("tab").evaluateAll(all => all.map(one => one.getBoundingClientRect().y));
  expect(new Set(tops).size).toBe(1);
});

test("the largest text pushes no tab down in the smallest panel", async () => {
  const { page } = await pages.open("panel", { ...crowdedPanel, ...LARGE_TEXT }, { viewport: SMALLEST });
  const tops = await page.getByRole("tab").evaluateAll(all => all.map(one => one.getBoundingClientRect().y));
  expect(new Set(tops).size).toBe(1);
});

test("a long toast or a long step leaves the total and the buttons whole", async () => {
  const { page, push } = await pages.open("panel", longToast, { viewport: SMALLEST });
  const total = await page.locator(".footer-total").boundingBox();
  // The total ends 16 px before the window's edge, to within half a pixel. If there were no total,
  // this would be null and fail.
  expect(total && total.x + total.width).toBeCloseTo(SMALLEST.width - 16, 0);
  await push(undoOffered);
  const redo = await page.getByRole("button", { name: "Redo" }).boundingBox();
  // The total keeps its exact place and size beside the long step.
  expect(await page.locator(".footer-total").boundingBox()).toEqual(total);
  // Rounded up, as the two boxes may meet within one pixel.
  expect(redo && redo.x + redo.width).toBeLessThanOrEqual(Math.ceil(total?.x ?? 0));
});

// cut holds the class names of the elements whose text may be cut off at that size: none in the
// larger window, the brand in the smaller one.
describe.each([
  { viewport: { width: 940, height: 590 }, cut: [] },
  { viewport: { width: 720, height: 460 }, cut: ["brand"] },
])("at $viewport.width × $viewport.height", ({ viewport, cut }) => {
  const panel = sharedPage("panel", crowdedPanel, { viewport });

  test("the ten tabs stand in one line with the button of a large quote", async () => {
    const { page } = await panel();
    const tops = await page
      .locator(".mode-row button")
      .evaluateAll(all => all.map(one => one.getBoundingClientRect().y));
    // Ten tabs and the quote button make eleven. The count guards against a selector that finds
    // too few, for which one line would prove nothing.
    expect([tops.length, new Set(tops).size]).toEqual([11, 1]);
  });

  test("nothing spills over, and only long names are cut", async () => {
    const { page } = await panel();
    // An element without a width is hidden or inline and can't be measured this way. One that
    // hides what is too long gives its class name, to be compared with cut. Any other gives its
    // whole markup, which is never in cut, so the test fails and shows the culprit. With a height
    // of 18 px, content of 23 px passes and 24 px doesn't.
    const tooSmall = await page.evaluate(() =>
      [...document.querySelectorAll<HTMLElement>("#app, #app :not(svg *)")]
        .filter(({ clientWidth }) => clientWidth > 0)
        // Allows 5 px, because letters like g extend below a tight line.
        .filter(box => box.scrollWidth > box.clientWidth || box.scrollHeight > box.clientHeight + 5)
        .map(box => (getComputedStyle(box).overflow === "hidden" ? box.className : `${box.outerHTML} spills over`)),
    );
    expect(tooSmall).toEqual(cut);
  });
});

describe.each(["light", "dark"] as const)("in the %s scheme", colorScheme => {
  const panel = sharedPage("panel", panelShowing(), { colorScheme });

  // The states are pushed into the group's one page, so each replaces whatever the test before it
  // left there.
  test.each([
    { what: "panel", state: crowdedPanel },
    { what: "undo strip", state: { ...crowdedPanel, footer: undoOffered.footer } },
    { what: "list of items", state: longItem },
    { what: "empty list", state: noItems },
  ])("the $what is accessible", async ({ state }) => {
    const { page, push } = await panel();
    await push(state);
    expect(await barriers(page)).toEqual([]);
  });

  test("the gallery is accessible", async () => {
    const { page } = await pages.open("gallery", null, { colorScheme });
    expect(await barriers(page)).toEqual([]);
  });
});

test("with reduced motion only the spinners move", async () => {
  const { page } = await pages.open("gallery", null, { reducedMotion: "reduce" });
  // The click gives the page a reason to animate something, which has to stay still.
  await page.getByRole("button", { name: "Pin" }).click();
  // Lists animations and transitions that are running now. The sets must be equal, so the test
  // also fails if the spinners stop.
  const moving = await page.evaluate(() =>
    document.getAnimations().map(({ effect }) => (effect as KeyframeEffect).target?.className),
  );
  expect(new Set(moving)).toEqual(new Set(["spinner", "spinner mini"]));
});
