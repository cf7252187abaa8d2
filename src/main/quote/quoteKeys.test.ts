/*
 * Presses shortcuts with a quote at hand and checks who takes them: the quote, an open sheet or
 * the page. The table calls `panelKey` directly on a test model with one cabinet on the quote, and
 * sums up the outcome in one sentence per row. The later tests drive a whole `Stage`, with intents
 * and field reports sent as the page would send them. The reported focus matters throughout, since
 * it decides whether Ctrl+Z belongs to the quote or to a text field.
 */
import { expect, test } from "vitest";
import type { FieldReport } from "../../core/bridge/fieldReport";
import { Draft } from "../../core/quote/quoteDraft";
import { Stage } from "../../testing/computer/stage";
import { testModel, testWindows } from "../../testing/people/models";
import { NO_FOCUS } from "../bridge/dispatch";
import { panelKey } from "../panel/panelKeys";

/**
 * The three reports build on each other: the empty search, the search with a text, and another
 * field with a text. They differ in `search` and `textEmpty`, which `mayTake` reads to decide on
 * undo and redo. `hasAllFigures` reads `search` too.
 */
const EMPTY_SEARCH = { ...NO_FOCUS, editing: true, search: true };
const SEARCH = { ...EMPTY_SEARCH, textEmpty: false };
const FIELD = { ...SEARCH, search: false };

/**
 * One row of the table. Without `focus`, the search has the focus and holds a text.
 */
interface Case {
  /** Keys pressed in order. "Ctrl+KeyY=z": the Y key of a keyboard on which it types z. */
  readonly keys: string;
  readonly focus?: FieldReport;
  readonly repeat?: true;
  /** Sheet that is open, but not yet reported by the page. */
  readonly opening?: "trim" | "replace";
  /**
   * Count and SKUs of the quote, then where the app is, then what happened besides. "1 B30_WS in
   * the composer, page, page" means that both chords were left to the page.
   */
  readonly sees: string;
}

// The composer is open with one cabinet at the start. In the first row, two presses of Alt+Enter
// make three, and Alt+Shift+Enter takes one off, which leaves 2. A row with `repeat` stands for a
// key that is held down, which must not act again.
test.each<Case>([
  { keys: "Alt+Enter Alt+Enter Alt+Shift+Enter", sees: "2 B30_WS in the composer" },
  { keys: "Alt+Enter", repeat: true, sees: "1 B30_WS in the composer" },
  { keys: "Ctrl+Alt+KeyA", sees: "1 B30_WSx in the composer" },
  { keys: "Ctrl+Alt+KeyA Ctrl+Alt+KeyU", sees: "1 B30_WS in the composer" },
  { keys: "Ctrl+Shift+Backspace", sees: "0 in the composer" },
  { keys: "Escape", sees: "1 B30_WS in items" },
  { keys: "Escape Escape", sees: "1 B30_WS in items, hides the panel" },
  { keys: "Ctrl+Digit2", sees: "1 B30_WS in customers" },
  { keys: "Ctrl+Digit2 Ctrl+Digit0", sees: "1 B30_WS in the composer" },
  { keys: "Ctrl+Digit2 Ctrl+Alt+KeyV", sees: "1 B30_WS in the composer, asks for a list" },
  { keys: "Ctrl+Alt+KeyV Ctrl+Shift+Backspace", sees: "1 B30_WS in the composer, asks for a list" },
  { keys: "Ctrl+Alt+KeyV", repeat: true, sees: "1 B30_WS in the composer" },
  { keys: "Ctrl+Digit0 Alt+Enter", sees: "2 B30_WS in items" },
  { keys: "Enter ArrowRight", focus: EMPTY_SEARCH, sees: "1 B30_WS in the composer, page, page" },
  { keys: "Ctrl+Shift+KeyC", sees: "1 B30_WS in the composer, Quote" },
  { keys: "Ctrl+Shift+KeyC Ctrl+Enter", focus: FIELD, sees: "1 B30_WS in the composer, page, page" },
  { keys: "Ctrl+Alt+KeyA", focus: FIELD, sees: "1 B30_WS in the composer, page" },
  { keys: "Ctrl+KeyZ", focus: EMPTY_SEARCH, sees: "0 in the composer" },
  { keys: "Ctrl+KeyY=z", focus: NO_FOCUS, sees: "0 in the composer" },
  { keys: "Ctrl+KeyZ Ctrl+Shift+KeyZ Ctrl+KeyY", focus: NO_FOCUS, sees: "1 B30_WS in the composer" },
  { keys: "Ctrl+KeyZ Ctrl+KeyY", sees: "1 B30_WS in the composer" },
  { keys: "Ctrl+KeyZ", focus: { ...FIELD, textEmpty: true }, sees: "1 B30_WS in the composer, page" },
  { keys: "Ctrl+KeyZ Ctrl+Enter Ctrl+Alt+KeyV", focus: NO_FOCUS, opening: "replace", sees: "1 B30_WS in the composer" },
  { keys: "Escape Alt+Enter", opening: "replace", sees: "2 B30_WS in the composer" },
  { keys: "Ctrl+Alt+KeyP Escape Alt+Enter", opening: "trim", sees: "2 B30_WS in the composer" },
])("with one cabinet on the quote $keys leaves $sees", async each => {
  const { keys, focus = SEARCH, repeat = false, opening, sees } = each;
  const [happened, copied] = [[] as string[], [] as string[]];
  const app = testModel({ copied });
  app.connection.useDemo();
  app.quoteActions.addSelectedToQuote();
  app.quoteActions.showQuoteComposer();
  // Opens the sheet in the model while `focus` stays as the row gives it. This is the moment for
  // which OPENING_SHEET_KEYS exists.
  if (opening === "trim") app.trim.open(true);
  if (opening === "replace") app.replace.open(app.quote.draft.lines[0]?.sourceItemID ?? "");
  for (const chord of keys.split(" ")) {
    // Lets promise callbacks that the previous chord left waiting run before the next press.
    await null;
    // "Ctrl+KeyY=z" gives the code KeyY and the key z. Without "=", the key comes from the code:
    // KeyA gives A, Digit2 gives 2, and Enter stays Enter.
    const [code = "", key = code.replace(/^(Key|Digit)/, "")] = chord.split("+").at(-1)?.split("=") ?? [];
    const [ctrl, alt, shift] = ["Ctrl+", "Alt+", "Shift+"].map(held => chord.includes(held));
    const press = { code, key, ctrl: !!ctrl, alt: !!alt, shift: !!shift, meta: false, repeat };
    // A falsy result means that the panel left the key to the page.
    if (!panelKey(press, { app, windows: testWindows(happened), focus, isBlocked: false })) happened.push("page");
  }
  await null;
  if (app.pasting.isOpen) happened.push("asks for a list");
  const { draft, isPresented } = app.quote;
  // An empty quote has no SKUs to add, so it reads "0".
  const quote = [Draft.itemCount(draft), ...draft.lines.map(({ sku }) => sku)].join(" ");
  // The first line is enough to tell that a quote was copied, without tying the table to the whole
  // text.
  const headings = copied.map(text => text.split("\n")[0]);
  expect([`${quote} in ${isPresented ? "the composer" : app.search.mode}`, ...happened, ...headings].join(", ")).toBe(
    sees,
  );
});

