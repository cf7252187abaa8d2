/*
 * Checks what happens to an open sheet, a typed search or a message box when something else asks
 * for the panel. The tests build a `Stage`, send it the messages that the page would send, then
 * act from outside through keys, the tray menu or a second start of the program. They judge the
 * outcome by the state that the panel reports to its page, so they have to read that state again
 * after each step.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import type { PanelIntents, PanelState } from "../../core/panel/panelView";
import { Stage } from "../../testing/computer/stage";
import { smallShop } from "../../testing/people/quoting";
import { MemoryService } from "../../testing/service/memoryService";
import { finishInTessan } from "../../testing/service/quote/plandrelPage";
import type { Fetch } from "../desktop/desktop";

/**
 * A message from the page: its name, followed by its arguments. `withSheet` sends them in order.
 */
type Wish = readonly [name: keyof PanelIntents, ...args: readonly unknown[]];

/**
 * Comes first for sheets that belong to the quote, since `scene` finds those only in the state of
 * an open composer.
 */
const ITEM_ON_QUOTE: readonly Wish[] = [["addSelectedToQuote"], ["toggleQuoteComposer"]];

/** Lists without unsaved work. They close when the user chooses something in the tray menu. */
const LISTS: Readonly<Record<string, readonly Wish[]>> = {
  "all checkouts": [["showCheckouts"]],
  Pickups: [["showPickups"]],
  "Shopify orders": [["showShopifyOrders"]],
  "Sales history": [["showSalesHistory"]],
};

/** Sheets that must be closed first, and how to open each in the demo. */
const SHEETS: Readonly<Record<string, readonly Wish[]>> = {
  "an item's editor": [["editSelected"]],
  "a customer's editor": [["switchMode", "customers"], ["editSelected"]],
  "an invoice's editor": [["switchMode", "invoices"], ["editSelected"]],
  "Toe kick & molding": [...ITEM_ON_QUOTE, ["openTrim"]],
  "Replace lines": [...ITEM_ON_QUOTE, ["openReplace", "LINE"]],
  "Describe a quote": [["openDescribe"]],
  "the quote's picture": [...ITEM_ON_QUOTE, ["setSheet", "prospectName", "Ann"], ["makeQuotePicture"]],
  "Square sales": [["showSquareSales", "sales"]],
  "the choice of a Square sale": [["switchMode", "invoices"], ["openSquareClaim"]],
  "Sales orders": [["showSalesOrders"]],
  ...LISTS,
};

/** Actions that would open something over, under or instead of the sheet. */
const WAYS: Readonly<Record<string, (stage: Stage) => unknown>> = {
  "Ctrl+K": ({ panel }) => panel.pressWithCtrl("KeyK"),
  "a mode's key": ({ panel }) => panel.pressWithCtrl("Digit7"),
  // With `modal` reported, `UNDER_A_SHEET` leaves this key to the page, so it doesn't reach the
  // layer `SEARCH`, where it would hide the panel.
  Escape: ({ panel }) => panel.press("Escape"),
  "the shortcut, twice": ({ shortcuts }) => [1, 2].map(() => shortcuts.get("Alt+Space")?.()),
  "another program": stage => stage.focus(null),
  "a search link": ({ shell }) => shell.secondStart(["com.quorvel.tessan://open?mode=packages&q=Ann"]),
  "a design that isn't opened": ({ shell }) => shell.secondStart([finishInTessan({ B30_WS: 2 })]),
  ...inTray("Command palette…", "Settings…"),
};

/**
 * Kept apart from `WAYS` because the sheets in `LISTS` give way to these choices instead of
 * staying open.
 */
const IN_THE_PANEL = inTray("Search packages…", "Square sales…", "Take the tour");

function inTray(...titles: readonly string[]): Readonly<Record<string, (stage: Stage) => unknown>> {
  // The title is both the name of the way and the menu item that is chosen, so it must match the
  // menu's text.
  return Object.fromEntries(titles.map(title => [title, (stage: Stage) => stage.chooseInTray(title)]));
}

