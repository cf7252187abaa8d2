import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { type OpenPage, type Pages, startPages } from "./pages";
import { crowdedPanel, panelShowing } from "./panelStates";

let pages: Pages;

beforeAll(async () => {
  pages = await startPages();
});
afterAll(() => pages.close());

const search = ({ page }: OpenPage) => page.getByRole("textbox", { name: "Search items" });

const selectedText = ({ page }: OpenPage) => page.evaluate(() => getSelection()?.toString());

describe("the page", () => {
  test.each([
    { kind: "panel", title: "Quorvel Tessan" },
    { kind: "toString", title: "Quorvel Tessan" },
  ])("of the window kind $kind is titled before it has a state", async ({ kind, title }) => {
    const { page } = await pages.open("panel", undefined, { kind });
    expect(await page.title()).toBe(title);
    expect(await page.locator("#app").innerHTML()).toBe("");
  });

  test("draws nothing for a window it doesn't know", async () => {
    const { page } = await pages.open("panel", { window: "elsewhere" });
    expect(await page.locator("#app").innerHTML()).toBe("");
  });
});

describe("the search field", () => {
  test("keeps what is typed while the answers come late", async () => {
    const panel = await pages.open("panel", panelShowing());
    await search(panel).pressSequentially("abc");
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
    for (const query of ["a", "ABC", "ab"]) await panel.push(panelShowing({ query }));
    expect(await search(panel).inputValue()).toBe("ab");
  });

  test("reports that it has text before it sends the text", async () => {
    const panel = await pages.open("panel", panelShowing());
    await search(panel).press("a");
    expect((await panel.messages()).slice(-2)).toEqual([
      { kind: "field", report: { editing: true, textEmpty: false, modal: false, control: false, search: true } },
      { kind: "intent", name: "setQuery", args: ["a"] },
    ]);
  });

  test("is selected when a request brings the focus, together with a new text", async () => {
    const panel = await pages.open("panel", panelShowing({ query: "white" }));
    expect(await selectedText(panel)).toBe("white");
    await panel.page.getByRole("tab", { name: "Items" }).click();
    await panel.push(panelShowing({ query: "grey", focusRequest: 1 }));
    expect(await selectedText(panel)).toBe("grey");
  });

  test("keeps its caret when it has the focus already, and reports the focus again", async () => {
    const panel = await pages.open("panel", panelShowing({ query: "white" }));
    await search(panel).press("ArrowLeft");
    const before = (await panel.messages()).length;
    await panel.push(panelShowing({ query: "white", focusRequest: 1 }));
    expect((await panel.messages()).slice(before)).toMatchObject([{ kind: "field", report: { search: true } }]);
    await search(panel).press("x");
    expect(await search(panel).inputValue()).toBe("xwhite");
  });

  test("is a new one in another mode, without the old one's undo", async () => {
    const panel = await pages.open("panel", panelShowing());
    await search(panel).pressSequentially("abc");
    await panel.push({ ...panelShowing({ query: "smith" }), searchMode: "customers" });
    expect(await selectedText(panel)).toBe("smith");
    await panel.page.keyboard.press("Control+z");
    expect(await search(panel).inputValue()).toBe("smith");
  });
});

test("tabs and the close button send what they stand for", async () => {
  const panel = await pages.open("panel", panelShowing());
  await panel.page.getByRole("tab", { name: "Items" }).click();
  await panel.page.getByRole("button", { name: "Close search" }).click();
  expect(await panel.intents()).toEqual([["switchMode", "items"], ["hideSearch"]]);
});

test("a toast takes the place of the key hints and leaves the text at the right", async () => {
  const footer = crowdedPanel.footer;
  const panel = await pages.open("panel", crowdedPanel);
  await panel.push({ ...crowdedPanel, footer: { ...footer, toast: "SKU copied" } });
  expect(await panel.page.getByRole("contentinfo").innerText()).toMatch(/^SKU copied\s+Estimated total · \$12,345.00$/);
  await panel.push(crowdedPanel);
  expect(await panel.page.getByRole("contentinfo").innerText()).not.toContain("SKU copied");
});

describe.each([
  { width: 940, height: 590 },
  { width: 720, height: 460 },
])("at $width × $height", viewport => {
  test("nothing overlaps or leaves the window, however much there is to show", async () => {
    const { page } = await pages.open("panel", crowdedPanel, { viewport });
    const faults = await page.evaluate(() => {
      const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
      const boxes: { text: string; box: DOMRect }[] = [];
      while (texts.nextNode()) {
        const { textContent, parentElement } = texts.currentNode;
        const range = document.createRange();
        range.selectNodeContents(texts.currentNode);
        let box = range.getBoundingClientRect();
        for (let outer = parentElement; outer; outer = outer.parentElement) {
          if (getComputedStyle(outer).overflow === "visible") continue;
          const frame = outer.getBoundingClientRect();
          const [left, top] = [Math.max(box.left, frame.left), Math.max(box.top, frame.top)];
          const [right, bottom] = [Math.min(box.right, frame.right), Math.min(box.bottom, frame.bottom)];
          box = new DOMRect(left, top, Math.max(0, right - left), Math.max(0, bottom - top));
        }
        if (box.width && box.height) boxes.push({ text: textContent ?? "", box });
      }
      const overlap = (a: DOMRect, b: DOMRect) =>
        Math.min(a.right, b.right) - Math.max(a.left, b.left) > 1 && Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top) > 1;
      return boxes.flatMap(({ text, box }, index) => [
        ...boxes.slice(index + 1).flatMap(other => (overlap(box, other.box) ? [[text, other.text]] : [])),
      ]);
    });
    expect(faults).toEqual([]);
  });
});