test("Escape drops no work of a sheet that comes back before the page has drawn it", () => {
  const app = testModel();
  app.connection.useDemo();
  app.quoteActions.addSelectedToQuote();
  app.trim.open(false);
  // The typed length is the work at stake. `leave` closes a sheet only if `holdsWork` is false.
  app.trim.sheet?.typeLength("toe-kick", "120");
  const key = { code: "Escape", key: "Escape", ctrl: false, alt: false, shift: false, meta: false, repeat: false };
  panelKey(key, { app, windows: testWindows(), focus: SEARCH, isBlocked: false });
  expect(app.trim.isOpen).toBe(true);
});

test("Ctrl+Z takes back what was done last: the quote while the footer offers it, then what was typed since", async () => {
  const { panel } = new Stage();
  panel.send("tryDemo");
  for (const intent of ["addSelectedToQuote", "toggleQuoteComposer", "clearQuote"] as const) panel.send(intent);
  panel.events.message({ kind: "field", report: SEARCH });
  // Reads the footer's offer before the press, because the press may change it. The second value
  // tells whether the panel took the key.
  const undo = async () => [(await panel.state()).footer.undo?.hasKeys, panel.pressWithCtrl("KeyZ")];
  expect(await undo()).toEqual([true, true]);
  expect((await panel.state()).quote?.lines).toHaveLength(1);

  panel.send("clearQuote");
  panel.send("setQuery", "w36");
  // The query was typed after the quote was cleared, so Ctrl+Z now belongs to the text: the footer
  // no longer offers the keys, and the press isn't taken.
  expect(await undo()).toEqual([false, false]);
  panel.send("setQuery", "");
  expect((await panel.state()).footer.undo?.hasKeys).toBe(true);
});

test("one Ctrl+Z too many leaves the footer's offer to redo in sight", async () => {
  const { panel } = new Stage();
  for (const intent of ["tryDemo", "addSelectedToQuote", "toggleQuoteComposer"] as const) panel.send(intent);
  // With `editing` false, `mayTake` lets Ctrl+Z through even if there is nothing to undo. That is
  // how the second press reaches the quote.
  panel.events.message({ kind: "field", report: { ...SEARCH, editing: false, search: false, control: true } });
  for (let times = 0; times < 2; times += 1) panel.pressWithCtrl("KeyZ");
  const { toast, undo, quoteNews } = (await panel.state()).footer;
  // The first press takes the cabinet off, and the second finds nothing. Its message goes to
  // `quoteNews`, not to a toast, so the enabled redo stays in the footer.
  expect([toast, undo?.title, undo?.redo?.disabled, quoteNews.text]).toEqual([
    null,
    null,
    false,
    "There is nothing to undo.",
  ]);
});

test.each(["quotes", "customers"] as const)(
  "Ctrl+Z takes back what was chosen in %s, though the search has a text",
  async mode => {
    const { panel } = new Stage();
    for (const intent of ["tryDemo", "addSelectedToQuote"] as const) panel.send(intent);
    panel.send("switchMode", mode);
    // With a text in the search, `mayTake` also demands that the quote was changed last. Choosing
    // the record on the next line meets that.
    panel.send("setQuery", "a");
    panel.send("addSelectedToQuote");
    await panel.state();
    panel.send("switchMode", "invoices");
    panel.send("toggleQuoteComposer");
    const before = (await panel.state()).quote;
    panel.events.message({ kind: "field", report: SEARCH });
    expect(panel.pressWithCtrl("KeyZ")).toBe(true);
    const { quote } = await panel.state();
    expect(before?.customer).not.toBeNull();
    // One press takes back one step: the customer goes, and the cabinet that was added before
    // stays.
    expect([quote?.customer, quote?.lines.length]).toEqual([null, 1]);
  },
);