/** Search mode, query and everything that is open over the panel. */
function scene({ searchMode, query, quote, ...state }: PanelState): unknown {
  const { tour, palette, quickLook, pdf, editor, checkouts, salesOrders, squareSales, pictureRequest } = state;
  const { pickups, shopifyOrders, salesHistory } = state;
  const overQuote = { trim: quote?.trim, replace: quote?.replace, describe: quote?.describe, picture: pictureRequest };
  const shop = { checkouts, salesOrders, squareSales, pickups, shopifyOrders, salesHistory };
  // Only names are compared, not contents. They come in the order of this object, whatever was
  // opened first. Without a composer the quote's sheets are undefined and drop out.
  const open = Object.entries({ tour, palette, quickLook, pdf, editor, ...overQuote, ...shop }).filter(([, it]) => it);
  return { searchMode, query, open: open.map(([name]) => name) };
}

async function withSheet(wishes: readonly Wish[]): Promise<Stage> {
  const stage = new Stage();
  const { panel } = stage;
  panel.send("tryDemo");
  for (const [name, ...args] of wishes) {
    // Read again before each message, because the line has an id only after earlier messages have
    // put an item on the quote. "LINE" in a wish is replaced by this id.
    const line = (await panel.state()).quote?.lines[0]?.id;
    panel.send(name, ...args.map(arg => (arg === "LINE" ? line : arg)));
  }
  // Reports the focus as the page would. Without it, the panel's keys would act as if the focus
  // were outside a sheet.
  panel.events.message({ kind: "field", report: { modal: true } });
  return stage;
}

test.each(Object.entries(SHEETS))("nothing comes over, under or in the place of %s", async (name, wishes) => {
  const stage = await withSheet(wishes);
  const { panel, boxes, shell } = stage;
  const hasComposer = (await panel.state()).quote !== null;
  const before = scene(await panel.state());
  // Exactly one thing must be open. If the messages opened nothing, the comparisons below would
  // prove nothing.
  expect(before).toMatchObject({ open: [expect.anything()] });
  // The ways run one after another on the same stage, so each must leave the scene as it was for
  // the next. Spreading `false` adds nothing.
  for (const [way, go] of Object.entries({ ...WAYS, ...(!(name in LISTS) && IN_THE_PANEL) })) {
    go(stage);
    await panel.state();
    // `splice(0)` also empties the list, so the next way starts without old boxes. Each box is
    // answered with its cancel button.
    for (const box of boxes.splice(0)) await box.close(box.cancelButton);
    // Shows the panel again in case this way has hidden it.
    shell.secondStart([]);
    const isHidden = hasComposer && !(await panel.state()).quote; // A hidden composer keeps its sheet.
    if (isHidden) panel.send("toggleQuoteComposer");
    // The name of the way is compared too, only so that a failure shows which one it was.
    expect([way, scene(await panel.state())]).toEqual([way, before]);
  }
});

test("the keyboard stays in the field that somebody types in when the panel is wanted once more", async () => {
  const { panel, shell } = new Stage();
  const focusRequest = async () => (await panel.state()).focusRequest;
  const before = await focusRequest();
  shell.secondStart([]);
  // `show` returns early for a visible panel that has the focus, so nothing asks for the focus
  // again.
  expect(await focusRequest()).toBe(before);
  panel.events.closing();
  shell.secondStart([]);
  expect(await focusRequest()).toBe(before + 1);
});

test("a search that is typed before the panel's page has the focus is typed on", async () => {
  const { panel, shell } = new Stage();
  const search = async () => {
    const { query, typesOn } = await panel.state();
    return [query, typesOn];
  };
  panel.events.closing();
  shell.secondStart([]);
  panel.send("setQuery", "b");
  expect(await search()).toEqual(["b", true]);
  panel.events.closing();
  // The query outlasts the hiding, but no letter has been typed since the panel came back, so
  // `typesOn` is false.
  shell.secondStart([]);
  expect(await search()).toEqual(["b", false]);
});

test("Ctrl+Enter that is pressed twice finishes a sheet, and doesn't create the quote under it", async () => {
  vi.useFakeTimers({ toFake: ["performance"] });
  onTestFinished(() => void vi.useRealTimers());
  const { panel } = await withSheet(ITEM_ON_QUOTE);
  // Gives the reason if creating the quote was refused, or else the latest notice, so the text
  // shows whether the key got through.
  const answer = async () => {
    const { quote } = await panel.state();
    return quote?.createRefused ? quote.blocker : quote?.notice?.text;
  };
  // False means that the page gets the key. The panel still remembers this press, because the
  // focus is in a sheet.
  expect(panel.pressWithCtrl("Enter")).toBe(false);
  panel.events.message({ kind: "field", report: { modal: false } });
  panel.pressWithCtrl("Enter");
  expect(await answer()).toBe("Added B30_WS to the quote.");
  // A press is ignored only while less than 400 ms have passed, so at exactly 400 it counts again.
  vi.advanceTimersByTime(400);
  panel.pressWithCtrl("Enter");
  expect(await answer()).toBe("Demo quotes can be totaled and copied, but not created in Zoho.");
});

test("the panel doesn't go from under a box of its own", async () => {
  const stage = new Stage();
  const { panel, shell, boxes } = stage;
  shell.secondStart(["com.quorvel.tessan://open?mode=items&q="]);
  stage.chooseInTray("Settings…");
  // `ask` makes the panel the owner only if it is visible. `hide` then does nothing until the box
  // is closed.
  expect([boxes[0]?.owner === panel, panel.isVisible]).toEqual([true, true]);
  await boxes[0]?.close();
  stage.chooseInTray("Settings…");
  expect(panel.isVisible).toBe(false);
});

test.each(["a search link", "a design that isn't opened", "Search packages…"])(
  "a refund that is half done is there again after %s",
  async way => {
    const stage = new Stage();
    const { panel } = stage;
    for (const [name, ...args] of [["tryDemo"], ["switchMode", "invoices"]] as const) panel.send(name, ...args);
    panel.send("openRefund", (await panel.state()).selectedID);
    const { documents } = await panel.state();
    // Without an open editor, the last comparison could succeed with undefined on both sides.
    expect(documents?.detail?.refund?.editor).toBeTruthy();
    // The way is looked up by its name, which must be a key of one of the two tables. For any
    // other name nothing would run.
    ({ ...WAYS, ...IN_THE_PANEL })[way]?.(stage);
    // The way may have changed the mode and the query, so both are set back before the refund is
    // compared.
    panel.send("switchMode", "invoices");
    panel.send("setQuery", "");
    expect((await panel.state()).documents?.detail?.refund).toEqual(documents?.detail?.refund);
  },
);

test.each<{ what: string; wishes: readonly Wish[] }>([
  { what: "the palette", wishes: [["togglePanelPin"], ["paletteOpen"]] },
  { what: "a PDF", wishes: [["switchMode", "invoices"], ["showPdf"]] },
  ...Object.entries(LISTS).map(([what, wishes]) => ({ what, wishes })),
])("$what makes way for what the tray opens", async ({ wishes }) => {
  const stage = await withSheet(wishes);
  expect(scene(await stage.panel.state())).toMatchObject({ open: [expect.anything()] });
  stage.chooseInTray("Square sales…");
  // The list must hold this one name only, so the earlier sheet has closed and doesn't lie
  // underneath.
  expect(scene(await stage.panel.state())).toMatchObject({ open: ["squareSales"] });
  expect(stage.boxes).toEqual([]);
});

test("a page that is loaded again has no hand at a row, for which a list would wait", async () => {
  const service = new MemoryService(smallShop());
  // Lets the service in memory stand in for the network. It needs a text as the body, so a missing
  // one becomes empty.
  const fetch: Fetch = async (url, { signal, body, ...request }) => {
    const { status, text } = await service.transport({ ...request, body: body ?? "", url }, signal);
    return new Response(text, { status });
  };
  const { panel } = new Stage({ isSignedIn: true, desktop: { fetch } });
  const pickups = async () => (await panel.state()).pickups;
  panel.send("showPickups");
  await expect.poll(async () => (await pickups())?.sections.length).toBeGreaterThan(0);
  panel.send("aimAtRow", true);
  panel.send("refreshPickups");
  // The refresh stays unfinished while the pointer is at a row.
  expect((await pickups())?.loading).toBe(true);
  // `PanelWindow` treats any load after the first as a reload and calls `app.hand.move(false)`,
  // which lets the waiting list finish.
  panel.events.loaded();
  await expect.poll(async () => (await pickups())?.loading).toBe(false);
});
